import { connect, type EChartsType } from 'echarts/core';
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { cn } from '@/ui/cn';
import type { SeriesPoint } from './chart-points';
import { legendItemsOf, SeriesLegend } from './SeriesLegend';
import { describeSeriesChart, type PriceShape } from './series-description';
import type { SeriesKind } from './series-kinds';

export interface SeriesChartProps {
  className?: string;
  /** Charts of one group follow each other's pointer. */
  syncGroupId?: string;
  hideOpenInterest?: boolean;
  priceDecimals?: number;
  priceShape?: PriceShape;
  timeRange?: TimeRange;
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
      describeSeriesChart(points, kind, { hidden, hideOpenInterest, priceShape, priceDecimals, timeRange }),
    [points, kind, hidden, hideOpenInterest, priceShape, priceDecimals, timeRange],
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
          <SeriesCanvas options={options} syncGroupId={syncGroupId} />
        </>
      )}
    </div>
  );
}

interface CanvasProps {
  options: ReturnType<typeof describeSeriesChart>;
  syncGroupId: string | undefined;
}

function SeriesCanvas({ options, syncGroupId }: CanvasProps) {
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element);
  useEffect(() => chart.renderEcharts(options, false, true), [chart, options]);
  useEffect(() => {
    if (syncGroupId === undefined) return;
    const join = () => {
      const drawn: EChartsType | undefined = chart.getInstance();
      if (!drawn || drawn.group === syncGroupId) return;
      drawn.group = syncGroupId;
      connect(syncGroupId);
    };
    join();
    // The kit may make its chart anew at any time.
    return chart.on('finished', join);
  }, [chart, syncGroupId]);
  return <div ref={element} className="min-h-0 flex-1" />;
}
