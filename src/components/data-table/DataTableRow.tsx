import { useSortable } from '@dnd-kit/sortable';
import { constructCell, FlexRender, type RowData } from '@tanstack/react-table';
import { ChevronDownIcon, ChevronRightIcon } from 'lucide-react';
import { type HTMLMotionProps, motion } from 'motion/react';
import { type ComponentProps, memo, type ReactNode, useCallback, useLayoutEffect, useRef } from 'react';
import { cn } from '@/ui/cn';
import { translateInPage } from '@/ui/page-scale';
import type { CellLook } from './cell-looks';
import { ROW_OVERLAY } from './cover-cells';
import { sweepRow } from './sweep';
import type { DataTableRecordRow, TableColumn } from './table-model';

const INDENT = 16;

/** Lies over the cells: pinned ones would cover an outline of the row itself. */
const FOCUS_RING =
  'outline-hidden focus-visible:after:pointer-events-none focus-visible:after:absolute focus-visible:after:inset-0 ' +
  'focus-visible:after:z-20 focus-visible:after:outline-2 focus-visible:after:-outline-offset-2 focus-visible:after:outline-ring';

/** How a row comes in or flashes. */
export type RowMotionProps = Omit<HTMLMotionProps<'tr'>, 'children' | 'ref'>;

type DataTableRowProps<T extends RowData> = {
  row: DataTableRecordRow<T>;
  /** Place among the rows on the screen. */
  index: number;
  columns: readonly TableColumn<T>[];
  looks: readonly CellLook[];
  expansion?: 'open' | 'closed' | 'none';
  /** Rows inside another stand further to the right. */
  indent: boolean;
  /** How the row is drawn: fixed, animated or as something to be dragged. */
  kind: 'plain' | 'animated' | 'sortable';
  motionProps?: RowMotionProps;
  sweepKey?: string | null;
  className?: string;
  tabIndex?: number;
  measure?: (element: HTMLTableRowElement | null) => void;
};

function Expander({ row, open }: { row: { toggleExpanded: () => void }; open: boolean }) {
  const Chevron = open ? ChevronDownIcon : ChevronRightIcon;
  return (
    <button
      type="button"
      aria-label={open ? '折叠' : '展开'}
      aria-expanded={open}
      onClick={(event) => {
        event.stopPropagation();
        row.toggleExpanded();
      }}
      className="flex size-5 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:bg-secondary hover:text-foreground"
    >
      <Chevron className="size-3.5" />
    </button>
  );
}

/** Lies over the end of the row that is under the pointer, in focus, or has a menu open here. */
function RowOverlay({ children }: { children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: only keeps clicks from the row
    <div
      {...ROW_OVERLAY}
      onClick={(event) => event.stopPropagation()}
      className={cn(
        'before:absolute before:inset-y-0 before:right-full before:w-(--covered,0) before:bg-inherit',
        'absolute inset-y-0 right-0 hidden items-center gap-1 bg-inherit px-2 opacity-0 empty:hidden',
        'group-hover/row:flex group-focus-visible/row:flex group-has-focus-visible/row:flex has-data-[state=open]:flex',
        'group-hover/row:opacity-100 group-focus-visible/row:opacity-100 group-has-focus-visible/row:opacity-100',
        'has-data-[state=open]:opacity-100',
        // The Tab key looks for them when the row has lost the focus already.
        'group-[[tabindex="0"]]/row:flex',
      )}
    >
      {children}
    </div>
  );
}

function SortableTableRow({ rowId, ref, style, ...props }: ComponentProps<'tr'> & { rowId: string }) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({
    id: rowId,
    data: { dndType: 'row' },
  });
  const attach = useCallback(
    (element: HTMLTableRowElement | null) => {
      setNodeRef(element);
      if (typeof ref === 'function') ref(element);
    },
    [setNodeRef, ref],
  );
  return (
    <tr
      {...props}
      {...listeners}
      ref={attach}
      data-dragging={isDragging || undefined}
      style={{ ...style, transform: transform ? translateInPage(transform) : undefined, transition }}
    />
  );
}

function TableRow<T extends RowData>({
  row,
  index,
  columns,
  looks,
  expansion,
  indent,
  kind,
  motionProps,
  sweepKey,
  className,
  tabIndex,
  measure,
}: DataTableRowProps<T>) {
  const element = useRef<HTMLTableRowElement>(null);
  const attach = useCallback(
    (node: HTMLTableRowElement | null) => {
      element.current = node;
      measure?.(node);
    },
    [measure],
  );

  const lastSweepKey = useRef(sweepKey);
  useLayoutEffect(() => {
    if (sweepKey && sweepKey !== lastSweepKey.current && element.current) sweepRow(element.current);
    lastSweepKey.current = sweepKey;
  }, [sweepKey]);

  const props = {
    ref: attach,
    tabIndex,
    'data-index': index,
    // The header is the first.
    'aria-rowindex': index + 2,
    'aria-level': expansion && row.depth + 1,
    'aria-expanded': expansion === 'open' || (expansion === 'closed' ? false : undefined),
    className: cn(
      // A stacking context of its own spares an unchanged row from being painted again while the table scrolls.
      'group/row relative z-0 bg-card transition-[background-color] duration-150 ease-out hover:bg-row-hover',
      'data-dragging:z-50 data-dragging:bg-accent',
      FOCUS_RING,
      kind === 'sortable' && 'cursor-grab',
      className,
    ),
  };
  // The row's own cells would stay with it for good: four kilobytes for every row that was once in view.
  const cells = columns.map((column, position) => {
    const cell = constructCell(column, row, row.table);
    const look = looks[position];
    const extra = cell.column.columnDef.meta?.getCellClassName?.(row.original as never);
    const content = <FlexRender cell={cell} />;
    return (
      <td
        key={cell.column.id}
        className={extra ? cn(look?.className, extra) : look?.className}
        style={look?.style}
      >
        {look?.isOverlay ? (
          <RowOverlay>{content}</RowOverlay>
        ) : expansion && position === 0 ? (
          <span
            className={cn('flex items-center gap-1', look?.justify)}
            style={{ paddingLeft: indent ? row.depth * INDENT : undefined }}
          >
            {expansion !== 'none' && <Expander row={row} open={expansion === 'open'} />}
            {expansion === 'none' && indent && <span className="size-5 shrink-0" />}
            <span className="min-w-0 truncate">{content}</span>
          </span>
        ) : (
          content
        )}
      </td>
    );
  });

  if (kind === 'sortable') {
    return (
      <SortableTableRow rowId={row.id} {...props}>
        {cells}
      </SortableTableRow>
    );
  }
  if (kind === 'animated') {
    return (
      <motion.tr {...props} {...motionProps}>
        {cells}
      </motion.tr>
    );
  }
  return <tr {...props}>{cells}</tr>;
}

type Row = DataTableRecordRow<RowData>;

/** New data makes new rows of the model for old records; those need no new drawing. */
function isSameRow(a: Row, b: Row): boolean {
  if (a === b) return true;
  const alone = a.subRows.length === 0 && b.subRows.length === 0;
  return alone && a.original === b.original && a.id === b.id && a.index === b.index && a.depth === b.depth;
}

function isSameDrawing(a: DataTableRowProps<RowData>, b: DataTableRowProps<RowData>): boolean {
  const names = Object.keys(b) as (keyof typeof b)[];
  return names.every((name) => (name === 'row' ? isSameRow(a.row, b.row) : a[name] === b[name]));
}

export const DataTableRow = memo(TableRow, isSameDrawing) as typeof TableRow;
