/*
 * Draws a placeholder in the rough shape of a widget. The type and config give a kind, which picks
 * the chart, the table or a plain block; a type without a kind gets the block. The outer element
 * announces the loading to screen readers, while the shapes inside are hidden from them.
 */
import { Skeleton } from '@/ui/Skeleton';
import type { WidgetConfig } from '../tabs/workspace-tab';
import { getWidgetSkeletonKind } from './skeleton-kind';

/**
 * The widths add up to 84%, and justify-between spreads the other 16% over the four gaps, 4% each.
 * Head and body share these widths, so their columns line up.
 */
const COLUMNS = [
  { name: 'first', width: '28%' },
  { name: 'second', width: '16%' },
  { name: 'third', width: '14%' },
  { name: 'fourth', width: '14%' },
  { name: 'fifth', width: '12%' },
];

/** Cuts columns into rows of cells: 16 px of each 48 are seen. */
const ROWS = 'repeating-linear-gradient(transparent 0 16px, black 16px 32px, transparent 32px 48px)';

/**
 * Sets height and corners only; each bar gets its width where it is used.
 */
const bar = 'h-2.5 rounded-sm';

/**
 * Below the optional row of controls, the height is split three to one between a large pane and a
 * small one.
 */
function ChartShape({ showToolbar }: { showToolbar: boolean }) {
  return (
    <div className="flex size-full flex-col">
      {showToolbar && (
        <div className="flex h-8 shrink-0 items-center gap-2 px-2">
          <Skeleton className={`${bar} w-16`} />
          <Skeleton className={`${bar} w-10`} />
          <Skeleton className={`${bar} ml-auto w-12`} />
        </div>
      )}
      <div className="flex min-h-0 flex-1 flex-col gap-1 p-1">
        <Skeleton className="min-h-0 flex-3" />
        <Skeleton className="min-h-0 flex-1" />
      </div>
    </div>
  );
}

/**
 * The body is one full-height bar per column, cut into rows by the mask. The number of rows thus
 * follows the height without being counted: 480 px show ten.
 */
function TableShape() {
  return (
    <div className="flex size-full flex-col px-2">
      <div className="flex h-7 shrink-0 items-center justify-between border-b border-line">
        {COLUMNS.map(({ name, width }) => (
          <Skeleton key={name} className={bar} style={{ width }} />
        ))}
      </div>
      <div className="flex min-h-0 flex-1 justify-between" style={{ maskImage: ROWS }}>
        {COLUMNS.map(({ name, width }) => (
          <Skeleton key={name} className="h-full rounded-none" style={{ width }} />
        ))}
      </div>
    </div>
  );
}

interface Props {
  type: string;
  config?: WidgetConfig;
  /** Whether a chart's own row of controls is drawn, too. */
  showToolbar?: boolean;
}

/** Holds the place of a widget, in its shape, until it or its first data are there. */
export function WidgetSkeleton({ type, config, showToolbar = true }: Props) {
  // The config counts too: positionRisk is a table with viewMode 'table' and a block otherwise.
  // When the kind is undefined, React leaves the data attribute out.
  const kind = getWidgetSkeletonKind(type, config);
  return (
    <div
      role="status"
      aria-label="正在加载组件"
      aria-busy="true"
      data-widget-skeleton={kind}
      className="size-full overflow-hidden"
    >
      <div aria-hidden="true" className="size-full">
        {kind === 'chart' && <ChartShape showToolbar={showToolbar} />}
        {kind === 'table' && <TableShape />}
        {(kind === 'block' || !kind) && (
          <div className="size-full p-1">
            <Skeleton className="size-full" />
          </div>
        )}
      </div>
    </div>
  );
}
