import { useSortable } from '@dnd-kit/sortable';
import { FlexRender, type RowData } from '@tanstack/react-table';
import { ChevronDownIcon, ChevronUpIcon, GripHorizontalIcon } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { translateInPage } from '@/ui/page-scale';
import { ColumnResizeHandle } from './ColumnResizeHandle';
import { JUSTIFY, TEXT_ALIGN } from './cell-looks';
import { getPinnedEdgeClass, getPinnedStyles, STICKY } from './pinned-styles';
import type { TableHeader } from './table-model';
import type { ColumnResizing } from './use-column-resizing';

type HeaderCellProps<T extends RowData> = {
  header: TableHeader<T>;
  colSpan: number;
  rowSpan: number;
  /** Present on headers that resize their column. */
  resizing?: ColumnResizing;
  isLastResizable: boolean;
  className?: string;
} & Pick<ComponentProps<'th'>, 'tabIndex' | 'aria-describedby'>;

/** Where a header stands when it is pinned: a group lies at the outermost of its columns. */
function edgeColumn<T extends RowData>(header: TableHeader<T>): TableHeader<T>['column'] {
  const below = header.subHeaders.at(header.column.getIsPinned() === 'end' ? -1 : 0);
  return below ? edgeColumn(below) : header.column;
}

type DragProps = Pick<ComponentProps<'th'>, 'ref' | 'style' | 'onPointerDown'> & { isDragging?: boolean };

function SortIndicator({ sorted }: { sorted: 'asc' | 'desc' }) {
  return (
    <span aria-hidden="true" className="flex flex-col text-foreground [&_svg]:size-2.5 [&_svg]:stroke-3">
      <ChevronUpIcon className={cn('-mb-0.5', sorted === 'desc' && 'opacity-40')} />
      <ChevronDownIcon className={cn('-mt-0.5', sorted === 'asc' && 'opacity-40')} />
    </span>
  );
}

export function StaticHeaderCell<T extends RowData>({
  header,
  resizing,
  isLastResizable,
  className,
  isDragging,
  style,
  children,
  ...props
}: HeaderCellProps<T> & DragProps & { children?: ReactNode }) {
  const { column } = header;
  const { align = 'left', dividerAfter, headerClassName, isOverlay } = column.columnDef.meta ?? {};
  const isLeaf = header.subHeaders.length === 0;
  const canSort = isLeaf && column.getCanSort();
  const sorted = canSort && column.getIsSorted();
  const pinned = isLeaf && column.getIsPinned();
  const edge = edgeColumn(header).getIsPinned();
  return (
    <th
      {...props}
      scope={isLeaf ? 'col' : 'colgroup'}
      data-column-id={isLeaf ? column.id : undefined}
      data-pinned={pinned || undefined}
      aria-sort={canSort ? (sorted ? (sorted === 'asc' ? 'ascending' : 'descending') : 'none') : undefined}
      onClick={(event) => {
        // A press on a tip that the header opened is none on the header.
        const isOwn = event.currentTarget.contains(event.target as Node);
        if (canSort && isOwn) column.getToggleSortingHandler()?.(event);
      }}
      style={{ ...getPinnedStyles(edgeColumn(header)), ...style }}
      className={cn(
        'group/header h-7 snap-start border-b bg-card px-(--cell-inset,0.5rem) text-2xs font-normal whitespace-nowrap text-muted-foreground focus-visible:-outline-offset-2',
        TEXT_ALIGN[align],
        canSort && 'cursor-pointer select-none hover:text-foreground',
        sorted && 'text-foreground',
        dividerAfter && 'border-r last:border-r-0',
        isDragging && 'bg-accent',
        // What lies at its edges needs a frame. A relative one would be moved by the place at which the cell sticks.
        edge ? `[contain:layout] ${STICKY[edge]}` : 'relative',
        isLeaf && getPinnedEdgeClass(column),
        className,
        isOverlay && 'border-x-0 p-0',
        headerClassName,
      )}
    >
      <span className={cn('flex min-w-0 items-center gap-1', JUSTIFY[align])}>
        <span className="truncate">{!header.isPlaceholder && <FlexRender header={header} />}</span>
        {sorted && <SortIndicator sorted={sorted} />}
      </span>
      {children}
      {resizing && <ColumnResizeHandle columnId={column.id} resizing={resizing} flushEnd={isLastResizable} />}
    </th>
  );
}

/** A header that can be dragged to another place; the cells below move with it. */
export function SortableHeaderCell<T extends RowData>({
  cellSelector,
  ...props
}: HeaderCellProps<T> & { cellSelector?: string }) {
  const { setNodeRef, listeners, transform, transition, isDragging } = useSortable({
    id: props.header.column.id,
    data: { dndType: 'column' },
  });
  const moved = transform && {
    transform: translateInPage(transform),
    transition,
    ...(isDragging && { opacity: 0.85, zIndex: 50 }),
  };
  return (
    <StaticHeaderCell
      {...props}
      {...listeners}
      ref={setNodeRef}
      isDragging={isDragging}
      style={moved ?? undefined}
    >
      <GripHorizontalIcon
        aria-hidden="true"
        className={cn(
          'absolute top-0 left-1/2 size-3 -translate-x-1/2 cursor-grab opacity-0 transition-opacity group-hover/header:opacity-100',
          isDragging && 'cursor-grabbing opacity-100',
        )}
      />
      {moved && cellSelector && (
        <style>
          {`${cellSelector}{transform:${moved.transform};transition:${transition ?? 'none'};${isDragging ? 'position:relative;z-index:50;opacity:.85' : ''}}`}
        </style>
      )}
    </StaticHeaderCell>
  );
}
