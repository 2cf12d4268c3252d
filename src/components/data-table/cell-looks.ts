import type { RowData } from '@tanstack/react-table';
import type { CSSProperties } from 'react';
import { cn } from '@/ui/cn';
import { getPinnedEdgeClass, getPinnedStyles, STICKY } from './pinned-styles';
import type { TableColumn } from './table-model';

export const TEXT_ALIGN = { left: 'text-left', center: 'text-center', right: 'text-right' } as const;
export const JUSTIFY = { left: 'justify-start', center: 'justify-center', right: 'justify-end' } as const;

export type CellLook = {
  className: string;
  style: CSSProperties | undefined;
  /** Where the content of a cell goes that shares it with the control for opening the row. */
  justify: string;
  isOverlay: boolean;
};

/** What the cells of each column have in common, worked out once for all rows. */
export function getCellLooks<T extends RowData>(
  columns: readonly TableColumn<T>[],
  clipped: ReadonlySet<string>,
  cellClassName?: string,
): CellLook[] {
  return columns.map((column) => {
    const { align = 'left', dividerAfter, isOverlay = false } = column.columnDef.meta ?? {};
    const style = getPinnedStyles(column);
    const justify = JUSTIFY[align];
    const pinned = column.getIsPinned();
    if (isOverlay) {
      return {
        className: cn('border-b border-line bg-inherit p-0', pinned && STICKY.overlay),
        style,
        justify,
        isOverlay,
      };
    }
    return {
      isOverlay,
      justify,
      className: cn(
        // The background is the row's, and opaque: pinned cells hide what scrolls beneath them.
        'h-7 border-b border-line bg-inherit px-(--cell-inset,0.5rem) whitespace-nowrap',
        clipped.has(column.id) && 'truncate',
        TEXT_ALIGN[align],
        dividerAfter && 'border-r border-r-border last:border-r-0',
        pinned && STICKY[pinned],
        getPinnedEdgeClass(column),
        cellClassName,
      ),
      style,
    };
  });
}
