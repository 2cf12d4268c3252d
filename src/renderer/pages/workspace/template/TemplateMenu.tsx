import { Ellipsis, Pencil, Share2, Trash2 } from 'lucide-react';
import { toast } from '@/components/toast/toast';
import { tarvikTemplateMutations } from '@/http/workspace/template-queries';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { Button } from '@/ui/Button';
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/ui/DropdownMenu';
import { readStoredWidgets } from '../../../ground/desk/tabs/stored-widgets';
import { withoutHeldProducts } from './held-products';

async function share(template: TemplateRecord): Promise<void> {
  const { id, name, icon, version, activeHotkeysWidgetId } = template;
  const stored = readStoredWidgets(template.widgets);
  const widgets = withoutHeldProducts(stored);
  try {
    if (widgets !== stored) {
      const body = { name, icon, version, activeHotkeysWidgetId, widgets: [...widgets] };
      await tarvikTemplateMutations.update({ templateId: id, template: body });
    }
  } catch {
    toast.error('分享失败，请稍后再试');
    return;
  }
  try {
    await navigator.clipboard.writeText(id);
    toast('模板 ID 已复制');
  } catch {
    toast.error('复制失败');
  }
}

interface Props {
  template: TemplateRecord;
  onEdit: () => void;
  onDelete: () => void;
}

export const TemplateMenu = ({ template, onEdit, onDelete }: Props) => (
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
