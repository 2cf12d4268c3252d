import { Ellipsis, Pencil, Share2, Trash2 } from 'lucide-react';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { Button } from '@/ui/Button';
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/ui/DropdownMenu';
import { useShareTemplate } from './use-share-template';

interface Props {
  template: TemplateRecord;
  onEdit: () => void;
  onDelete: () => void;
}

export function TemplateMenu({ template, onEdit, onDelete }: Props) {
  const share = useShareTemplate();
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost" size="icon-mini" aria-label={`管理模板 ${template.name}`}>
          <Ellipsis />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem onSelect={onEdit}>
          <Pencil />
          编辑模板
        </DropdownMenuItem>
        <DropdownMenuItem onSelect={() => void share(template)}>
          <Share2 />
          分享模板
        </DropdownMenuItem>
        <DropdownMenuItem variant="destructive" onSelect={onDelete}>
          <Trash2 />
          删除模板
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
