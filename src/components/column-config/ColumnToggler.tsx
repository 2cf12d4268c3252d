import {
  DndContext,
  type DragEndEvent,
  PointerSensor,
  pointerWithin,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { arrayMove, SortableContext, useSortable, verticalListSortingStrategy } from '@dnd-kit/sortable';
import { Columns3Icon, EyeIcon, EyeOffIcon, GripVerticalIcon, RotateCcwIcon } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { Button, type ButtonProps } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { translateInPage } from '@/ui/page-scale';
import { SILENT_DRAGGING } from '../data-table/drag-types';
import type { ColumnConfigEntry } from './column-list';

interface Props {
  columns: readonly ColumnConfigEntry[];
  onSave: (columns: ColumnConfigEntry[]) => void;
  getDefaultColumns: () => ColumnConfigEntry[];
  triggerVariant?: ButtonProps['variant'];
  /** Stands above the columns. */
  hint?: ReactNode;
  /** The table has no other columns: the last visible one stays. */
  keepsOne?: boolean;
}

/** Lets the user arrange, hide and show the columns of a table. */
export function ColumnToggler({
  columns,
  onSave,
  getDefaultColumns,
  triggerVariant = 'ghost',
  ...editor
}: Props) {
  const [open, setOpen] = useState(false);
  const save = (next: ColumnConfigEntry[]) => {
    onSave(next);
    setOpen(false);
  };
  const stored = JSON.stringify(columns);
  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverTrigger asChild>
        <Button
          variant={triggerVariant}
          size="xs"
          className={triggerVariant === 'ghost' ? 'rounded-full' : undefined}
        >
          <Columns3Icon />
          列配置
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" sideOffset={8} className="flex w-60 flex-col p-0">
        <ColumnEditor
          {...editor}
          key={stored}
          columns={columns}
          stored={stored}
          onSave={save}
          onReset={() => save(getDefaultColumns())}
        />
      </PopoverContent>
    </Popover>
  );
}

interface EditorProps extends Pick<Props, 'hint' | 'keepsOne'> {
  columns: readonly ColumnConfigEntry[];
  stored: string;
  onSave: (columns: ColumnConfigEntry[]) => void;
  onReset: () => void;
}

function ColumnEditor({ columns, stored, hint, keepsOne = false, onSave, onReset }: EditorProps) {
  const [draft, setDraft] = useState(() => [...columns]);
  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: 4 } }));
  const drop = ({ active, over }: DragEndEvent) => {
    if (!over) return;
    const placeOf = (id: unknown) => draft.findIndex(({ key }) => key === id);
    const moved = arrayMove(draft, placeOf(active.id), placeOf(over.id));
    setDraft(moved.map((entry, order) => ({ ...entry, order })));
  };
  const toggle = (key: string) =>
    setDraft(draft.map((entry) => (entry.key === key ? { ...entry, visible: !entry.visible } : entry)));

  const isUnchanged = JSON.stringify(draft) === stored;
  const isLast = draft.filter(({ visible }) => visible).length === 1;
  return (
    <>
      <div className="flex h-9 items-center justify-between border-b pr-1.5 pl-3 font-semibold">
        列配置
        <Button variant="ghost" size="mini" onClick={onReset}>
          <RotateCcwIcon />
          重置
        </Button>
      </div>
      {hint && <p className="px-3 pt-1.5 text-2xs text-muted-foreground">{hint}</p>}
      <div className="max-h-80 overflow-y-auto p-1">
        <DndContext
          id="flow-columns"
          sensors={sensors}
          modifiers={[({ transform }) => ({ ...transform, x: 0 })]}
          collisionDetection={pointerWithin}
          accessibility={SILENT_DRAGGING}
          onDragEnd={drop}
        >
          <SortableContext items={draft.map(({ key }) => key)} strategy={verticalListSortingStrategy}>
            {draft.map((entry) => (
              <EntryRow
                key={entry.key}
                entry={entry}
                isFixed={keepsOne && isLast && entry.visible}
                onToggle={() => toggle(entry.key)}
              />
            ))}
          </SortableContext>
        </DndContext>
      </div>
      <div className="flex h-10 items-center justify-between border-t px-3 text-muted-foreground">
        {isUnchanged ? '拖拽排序' : '有未保存更改'}
        <Button size="xs" disabled={isUnchanged} onClick={() => onSave(draft)}>
          保存
        </Button>
      </div>
    </>
  );
}

interface EntryRowProps {
  entry: ColumnConfigEntry;
  /** Can't be hidden. */
  isFixed: boolean;
  onToggle: () => void;
}

function EntryRow({ entry, isFixed, onToggle }: EntryRowProps) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id: entry.key });
  const { visible, title } = entry;
  return (
    <div
      ref={setNodeRef}
      style={{ transform: transform ? translateInPage(transform) : undefined, transition }}
      className={cn(
        'flex h-7 items-center rounded-md hover:bg-accent',
        isDragging && 'relative z-10 bg-accent shadow-float',
      )}
    >
      <span
        {...listeners}
        className={cn(
          'flex h-full min-w-0 flex-1 cursor-grab items-center gap-1.5 pl-1 select-none',
          !visible && 'text-disabled',
        )}
      >
        <GripVerticalIcon aria-hidden="true" className="size-3 shrink-0 text-muted-foreground" />
        <span className="truncate">{title}</span>
      </span>
      <Button
        variant="ghost"
        size="icon-mini"
        aria-label={visible ? '隐藏列' : '显示列'}
        disabled={isFixed}
        onClick={onToggle}
      >
        {visible ? <EyeIcon /> : <EyeOffIcon className="text-muted-foreground" />}
      </Button>
    </div>
  );
}
