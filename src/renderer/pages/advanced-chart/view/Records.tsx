import { Trash2Icon } from 'lucide-react';
import type { ReactNode } from 'react';
import {
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@/ui/DropdownMenu';
import type { Templates } from '../chart/templates';

interface RecordsProps {
  title: string;
  records: readonly { id: string; name: string; note: string }[];
  onOpen: (id: string) => void;
  onRemove: (id: string) => void;
  /** An item before all records. */
  children?: ReactNode;
}

/** In a menu: what was kept, to be brought back or thrown away. */
export const Records = ({ title, records, onOpen, onRemove, children }: RecordsProps) =>
  (records.length > 0 || children) && (
    <>
      <DropdownMenuLabel>{title}</DropdownMenuLabel>
      <div className="max-h-48 overflow-y-auto">
        {children}
        {records.map(({ id, name, note }) => (
          <div key={id} className="flex items-center">
            <DropdownMenuItem className="min-w-0 flex-1" onSelect={() => onOpen(id)}>
              <span className="truncate">{name}</span>
              <span className="ml-auto shrink-0 text-2xs text-muted-foreground">{note}</span>
            </DropdownMenuItem>
            <DropdownMenuItem aria-label={`删除 ${name}`} title="删除" onSelect={() => onRemove(id)}>
              <Trash2Icon />
            </DropdownMenuItem>
          </div>
        ))}
      </div>
    </>
  );

/** In a menu: the templates of one kind, and the way to another one. */
export function TemplateItems({
  templates,
  onSave,
}: {
  templates: Templates;
  onSave: (event: Event) => void;
}) {
  const { title, list, apply, remove } = templates;
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>{title}</DropdownMenuSubTrigger>
      <DropdownMenuSubContent className="w-52">
        <DropdownMenuItem onSelect={onSave}>保存{title}…</DropdownMenuItem>
        <Records
          title={`应用${title}`}
          records={list().map((name) => ({ id: name, name, note: '' }))}
          onOpen={apply}
          onRemove={remove}
        />
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  );
}
