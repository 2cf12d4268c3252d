import { useSortable } from '@dnd-kit/sortable';
import { GripVerticalIcon } from 'lucide-react';
import type { ComponentProps, KeyboardEvent } from 'react';
import { Checkbox } from '@/ui/Checkbox';
import { cn } from '@/ui/cn';
import { DropdownMenuItem } from '@/ui/DropdownMenu';
import { translateInPage } from '@/ui/page-scale';

export type ColumnMenuItem = { id: string; label: string };

type ColumnRowProps = {
  item: ColumnMenuItem;
  visible: boolean;
  /** The fixed column at the top: always shown, never moved. */
  locked?: boolean;
  isDragging?: boolean;
  /** The last visible column stays. */
  hideDisabled?: boolean;
  dragHandleProps?: ComponentProps<'span'>;
  onVisibilityChange: (columnId: string, visible: boolean) => void;
  onMove?: (columnId: string, step: -1 | 1) => void;
} & Pick<ComponentProps<'div'>, 'ref' | 'style' | 'className'>;

/** One line of the column list. The keyboard toggles the whole line; the pointer drags it or ticks its box. */
export function ColumnRow({
  item,
  visible,
  locked = false,
  isDragging = false,
  hideDisabled = false,
  dragHandleProps,
  onVisibilityChange,
  onMove,
  className,
  ...props
}: ColumnRowProps) {
  const cannotToggle = locked || (hideDisabled && visible);
  const press = (event: KeyboardEvent) => {
    const isToggle = event.key === 'Enter' || event.key === ' ';
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key] as -1 | 1 | undefined;
    if (isToggle && !cannotToggle) onVisibilityChange(item.id, !visible);
    else if (step && (event.ctrlKey || event.metaKey)) onMove?.(item.id, step);
    else if (!isToggle) return;
    event.preventDefault();
  };

  return (
    <DropdownMenuItem
      role="menuitemcheckbox"
      aria-checked={visible}
      aria-label={item.label}
      aria-keyshortcuts={onMove && 'Control+ArrowUp Control+ArrowDown'}
      textValue={item.label}
      onSelect={(event) => event.preventDefault()}
      onKeyDown={press}
      className={cn(
        'gap-1 py-0 pl-1',
        isDragging && 'z-10 border bg-popover shadow-float data-[highlighted]:bg-popover',
        className,
      )}
      {...props}
    >
      <span
        {...dragHandleProps}
        className={cn(
          'flex min-w-0 flex-1 items-center gap-1.5 self-stretch',
          locked ? 'text-muted-foreground' : isDragging ? 'cursor-grabbing' : 'cursor-grab',
        )}
      >
        <GripVerticalIcon aria-hidden="true" className={cn('size-3', locked && 'opacity-30')} />
        <span className="truncate">{item.label}</span>
      </span>
      <Checkbox
        tabIndex={-1}
        checked={visible}
        disabled={cannotToggle}
        aria-label={`${visible ? '隐藏' : '显示'}${item.label}列`}
        onPointerDown={(event) => event.stopPropagation()}
        onPointerUp={(event) => event.stopPropagation()}
        onClick={(event) => event.stopPropagation()}
        onCheckedChange={(checked) => onVisibilityChange(item.id, checked === true)}
      />
    </DropdownMenuItem>
  );
}

export function SortableColumnRow(props: Omit<ColumnRowProps, 'locked' | 'isDragging' | 'dragHandleProps'>) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id: props.item.id });
  return (
    <ColumnRow
      {...props}
      ref={setNodeRef}
      isDragging={isDragging}
      dragHandleProps={listeners}
      style={{ transform: transform ? translateInPage(transform) : undefined, transition }}
    />
  );
}
