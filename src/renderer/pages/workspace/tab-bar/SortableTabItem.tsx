/*
 * Draws one tab that can be selected, dragged, renamed and closed. The whole element is the
 * sortable node, but the drag listeners sit on the grip, so a press elsewhere on the tab doesn't
 * start a drag. Clicks bubble up to the root and select the tab, except those on the close button,
 * which stops them. While a name field is given, selecting, dragging and closing are all switched
 * off, so that work in the field isn't taken for a command to the tab.
 */
import { useSortable } from '@dnd-kit/sortable';
import { GripVertical, X } from 'lucide-react';
import type { CSSProperties, KeyboardEvent, ReactNode } from 'react';
import { cn } from '@/ui/cn';
import type { TabSummary } from './tab-summaries';

interface Props {
  tab: TabSummary;
  /**
   * A CSS length, replaced by 0 while the tab is collapsed.
   */
  width: string;
  active: boolean;
  /** The field for its name, while that is edited. */
  nameField: ReactNode;
  /** In a window of its own it is neither moved nor closed. */
  detached: boolean;
  /** Can't be moved just now. */
  disabled: boolean;
  /** Takes no room: the tab is on its way into a window of its own. */
  collapsed: boolean;
  /** The others stand still while the dragged one is outside. */
  suppressTransform: boolean;
  onSelect: () => void;
  onRename: () => void;
  onClose: () => void;
}

/**
 * Width, margin and opacity are listed so that collapsing glides along with the sorting shift. The
 * root's motion-reduce class is marked important and so overrides this inline value.
 */
const MOVE = 'width 180ms ease, margin 180ms ease, opacity 180ms ease, transform 180ms ease';

export function SortableTabItem({ tab, width, active, nameField, detached, disabled, ...props }: Props) {
  // What remains in `trigger` comes from the menu wrapped around the tab, whose trigger passes its
  // handlers down to its child. Spread on the root, they let a right click open the menu.
  const { collapsed, suppressTransform, onSelect, onRename, onClose, ...trigger } = props;
  const isEditing = nameField !== null;
  const { setNodeRef, setActivatorNodeRef, listeners, transform, isDragging } = useSortable({
    id: tab.id,
    disabled: detached || disabled || isEditing,
  });
  // Only the horizontal shift is used, rounded to whole pixels: an x of 35.6 becomes
  // translateX(36px). When collapsed, the margins of -4 draw the neighbours closer, because the
  // padding and the track's gaps remain even at width 0.
  const style: CSSProperties = {
    width: collapsed ? 0 : width,
    transform: transform && !suppressTransform ? `translateX(${Math.round(transform.x)}px)` : undefined,
    transition: MOVE,
    ...(collapsed && { marginInline: -4, opacity: 0, pointerEvents: 'none' }),
  };
  const press = (event: KeyboardEvent) => {
    // Key presses bubble up from the name field and the close button. Without the check of the
    // target, Enter on the close button would select the tab, and preventDefault would keep the
    // button from being clicked.
    if (isEditing || event.target !== event.currentTarget) return;
    if (event.key !== 'Enter' && event.key !== ' ') return;
    // Keeps the space bar from scrolling, as the root is a div and not a native button.
    event.preventDefault();
    onSelect();
  };

  return (
    <div
      {...trigger}
      ref={setNodeRef}
      role="tab"
      data-workspace-tab-id={tab.id}
      title={tab.name}
      aria-label={tab.name}
      aria-selected={active}
      tabIndex={isEditing ? -1 : 0}
      onClick={() => !isEditing && onSelect()}
      onKeyDown={press}
      style={style}
      className={cn(
        'group relative flex h-7 min-w-0 shrink-0 cursor-default items-center gap-0.5 overflow-hidden rounded-md px-1 text-xs select-none [app-region:no-drag] motion-reduce:transition-none!',
        isEditing
          ? 'bg-background ring-1 ring-ring'
          : active
            ? 'bg-primary-soft font-semibold text-primary-ink'
            : 'text-muted-foreground hover:bg-accent hover:text-foreground',
        isDragging && 'opacity-0',
      )}
    >
      {!isEditing && !detached && (
        <span
          ref={setActivatorNodeRef}
          {...listeners}
          role="img"
          aria-label={`拖拽排序 ${tab.name}`}
          className="flex h-full w-3 shrink-0 cursor-grab items-center justify-center opacity-40 group-hover:opacity-100"
        >
          <GripVertical className="size-3" />
        </span>
      )}
      {nameField ?? (
        // biome-ignore lint/a11y/noStaticElementInteractions: the tab's menu renames it, too
        <span className="min-w-0 flex-1 truncate px-0.5" onDoubleClick={onRename}>
          {tab.name}
        </span>
      )}
      {!isEditing && !detached && (
        <button
          type="button"
          aria-label={`关闭 ${tab.name}`}
          onPointerDown={(event) => event.stopPropagation()}
          onClick={(event) => {
            // Otherwise the click would reach the root and select the very tab that is being
            // closed.
            event.stopPropagation();
            onClose();
          }}
          className={cn(
            'flex size-4 shrink-0 items-center justify-center rounded-sm hover:bg-secondary hover:text-foreground focus-visible:opacity-100',
            !active && 'opacity-0 group-hover:opacity-100',
          )}
        >
          <X className="size-3" />
        </button>
      )}
    </div>
  );
}
