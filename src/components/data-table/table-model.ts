import {
  type CellContext,
  type Column,
  type ColumnDef,
  columnOrderingFeature,
  columnPinningFeature,
  columnResizingFeature,
  columnSizingFeature,
  columnVisibilityFeature,
  createExpandedRowModel,
  createSortedRowModel,
  type Header,
  type HeaderContext,
  metaHelper,
  type Row,
  type RowData,
  rowExpandingFeature,
  rowSortingFeature,
  type SortFn,
  sortFn_basic,
  sortFn_datetime,
  type Table,
  tableFeatures,
} from '@tanstack/react-table';
import type { ReactNode } from 'react';

type AnyMeta = DataTableColumnMeta<never>;

const collator = new Intl.Collator('zh-CN', { numeric: true });

/** Names by their sound, codes by the numbers in them: m9 comes before m10. */
function sortFn_text(
  a: { getValue: (id: string) => unknown },
  b: { getValue: (id: string) => unknown },
  columnId: string,
): number {
  return collator.compare(String(a.getValue(columnId)), String(b.getValue(columnId)));
}

/** Everything that the data table can do, for all tables alike. */
export const features = tableFeatures({
  columnOrderingFeature,
  columnPinningFeature,
  columnSizingFeature,
  columnResizingFeature,
  columnVisibilityFeature,
  rowExpandingFeature,
  rowSortingFeature,
  expandedRowModel: createExpandedRowModel(),
  sortedRowModel: createSortedRowModel(),
  sortFns: {
    alphanumeric: sortFn_text,
    basic: sortFn_basic,
    datetime: sortFn_datetime,
    text: sortFn_text,
  },
  columnMeta: metaHelper<AnyMeta>(),
});

type Features = typeof features;
export type TableModel<T extends RowData> = Table<Features, T>;
export type TableColumn<T extends RowData> = Column<Features, T>;
export type TableHeader<T extends RowData> = Header<Features, T>;

/** A row of the table; the caller's record is its `original`. */
export type DataTableRecordRow<T extends RowData> = Row<Features, T>;

export type DataTableColumnMeta<T> = {
  align?: 'left' | 'center' | 'right';
  /** A vertical rule after the column. */
  dividerAfter?: boolean;
  headerClassName?: string;
  getCellClassName?: (record: T) => string | undefined;
  /** At which width it can still be read well: it gives way to others where there is little room. */
  tightSize?: number;
  /** Set for `overlay` columns. */
  isOverlay?: boolean;
};

/**
 * A column of the data table. Keep the list of columns outside of the component or memoised: a new list draws
 * every cell again. What changes with the market does not go through `data`: its `cell` returns a component
 * that subscribes to the value by itself.
 */
export type DataTableColumn<T extends RowData> = {
  /** May be left out when there is an `accessorKey`. */
  id?: string;
  /** The column's name: its header, unless there is another, and its entry in the menu of columns. */
  label?: string;
  header?: ReactNode | ((context: HeaderContext<Features, T, unknown>) => ReactNode);
  cell?: (context: CellContext<Features, T, unknown>) => ReactNode;
  /** The value to sort by; a column without an accessor cannot be sorted. */
  accessorKey?: keyof T & string;
  accessorFn?: (record: T) => unknown;
  /** A group of columns under one header. */
  columns?: readonly DataTableColumn<T>[];

  /** Width in pixels. */
  size?: number;
  minSize?: number;
  maxSize?: number;
  enableResizing?: boolean;
  /**
   * Takes no width: its cells lie over the right end of their row, shown while the row is under the pointer or
   * in focus. For the actions of a row; clicks on them are none on the row.
   */
  overlay?: boolean;

  enableSorting?: boolean;
  sortFn?: SortFn<Features, T> | keyof (typeof features)['sortFns'];
  /** Where rows without a value go; "last" in either direction unless said otherwise. */
  sortUndefined?: 'first' | 'last' | false;
  sortDescFirst?: boolean;

  meta?: DataTableColumnMeta<T>;
};

const OVERLAY = { size: 0, minSize: 0, maxSize: 0, enableResizing: false, enableSorting: false } as const;

/** Columns as the library takes them. No value is `undefined`, whichever way a record says so: it sorts last. */
export function toColumnDefs<T extends RowData>(
  columns: readonly DataTableColumn<T>[],
): ColumnDef<Features, T>[] {
  return columns.map(({ accessorKey, accessorFn, columns: group, label, overlay, ...column }) => {
    const read = accessorFn ?? (accessorKey && ((record: T) => record[accessorKey]));
    return {
      header: label,
      ...column,
      id: column.id ?? accessorKey,
      ...(overlay && { ...OVERLAY, meta: { ...column.meta, isOverlay: true } }),
      ...(group && { columns: toColumnDefs(group) }),
      ...(read && {
        accessorFn: (record: T) => {
          const value = read(record);
          return value === null || Number.isNaN(value) ? undefined : value;
        },
      }),
    } as ColumnDef<Features, T>;
  });
}

export type DataTableSorting = { id: string; desc: boolean }[];
export type DataTablePinning = { left?: readonly string[]; right?: readonly string[] };
/** Ids of the open rows; `true` opens all. */
export type DataTableExpanded = true | Record<string, boolean>;
