import { functionalUpdate, type RowData, type Updater, useTable } from '@tanstack/react-table';
import { useMemo, useRef, useState } from 'react';
import type { ColumnSizing } from './column-sizing';
import {
  type DataTableColumn,
  type DataTableExpanded,
  type DataTablePinning,
  type DataTableSorting,
  features,
  type TableModel,
  toColumnDefs,
} from './table-model';

export type TableModelProps<T extends RowData> = {
  data: readonly T[];
  columns: readonly DataTableColumn<T>[];
  getRowId?: (record: T, index: number) => string;

  enableSorting?: boolean;
  sorting?: DataTableSorting;
  initialSorting?: DataTableSorting;
  onSortingChange?: (sorting: DataTableSorting) => void;
  /** The caller has sorted `data`. */
  manualSorting?: boolean;
  /** A third click on a header takes the sorting away. */
  allowSortingRemoval?: boolean;

  columnOrder?: readonly string[];
  onColumnOrderChange?: (order: string[]) => void;
  columnVisibility?: Record<string, boolean>;
  initialPinning?: DataTablePinning;
  enableColumnResizing?: boolean;

  enableExpanding?: boolean;
  expanded?: DataTableExpanded;
  onExpandedChange?: (expanded: DataTableExpanded) => void;
  getSubRows?: (record: T) => readonly T[] | undefined;
};

const listOverlays = <T extends RowData>(columns: readonly DataTableColumn<T>[]) =>
  columns.flatMap(({ id, overlay }) => (overlay && id ? [id] : []));

/** Only sizes that a column states count; "last" is where traders expect the rows without a price. */
const defaultColumn = {
  size: undefined,
  minSize: undefined,
  maxSize: undefined,
  sortUndefined: 'last',
} as const;

/** A value with the identity that it had when its content last changed: callers often build it anew. */
function useSteady<V>(value: V): V {
  const kept = useRef(value);
  if (kept.current !== value && JSON.stringify(kept.current) !== JSON.stringify(value)) kept.current = value;
  return kept.current;
}

/** A value that is the caller's when given, else our own. */
function useControlled<V>(given: V | undefined, initial: V, onChange?: (value: V) => void) {
  const [own, setOwn] = useState(initial);
  const value = useSteady(given ?? own);
  const update = (updater: Updater<V>) => {
    const next = functionalUpdate(updater, value);
    setOwn(next);
    onChange?.(next);
  };
  return [value, update] as const;
}

export function useTableModel<T extends RowData>(
  props: TableModelProps<T>,
  columnSizing: ColumnSizing,
): TableModel<T> {
  const [sorting, onSortingChange] = useControlled(
    props.sorting,
    props.initialSorting ?? [],
    props.onSortingChange,
  );
  const [columnOrder, onColumnOrderChange] = useControlled<string[]>(
    props.columnOrder && [...props.columnOrder],
    [],
    props.onColumnOrderChange,
  );
  const [expanded, onExpandedChange] = useControlled<DataTableExpanded>(
    props.expanded,
    {},
    props.onExpandedChange,
  );
  const columnVisibility = useSteady(props.columnVisibility ?? {});
  const [columnPinning] = useState(() => ({
    start: [...(props.initialPinning?.left ?? [])],
    end: [...new Set([...(props.initialPinning?.right ?? []), ...listOverlays(props.columns)])],
  }));

  const columns = useMemo(() => toColumnDefs(props.columns), [props.columns]);

  return useTable({
    features,
    data: props.data,
    columns,
    defaultColumn,
    getRowId: props.getRowId,
    getSubRows: props.enableExpanding ? props.getSubRows : undefined,
    state: {
      sorting,
      columnOrder,
      columnVisibility,
      columnPinning,
      columnSizing,
      expanded,
    },
    onSortingChange,
    onColumnOrderChange,
    onExpandedChange,
    autoResetAll: false,
    enableSorting: props.enableSorting ?? false,
    manualSorting: props.manualSorting,
    enableSortingRemoval: props.allowSortingRemoval ?? false,
    enableColumnResizing: props.enableColumnResizing ?? false,
    enableExpanding: props.enableExpanding ?? false,
  });
}
