import type { RowData } from '@tanstack/react-table';
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';
import type { CellLook } from './cell-looks';
import { STICKY } from './pinned-styles';
import type { TableColumn } from './table-model';

export type DataTableFooterRow = {
  /** By column id; the caller adds up. */
  values: Readonly<Record<string, ReactNode>>;
  rowClassName?: string;
  cellClassName?: string;
  cellClassNames?: Readonly<Record<string, string>>;
};

type DataTableFooterProps<T extends RowData> = {
  columns: readonly TableColumn<T>[];
  looks: readonly CellLook[];
  footerRow: DataTableFooterRow;
  atContainerBottom: boolean;
};

/** The row of totals. */
export function DataTableFooter<T extends RowData>({
  columns,
  looks,
  footerRow: { values, rowClassName, cellClassName, cellClassNames },
  atContainerBottom,
}: DataTableFooterProps<T>) {
  return (
    <tfoot
      data-slot="data-table-footer" // In a low container the rows come first.
      className={cn(
        // Half a pixel of a row would show below it in a scaled page.
        atContainerBottom && `${STICKY.bottom} -bottom-px z-20 [@container(max-height:7rem)]:hidden`,
      )}
    >
      <tr className={cn('bg-card', rowClassName)}>
        {columns.map(({ id }, position) => (
          <td
            key={id}
            style={looks[position]?.style}
            className={cn(
              looks[position]?.className,
              'border-t border-b-0 border-t-border font-semibold',
              cellClassNames?.[id],
              cellClassName,
            )}
          >
            {values[id]}
          </td>
        ))}
      </tr>
    </tfoot>
  );
}
