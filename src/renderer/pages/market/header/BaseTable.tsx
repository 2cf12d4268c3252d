import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { cn } from '@/ui/cn';
import { Slide } from './Slide';

export interface BaseTableColumn<T> {
  key: string;
  header: ReactNode;
  /** How many of the twelve tracks the column takes. */
  colSpanClass: string;
  headerClassName?: string;
  cellClassName?: string;
  render: (row: T, index: number) => ReactNode;
}

interface Props<T> {
  title?: ReactNode;
  extra?: ReactNode;
  columns: readonly BaseTableColumn<T>[];
  rows: readonly T[] | undefined;
  onRowClick?: (row: T, index: number) => void;
  getRowKey?: (row: T, index: number) => string | number;
  emptyTitle?: string;
  /** Another key lets the rows slide over, in this direction. */
  contentKey?: string | number;
  contentDirection?: 1 | -1;
  className?: string;
}

const GRID = 'grid grid-cols-12 items-center gap-2 px-2';

/** A few rows as tiles, for cards. */
export function BaseTable<T>(props: Props<T>) {
  const { title, extra, columns, rows, getRowKey, contentKey, contentDirection = 1, className } = props;
  const body = rows?.length ? (
    rows.map((row, index) => (
      <Tile key={getRowKey?.(row, index) ?? index} {...props} row={row} index={index} />
    ))
  ) : (
    <EmptyDataState variant="compact" title={props.emptyTitle} />
  );
  return (
    <section className={cn('flex flex-col overflow-hidden rounded-lg border bg-card p-3', className)}>
      {title && (
        <div className="flex h-6 items-center justify-between gap-2 text-sm font-semibold">
          {title}
          {extra}
        </div>
      )}
      <div className={cn(GRID, 'h-6 text-2xs whitespace-nowrap text-muted-foreground')}>
        {columns.map(({ key, header, colSpanClass, headerClassName }) => (
          <div key={key} className={cn('min-w-0', colSpanClass, headerClassName)}>
            {header}
          </div>
        ))}
      </div>
      <Slide contentKey={contentKey} direction={contentDirection}>
        {body}
      </Slide>
    </section>
  );
}

function Tile<T>({ columns, onRowClick, row, index }: Props<T> & { row: T; index: number }) {
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the keyboard has the control in the row
    <div
      // Rankings change places: a click counts only for the row that the pointer was moved to.
      data-moving-row=""
      onClick={onRowClick && (() => onRowClick(row, index))}
      className={cn(
        GRID,
        'h-6.5 rounded-md transition-transform hover:bg-accent',
        'motion-safe:hover:-translate-y-0.5 motion-safe:hover:scale-[1.01]',
        onRowClick && 'cursor-pointer',
      )}
    >
      {columns.map(({ key, colSpanClass, cellClassName, render }) => (
        <div key={key} className={cn('min-w-0', colSpanClass, cellClassName)}>
          {render(row, index)}
        </div>
      ))}
    </div>
  );
}
