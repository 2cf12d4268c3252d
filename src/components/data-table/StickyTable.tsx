import type { RowData } from '@tanstack/react-table';
import {
  type CSSProperties,
  type RefObject,
  type UIEvent,
  useEffect,
  useId,
  useMemo,
  useRef,
  useState,
} from 'react';
import { cn } from '@/ui/cn';
import { boxIn } from '@/ui/page-scale';
import { EmptyDataState } from '../query-state/EmptyDataState';
import { getCellLooks } from './cell-looks';
import { DataTableBody, type DataTableBodyProps } from './DataTableBody';
import { DataTableHeader } from './DataTableHeader';
import { layOutColumns } from './sticky-layout';
import type { DataTablePinning } from './table-model';
import { skipOtherRows } from './use-row-keyboard';
import { type TableModelProps, useTableModel } from './use-table-model';
import { useWholeColumns } from './use-whole-columns';

type StickyTableProps<T extends RowData> = Pick<
  TableModelProps<T>,
  'data' | 'columns' | 'getRowId' | 'sorting' | 'onSortingChange' | 'manualSorting' | 'enableSorting'
> &
  Pick<DataTableBodyProps<T>, 'onRowClick' | 'getRowClassName'> & {
    ariaLabel: string;
    /** Pinned columns stand at the edges of `columns`, too. */
    pinning?: DataTablePinning;
    rowHeight?: number;
    overscan?: number;
    /** Says why there are no rows. */
    emptyTitle?: string;
    className?: string;
  };

const NOTHING_CLIPPED: ReadonlySet<string> = new Set();
const NO_SIZING = {};

const PORTION = 7;

function getScrollParent(element: HTMLElement): HTMLElement {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll|overlay/.test(getComputedStyle(parent).overflowY)) return parent;
  }
  return document.documentElement;
}

/** The element with which the rows scroll, and how far down in it they begin. */
function useScrollPlace(rows: RefObject<HTMLElement | null>) {
  const [place, setPlace] = useState<{ current: HTMLElement | null; margin: number }>({
    current: null,
    margin: 0,
  });
  useEffect(() => {
    const element = rows.current;
    if (!element) return;
    const current = getScrollParent(element);
    const measure = () => {
      const margin = Math.round(boxIn(current, element).top + current.scrollTop);
      setPlace((known) =>
        known.current === current && known.margin === margin ? known : { current, margin },
      );
    };
    // It also tells the first sizes. What stands above the table may grow.
    const observer = new ResizeObserver(measure);
    for (const child of current.children) observer.observe(child);
    return () => observer.disconnect();
  }, [rows]);
  return place;
}

/**
 * A table that scrolls with its page, its header and pinned columns always in view. Only the rows near the view are
 * drawn.
 */
export function StickyTable<T extends RowData>({
  ariaLabel,
  pinning,
  rowHeight = 73,
  overscan = 10,
  emptyTitle,
  className,
  onRowClick,
  getRowClassName,
  enableSorting = true,
  ...model
}: StickyTableProps<T>) {
  const root = useRef<HTMLDivElement>(null);
  const header = useRef<HTMLDivElement>(null);
  const body = useRef<HTMLDivElement>(null);
  const bar = useRef<HTMLDivElement>(null);
  const scroller = useScrollPlace(body);
  const table = useTableModel(
    { ...model, enableSorting, allowSortingRemoval: true, initialPinning: pinning },
    NO_SIZING,
  );

  const headers = table.getHeaderGroups().at(-1)?.headers;
  const columns = useMemo(() => headers?.map(({ column }) => column) ?? [], [headers]);
  const wholeColumns = useWholeColumns(body, root, columns);
  const looks = useMemo(
    () => getCellLooks(columns, NOTHING_CLIPPED, 'h-(--row-height) overflow-hidden py-0'),
    [columns],
  );
  const { widths, covered, style } = useMemo(
    () =>
      layOutColumns(
        columns.map(({ columnDef }) => columnDef),
        pinning?.left?.length ?? 0,
        pinning?.right?.length ?? 0,
      ),
    [columns, pinning],
  );

  const layout = {
    className: 'table-fixed border-separate border-spacing-0 text-xs',
    style: { ...style, '--row-height': `${rowHeight}px` } as CSSProperties,
  };
  const colgroup = (
    <colgroup>
      {columns.map(({ id }, place) => (
        <col key={id} style={{ width: widths[place] }} />
      ))}
    </colgroup>
  );
  /** Where header and bar have followed the body to. */
  const followed = useRef(0);
  /** The bar can be dragged, and a key that goes to a heading out of view moves the header. */
  const leadBody = ({ currentTarget: { scrollLeft } }: UIEvent<HTMLElement>) => {
    if (body.current && Math.abs(scrollLeft - followed.current) > 1) body.current.scrollLeft = scrollLeft;
  };
  const isEmpty = table.getRowModel().rows.length === 0;
  return (
    <div
      ref={root}
      id={useId()}
      data-slot="sticky-table"
      className={cn('bg-card [container-type:inline-size]', className)}
    >
      <style ref={wholeColumns} />
      <div
        ref={header}
        onScroll={leadBody}
        style={{ scrollPaddingLeft: covered }}
        className="group/table sticky top-0 z-20 overflow-hidden bg-card [container-type:scroll-state]"
      >
        <table {...layout}>
          {colgroup}
          <DataTableHeader table={table} stickyHeader={false} enableColumnDnD={false} cellClassName="h-8" />
        </table>
      </div>
      <div
        ref={body}
        onScroll={({ currentTarget: { scrollLeft } }) => {
          followed.current = scrollLeft;
          for (const follower of [header, bar])
            if (follower.current) follower.current.scrollLeft = scrollLeft;
        }}
        // A row that the keys go to comes out from under the header.
        className="group/table overflow-x-auto overflow-y-hidden overscroll-x-contain [container-type:scroll-state] [scrollbar-width:none] [&_tr]:scroll-mt-8"
      >
        {isEmpty ? (
          <div className="flex p-3">
            <EmptyDataState variant="compact" title={emptyTitle} />
          </div>
        ) : (
          <table
            {...layout}
            role={onRowClick ? 'grid' : undefined}
            aria-label={ariaLabel}
            aria-rowcount={table.getRowModel().rows.length + 1}
            onKeyDown={(event) => {
              if (event.key === 'Tab') skipOtherRows(event.currentTarget);
            }}
          >
            {colgroup}
            <DataTableBody
              table={table}
              columns={columns}
              container={scroller}
              looks={looks}
              onRowClick={onRowClick}
              getRowClassName={getRowClassName}
              virtualization={{
                enabled: true,
                estimateRowHeight: rowHeight,
                overscan,
                scrollMargin: scroller.margin,
                portion: PORTION,
              }}
            />
          </table>
        )}
      </div>
      {!isEmpty && (
        // The table's own bar would lie below its last row, and hardly ever in view.
        <div
          ref={bar}
          aria-hidden="true"
          onScroll={leadBody}
          className="sticky bottom-0 z-20 overflow-x-auto overflow-y-hidden"
        >
          <div className="h-px" style={{ width: style.width }} />
        </div>
      )}
    </div>
  );
}
