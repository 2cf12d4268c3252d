import { SortableContext, verticalListSortingStrategy } from '@dnd-kit/sortable';
import type { RowData } from '@tanstack/react-table';
import { useVirtualizer, type Virtualizer } from '@tanstack/react-virtual';
import { type MouseEvent, type ReactNode, type RefObject, useCallback, useMemo } from 'react';
import { cn } from '@/ui/cn';
import { usePortions } from '@/ui/use-portions';
import type { CellLook } from './cell-looks';
import { coverCellsWhole } from './cover-cells';
import { DataTableRow, type RowMotionProps } from './DataTableRow';
import { shouldPreventShiftTextSelection } from './shift-selection';
import { sweepRow } from './sweep';
import type { DataTableRecordRow, TableColumn, TableModel } from './table-model';
import { useRowKeyboard } from './use-row-keyboard';

export type DataTableVirtualization = {
  enabled: boolean;
  estimateRowHeight: number;
  overscan: number;
  /** Where the rows begin in a container that scrolls more than them. */
  scrollMargin?: number;
  /** When the table opens, no more rows than these come at once. */
  portion?: number;
};

export type DataTableBodyProps<T extends RowData> = {
  /** A click on a row; the Enter key on a focused row is one too. */
  onRowClick?: (row: DataTableRecordRow<T>, event: MouseEvent) => void;
  /** Shift-clicks choose rows and do not select their text. */
  preventShiftTextSelection?: boolean;
  /** Classes of the row element. A background must be opaque: pinned cells take it over. */
  getRowClassName?: (row: DataTableRecordRow<T>) => string | undefined;
  getRowMotionProps?: (row: DataTableRecordRow<T>) => RowMotionProps | undefined;
  rowClickEffect?: 'none' | 'sweep';
  /** Whether the rows inside an open one stand further to the right than it. */
  indentSubRows?: boolean;
  /** A key that changes lets the sweep run on the row without a click. */
  getRowClickEffectKey?: (row: DataTableRecordRow<T>) => string | null | undefined;
  enableRowDnD?: boolean;
  onRowReorder?: (sourceIndex: number, destIndex: number) => void;
  virtualization?: DataTableVirtualization;
  /** The content of a last row across all columns. */
  bodyEndSlot?: ReactNode;
  cellClassName?: string;
};

const NOT_VIRTUAL: DataTableVirtualization = { enabled: false, estimateRowHeight: 28, overscan: 0 };

/**
 * Row heights come from the size observer alone. Asking a new row for its height would force a layout of the
 * whole table in the middle of every scrolled frame.
 */
function measureRow(
  element: HTMLTableRowElement,
  entry: ResizeObserverEntry | undefined,
  { indexFromElement, measurementsCache, options }: Virtualizer<HTMLElement, HTMLTableRowElement>,
): number {
  const index = indexFromElement(element);
  const height = entry?.borderBoxSize[0]?.blockSize;
  return height ?? measurementsCache[index]?.size ?? options.estimateSize(index);
}

/** Room without a row in it. */
function Spacer({ height, colSpan }: { height: number | '100%'; colSpan: number }) {
  if (height === 0) return null;
  return (
    // biome-ignore lint/a11y/noAriaHiddenOnFocusable: nothing here takes the focus
    <tr aria-hidden="true">
      <td colSpan={colSpan} style={{ height, padding: 0 }} />
    </tr>
  );
}

export function DataTableBody<T extends RowData>({
  table,
  columns,
  container,
  enableExpanding = false,
  onRowClick,
  preventShiftTextSelection = false,
  getRowClassName,
  getRowMotionProps,
  rowClickEffect = 'none',
  getRowClickEffectKey,
  indentSubRows = true,
  enableRowDnD = false,
  onRowReorder,
  virtualization = NOT_VIRTUAL,
  bodyEndSlot,
  fillHeight = false,
  looks,
}: DataTableBodyProps<T> & {
  table: TableModel<T>;
  columns: readonly TableColumn<T>[];
  container: RefObject<HTMLElement | null>;
  looks: readonly CellLook[];
  /** Leaves the room that the rows do not need between them and the footer. */
  fillHeight?: boolean;
  enableExpanding?: boolean;
}) {
  const { rows } = table.getRowModel();
  const { scrollMargin = 0 } = virtualization;
  const virtualizer = useVirtualizer({
    enabled: virtualization.enabled,
    count: rows.length,
    getScrollElement: () => container.current,
    estimateSize: () => virtualization.estimateRowHeight,
    overscan: virtualization.overscan,
    scrollMargin,
    getItemKey: useCallback((index: number) => rows[index]?.id ?? index, [rows]),
    measureElement: measureRow,
    // Rows for the first picture, before the size of the container is known.
    initialRect: { width: 0, height: globalThis.innerHeight ?? 0 },
  });
  const inView = virtualizer.getVirtualItems();
  const drawn = inView.slice(0, usePortions(inView.length, virtualization.portion));
  const indexes = virtualization.enabled ? drawn.map(({ index }) => index) : rows.map((_, index) => index);

  const keyboard = useRowKeyboard({
    rows,
    enabled: Boolean(onRowClick || enableExpanding || enableRowDnD),
    container,
    scrollTo: virtualization.enabled ? virtualizer.scrollToIndex : undefined,
    onRowReorder: enableRowDnD ? onRowReorder : undefined,
  });
  const tabStop = keyboard.getTabStop(indexes);

  const rowIds = useMemo(() => (enableRowDnD ? rows.map(({ id }) => id) : []), [rows, enableRowDnD]);
  const kind = enableRowDnD ? 'sortable' : getRowMotionProps ? 'animated' : 'plain';
  const rowOf = (target: EventTarget) => {
    const element = (target as Element).closest<HTMLElement>('tr[data-index]');
    return { element, row: rows[Number(element?.dataset.index)] };
  };

  return (
    <tbody
      data-slot="data-table-body"
      onClick={(event) => {
        const { element, row } = rowOf(event.target);
        if (!element || !row) return;
        if (rowClickEffect === 'sweep') sweepRow(element);
        onRowClick?.(row, event);
      }}
      onMouseDown={(event) => {
        if (preventShiftTextSelection && shouldPreventShiftTextSelection(event)) event.preventDefault();
      }}
      onPointerOver={({ target }) => coverCellsWhole(target)}
      onKeyDown={keyboard.onKeyDown}
      onFocus={(event) => {
        keyboard.onFocus(event);
        coverCellsWhole(event.target);
      }}
      onBlur={keyboard.onBlur}
      tabIndex={tabStop === undefined ? undefined : -1}
      className={cn('outline-hidden', onRowClick && !enableRowDnD && '[&>tr[data-index]]:cursor-pointer')}
    >
      <SortableContext items={rowIds} strategy={verticalListSortingStrategy}>
        {virtualization.enabled && (
          <Spacer height={(drawn[0]?.start ?? scrollMargin) - scrollMargin} colSpan={columns.length} />
        )}
        {indexes.map((index) => {
          const row = rows[index];
          if (!row) return null;
          return (
            <DataTableRow
              key={row.id}
              row={row}
              index={index}
              columns={columns}
              looks={looks}
              expansion={
                enableExpanding
                  ? row.getCanExpand()
                    ? row.getIsExpanded()
                      ? 'open'
                      : 'closed'
                    : 'none'
                  : undefined
              }
              indent={indentSubRows}
              kind={kind}
              motionProps={getRowMotionProps?.(row)}
              sweepKey={rowClickEffect === 'sweep' ? getRowClickEffectKey?.(row) : undefined}
              className={getRowClassName?.(row)}
              tabIndex={tabStop === undefined ? undefined : index === tabStop ? 0 : -1}
              measure={virtualization.enabled ? virtualizer.measureElement : undefined}
            />
          );
        })}
        {virtualization.enabled && (
          <Spacer
            height={virtualizer.getTotalSize() + scrollMargin - (drawn.at(-1)?.end ?? scrollMargin)}
            colSpan={columns.length}
          />
        )}
      </SortableContext>
      {fillHeight && <Spacer height="100%" colSpan={columns.length} />}
      {bodyEndSlot && (
        <tr>
          <td colSpan={columns.length} className="p-0">
            {bodyEndSlot}
          </td>
        </tr>
      )}
    </tbody>
  );
}
