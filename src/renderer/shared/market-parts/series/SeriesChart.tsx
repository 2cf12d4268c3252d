import { type ReactNode, useMemo, useState } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { cn } from '@/ui/cn';
import type { SeriesPoint } from './chart-points';
import { legendItemsOf, SeriesLegend } from './SeriesLegend';
import { SyncedChart } from './SyncedChart';
import { describeSeriesChart, type PlotMargins, type PriceShape } from './series-description';
import type { SeriesKind } from './series-kinds';

export interface SeriesChartProps {
  className?: string;
  /** Charts of one group follow each other's pointer. */
  syncGroupId?: string;
  hideOpenInterest?: boolean;
  priceDecimals?: number;
  priceShape?: PriceShape;
  timeRange?: TimeRange;
  /** Those of the charts that it stands above or below. */
  plotMargins?: PlotMargins;
  /** Stands before the legend. */
  headerLeft?: ReactNode;
}

const ALL_SHOWN: ReadonlySet<string> = new Set();

/** An intraday chart: price and volatility above, open interest and lots below them. */
export function SeriesChart({
  points,
  kind,
  syncGroupId,
  hideOpenInterest = false,
  priceShape = 'line',
  timeRange = '1D',
  priceDecimals,
  plotMargins,
  className,
  headerLeft,
}: SeriesChartProps & { points: readonly SeriesPoint[]; kind: SeriesKind }) {
  const [hidden, setHidden] = useState(ALL_SHOWN);
  const isEmpty = points.length === 0;
  const items = useMemo(
    () => legendItemsOf(points, kind, hideOpenInterest, priceShape),
    [points, kind, hideOpenInterest, priceShape],
  );
  const options = useMemo(
    () =>
      describeSeriesChart(points, kind, {
        hidden,
        hideOpenInterest,
        priceShape,
        priceDecimals,
        timeRange,
        plotMargins,
      }),
    [points, kind, hidden, hideOpenInterest, priceShape, priceDecimals, timeRange, plotMargins],
  );
  const toggle = (key: string) =>
    setHidden((keys) => new Set(keys.has(key) ? [...keys].filter((other) => other !== key) : [...keys, key]));
  return (
    <div className={cn('flex min-w-0 flex-col gap-1', className ?? 'h-[calc(var(--window-height)*0.5)]')}>
      {isEmpty ? (
        <EmptyDataState variant="inline" className="my-auto" />
      ) : (
        <>
          <SeriesLegend items={items} hiddenSeries={hidden} onToggle={toggle} headerLeft={headerLeft} />
          <SyncedChart options={options} syncGroupId={syncGroupId} />
        </>
      )}
    </div>
  );
}
