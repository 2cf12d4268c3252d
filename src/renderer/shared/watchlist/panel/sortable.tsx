/*
 * Sets up vertical drag sorting on top of dnd-kit. The root supplies the drag context and the
 * order of ids, a row below it calls useWatchlistSortableItem for its ref and style, and the
 * handle receives the listeners that start a drag.
 */
import { closestCenter, DndContext, type DndContextProps } from '@dnd-kit/core';
import { SortableContext, useSortable, verticalListSortingStrategy } from '@dnd-kit/sortable';
import { GripVerticalIcon } from 'lucide-react';
import type { ComponentProps, CSSProperties, ReactNode } from 'react';
import { SILENT_DRAGGING } from '@/components/data-table/drag-types';
import { cn } from '@/ui/cn';
import { translateInPage } from '@/ui/page-scale';
import { WATCHLIST_DND_MODIFIERS } from './drag-limits';

type SortableRootProps = Pick<DndContextProps, 'sensors' | 'onDragStart' | 'onDragEnd' | 'onDragCancel'> & {
  /**
   * Must follow the order on screen and use the same ids as the rows' hook calls.
   */
  sortableIds: readonly string[];
  children: ReactNode;
};

export const WatchlistSortableRoot = ({ sortableIds, children, ...drag }: SortableRootProps) => (
  <DndContext
    {...drag}
    modifiers={WATCHLIST_DND_MODIFIERS}
    collisionDetection={closestCenter}
    accessibility={SILENT_DRAGGING}
  >
    <SortableContext items={[...sortableIds]} strategy={verticalListSortingStrategy}>
      {children}
    </SortableContext>
  </DndContext>
);

export function useWatchlistSortableItem(id: string) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id });
  // The dragged row needs a position for its zIndex to count, which lifts it above its neighbours.
  const style: CSSProperties = {
    transform: transform ? translateInPage(transform) : undefined,
    transition,
    ...(isDragging && { position: 'relative', zIndex: 50 }),
  };
  return { setNodeRef, style, isDragging, dragHandleProps: listeners ?? {} };
}

type HandleProps = { dragHandleProps: Partial<ComponentProps<'button'>>; className?: string };

/**
 * The handle's own type, label and onClick come after the spread and win over it. Stopping the
 * click keeps a press on the handle from also selecting the row, and touch-none stops the browser
 * from scrolling instead of dragging.
 */
export const WatchlistDragHandle = ({ dragHandleProps, className }: HandleProps) => (
  <button
    {...dragHandleProps}
    type="button"
    aria-label="拖拽排序"
    onClick={(event) => event.stopPropagation()}
    className={cn(
      'flex h-8 w-full cursor-grab touch-none items-center justify-center text-muted-foreground/60 hover:text-foreground active:cursor-grabbing',
      className,
    )}
  >
    <GripVerticalIcon className="size-3.5" />
  </button>
);
