import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { useWatchlistSortableItem, WatchlistDragHandle } from './sortable';
import { type ContextMenuProps, WatchlistContextMenu } from './WatchlistContextMenu';

type SortableRowProps = ContextMenuProps & {
  onClick: () => void;
  /** The cells after the handle. */
  children: ReactNode;
};

/** A row that is dragged by its handle and has a menu for the secondary button. */
export function SortableWatchlistTableRow({ onClick, children, ...menu }: SortableRowProps) {
  const { setNodeRef, style, isDragging, dragHandleProps } = useWatchlistSortableItem(menu.symbol);
  return (
    <WatchlistContextMenu
      {...menu}
      trigger={
        <tr
          ref={setNodeRef}
          style={style}
          tabIndex={0}
          onClick={onClick}
          onKeyDown={(event) => {
            if (event.key === 'Enter' && event.target === event.currentTarget) onClick();
          }}
          className={cn(
            'h-12 cursor-pointer border-b border-line hover:bg-accent focus-visible:-outline-offset-2',
            isDragging && 'bg-accent shadow-float',
          )}
        >
          <td className="p-0">
            <WatchlistDragHandle dragHandleProps={dragHandleProps} />
          </td>
          {children}
        </tr>
      }
    />
  );
}
