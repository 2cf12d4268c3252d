import { horizontalListSortingStrategy, SortableContext } from '@dnd-kit/sortable';
import type { RowData } from '@tanstack/react-table';
import { type FocusEvent, type KeyboardEvent, useId, useState } from 'react';
import { cn } from '@/ui/cn';
import { isComposing } from '@/ui/composition';
import { SortableHeaderCell, StaticHeaderCell } from './HeaderCell';
import { STICKY } from './pinned-styles';
import type { TableHeader, TableModel } from './table-model';
import type { ColumnResizing } from './use-column-resizing';

const RESIZE_STEP = 10;

type DataTableHeaderProps<T extends RowData> = {
  table: TableModel<T>;
  /** Left out where columns have fixed widths. */
  resizing?: ColumnResizing;
  stickyHeader: boolean;
  enableColumnDnD: boolean;
  cellClassName?: string;
  /** The body cells of the nth column, when they are to move with a dragged header. */
  getCellSelector?: (nth: number) => string;
  onMoveColumn?: (columnId: string, step: -1 | 1) => void;
};

/** A column without a group reaches up through the rows of the groups: its own header stands there. */
function ownHeader<T extends RowData>(header: TableHeader<T>): TableHeader<T> {
  const below = header.subHeaders[0];
  return header.isPlaceholder && header.subHeaders.length === 1 && below ? ownHeader(below) : header;
}

export function DataTableHeader<T extends RowData>({
  table,
  resizing,
  stickyHeader,
  enableColumnDnD,
  cellClassName,
  getCellSelector,
  onMoveColumn,
}: DataTableHeaderProps<T>) {
  const helpId = useId();
  const [focused, setFocused] = useState<string>();

  const groups = table.getHeaderGroups();
  const leaves = groups.at(-1)?.headers.map(({ column }) => column) ?? [];
  const movable = leaves.filter((column) => enableColumnDnD && !column.getIsPinned());
  const lastResizable = leaves.findLast((column) => column.getCanResize());
  const operable = leaves.filter(
    (column) => column.getCanSort() || column.getCanResize() || movable.includes(column),
  );
  // The header is one stop of the Tab key; the arrow keys go from column to column.
  const tabStop = operable.find(({ id }) => id === focused) ?? operable[0];

  const press = (event: KeyboardEvent<HTMLElement>) => {
    const cell = event.target as HTMLElement;
    const column = leaves.find(({ id }) => id === cell.dataset.columnId);
    if (!column || event.altKey || isComposing(event)) return;
    const step = event.key === 'ArrowRight' ? 1 : event.key === 'ArrowLeft' ? -1 : undefined;

    if (step === undefined) {
      if ((event.key !== 'Enter' && event.key !== ' ') || event.shiftKey || !column.getCanSort()) return;
      column.toggleSorting();
    } else if (event.ctrlKey || event.metaKey) {
      if (!movable.includes(column)) return;
      onMoveColumn?.(column.id, step);
    } else if (event.shiftKey) {
      if (!resizing || !column.getCanResize()) return;
      resizing.begin(column.id);
      resizing.move(step * RESIZE_STEP);
      resizing.end();
    } else {
      const cells = [...event.currentTarget.querySelectorAll<HTMLElement>('th[tabindex]')];
      const neighbor = cells[cells.indexOf(cell) + step];
      neighbor?.focus();
      neighbor?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    }
    event.preventDefault();
  };
  const help = [
    operable.some((column) => column.getCanSort()) && '回车键排序',
    lastResizable && 'Shift 加左右方向键调整列宽',
    movable.length > 0 && 'Ctrl 加左右方向键移动列',
  ].filter(Boolean);

  return (
    <thead
      data-slot="data-table-header"
      // Where one row has room, that is the first of the records.
      className={cn(stickyHeader && `${STICKY.top} top-0 z-20 [@container(max-height:3rem)]:hidden`)}
      onKeyDown={press}
      onFocus={(event: FocusEvent<HTMLElement>) => setFocused(event.target.dataset.columnId)}
    >
      <SortableContext items={movable.map(({ id }) => id)} strategy={horizontalListSortingStrategy}>
        {groups.map((group) => (
          <tr key={group.id}>
            {group.headers.map((placed) => {
              if (placed.rowSpan === 0) return null;
              const header = ownHeader(placed);
              const { column } = header;
              const position = header.subHeaders.length === 0 ? leaves.indexOf(column) : -1;
              const cell = {
                header,
                colSpan: placed.colSpan,
                rowSpan: placed.rowSpan,
                resizing: position >= 0 && column.getCanResize() ? resizing : undefined,
                isLastResizable: column === lastResizable,
                tabIndex: operable.includes(column) ? (column === tabStop ? 0 : -1) : undefined,
                'aria-describedby': help.length > 0 ? helpId : undefined,
                className: cellClassName,
              };
              if (!movable.includes(column)) return <StaticHeaderCell key={placed.id} {...cell} />;
              const cellSelector = getCellSelector?.(position + 1);
              return <SortableHeaderCell key={placed.id} {...cell} cellSelector={cellSelector} />;
            })}
          </tr>
        ))}
      </SortableContext>
      {help.length > 0 && (
        <tr hidden>
          <td id={helpId}>{help.join('；')}</td>
        </tr>
      )}
    </thead>
  );
}
