import { DndContext, type DragEndEvent, PointerSensor, useSensor, useSensors } from '@dnd-kit/core';
import { arrayMove } from '@dnd-kit/sortable';
import type { RowData } from '@tanstack/react-table';
import { type ReactNode, useId, useMemo, useRef } from 'react';
import { cn } from '@/ui/cn';
import { Spinner } from '@/ui/Spinner';
import { EmptyDataState } from '../query-state/EmptyDataState';
import { getCellLooks } from './cell-looks';
import { type ColumnSizing, getDataTableColumnWidthStyle } from './column-sizing';
import { DataTableBody, type DataTableBodyProps } from './DataTableBody';
import { DataTableFooter, type DataTableFooterRow } from './DataTableFooter';
import { DataTableHeader } from './DataTableHeader';
import { type DataTablePage, DataTablePagination } from './DataTablePagination';
import { collisionByDragType, restrictByDragType, SILENT_DRAGGING } from './drag-types';
import { useStickyEdges } from './pinned-styles';
import { useClippedColumns } from './use-clipped-columns';
import { useColumnResizing, useColumnWidths } from './use-column-resizing';
import { skipOtherRows } from './use-row-keyboard';
import { type TableModelProps, useTableModel } from './use-table-model';
import { useWholeColumns } from './use-whole-columns';

export type DataTableProps<T extends RowData> = TableModelProps<T> &
  DataTableBodyProps<T> & {
    /** The table's name for screen readers. */
    ariaLabel?: string;
    className?: string;
    /** "container" keeps the header in view while the rows scroll. */
    stickyHeader?: 'container' | false;
    hideHeader?: boolean;
    emptyState?: ReactNode;
    loading?: boolean;

    columnSizing?: ColumnSizing;
    /** Told once, when a resize ends: the widths to keep. */
    onColumnSizingChange?: (sizing: Record<string, number>) => void;
    enableColumnDnD?: boolean;
    /** "header" leaves the cells in place while their header is dragged. */
    columnDragScope?: 'header';

    footerRow?: DataTableFooterRow;
    /** "container-bottom" keeps the totals at the lower edge, below few rows and over many. */
    footerPlacement?: 'container-bottom';
    pagination?: DataTablePage;
  };

export function DataTable<T extends RowData>(props: DataTableProps<T>) {
  const {
    className,
    cellClassName,
    stickyHeader = false,
    hideHeader = false,
    enableColumnResizing = false,
    enableColumnDnD = false,
    enableRowDnD = false,
    virtualization,
    footerRow,
    pagination,
  } = props;
  const container = useRef<HTMLDivElement>(null);
  const element = useRef<HTMLTableElement>(null);
  const id = useId();

  const widths = useColumnWidths(props.columnSizing, props.onColumnSizingChange);
  const table = useTableModel(props, widths.shown);
  const resizing = useColumnResizing(table, widths, container);

  const headers = table.getHeaderGroups().at(-1)?.headers;
  const columns = useMemo(() => headers?.map(({ column }) => column) ?? [], [headers]);
  const isHeaderSticky = stickyHeader === 'container';
  const isFooterSticky = props.footerPlacement === 'container-bottom';
  useStickyEdges(container, element, columns, { header: isHeaderSticky, footer: isFooterSticky });
  const wholeColumns = useWholeColumns(container, element, columns);
  const clipped = useClippedColumns(element, columns, widths.shown);
  const looks = useMemo(
    () => getCellLooks(columns, clipped, cellClassName),
    [columns, clipped, cellClassName],
  );

  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: 4 } }));
  const placeColumn = (from: string, to: string) => {
    const order = table.getAllLeafColumns().map((column) => column.id);
    table.setColumnOrder(arrayMove(order, order.indexOf(from), order.indexOf(to)));
  };
  const drop = ({ active, over }: DragEndEvent) => {
    if (!over || over.id === active.id) return;
    if (active.data.current?.dndType === 'column') return placeColumn(String(active.id), String(over.id));
    const { rowsById } = table.getRowModel();
    const [source, target] = [rowsById[active.id], rowsById[over.id]];
    if (source && target) props.onRowReorder?.(source.index, target.index);
  };
  const moveColumn = (columnId: string, step: -1 | 1) => {
    const movable = columns.filter((column) => !column.getIsPinned()).map((column) => column.id);
    const neighbor = movable[movable.indexOf(columnId) + step];
    if (neighbor) placeColumn(columnId, neighbor);
  };

  const isEmpty = table.getRowModel().rows.length === 0;
  const pushesFooter = footerRow !== undefined && isFooterSticky;
  const isInteractive = props.enableSorting || enableColumnResizing || props.onRowClick || enableRowDnD;
  const content = (
    <table
      ref={element}
      id={id}
      role={props.enableExpanding ? 'treegrid' : isInteractive ? 'grid' : undefined}
      aria-label={props.ariaLabel}
      aria-rowcount={virtualization?.enabled ? table.getRowModel().rows.length + 1 : undefined}
      aria-busy={props.loading}
      className={cn(
        'border-separate border-spacing-0 text-xs',
        enableColumnResizing || virtualization?.enabled ? 'table-fixed' : 'table-auto',
        pushesFooter && 'grow',
      )}
      style={{ width: enableColumnResizing ? table.getTotalSize() : '100%' }}
      onKeyDown={(event) => {
        if (event.key === 'Tab') skipOtherRows(event.currentTarget);
      }}
    >
      <colgroup>
        {columns.map((column) => (
          <col
            key={column.id}
            style={{
              // Where rows come and go, widths must not depend on them.
              width: virtualization?.enabled ? column.columnDef.minSize : undefined,
              ...getDataTableColumnWidthStyle(column, enableColumnResizing),
            }}
          />
        ))}
      </colgroup>
      {!hideHeader && (
        <DataTableHeader
          table={table}
          resizing={resizing}
          stickyHeader={isHeaderSticky}
          enableColumnDnD={enableColumnDnD}
          cellClassName={cellClassName}
          getCellSelector={
            props.columnDragScope === 'header'
              ? undefined
              : (nth) => `#${CSS.escape(id)}>tbody>tr[data-index]>:nth-child(${nth})`
          }
          onMoveColumn={moveColumn}
        />
      )}
      <DataTableBody
        {...props}
        table={table}
        columns={columns}
        container={container}
        looks={looks}
        fillHeight={pushesFooter}
      />
      {footerRow && (
        <DataTableFooter
          columns={columns}
          looks={looks}
          footerRow={footerRow}
          atContainerBottom={isFooterSticky}
        />
      )}
    </table>
  );

  const emptyNote = isEmpty && (
    <div
      className={cn(
        'flex items-center justify-center',
        // Above the room that the rows leave; the totals stay where they always are.
        pushesFooter ? 'pointer-events-none absolute inset-0 *:pointer-events-auto' : 'sticky left-0 flex-1',
      )}
    >
      {props.loading ? <Spinner /> : (props.emptyState ?? <EmptyDataState variant="inline" />)}
    </div>
  );

  return (
    <div data-slot="data-table" className={cn('relative flex size-full min-h-0 flex-col bg-card', className)}>
      <style ref={wholeColumns} />
      <div
        ref={container}
        data-slot="data-table-scroll"
        className="group/table relative isolate flex min-h-0 flex-1 flex-col snap-x snap-proximity overflow-auto [container-type:scroll-state]"
      >
        {enableColumnDnD || enableRowDnD ? (
          <DndContext
            sensors={sensors}
            modifiers={[restrictByDragType]}
            collisionDetection={collisionByDragType}
            accessibility={SILENT_DRAGGING}
            onDragEnd={drop}
          >
            {content}
          </DndContext>
        ) : (
          content
        )}
        {!pushesFooter && emptyNote}
      </div>
      {pushesFooter && emptyNote}
      {pagination && (
        <DataTablePagination
          pagination={pagination}
          totalPages={Math.ceil(pagination.totalCount / pagination.pageSize)}
        />
      )}
    </div>
  );
}
