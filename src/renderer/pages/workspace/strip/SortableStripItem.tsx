import { useSortable } from '@dnd-kit/sortable';
import type { ComponentProps } from 'react';
import { cn } from '@/ui/cn';
import { translateInPage } from '@/ui/page-scale';

/** The place of a card in the strip. While it is dragged a copy follows the pointer. */
export function SortableStripItem({ symbol, ...props }: ComponentProps<'div'> & { symbol: string }) {
  // By its symbol: the id of an item changes once, when the service has taken it in.
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({ id: symbol });
  return (
    <div
      {...props}
      {...listeners}
      ref={setNodeRef}
      data-watchlist-symbol={symbol}
      className={cn(
        'shrink-0 border-r border-line *:transition-opacity data-cut:pointer-events-none data-cut:*:opacity-0',
        isDragging && 'opacity-0',
      )}
      style={{ transform: transform ? translateInPage(transform) : undefined, transition }}
    />
  );
}
