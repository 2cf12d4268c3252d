/*
 * Joins React to a chart object that draws by itself. One effect creates and disposes of the
 * chart, and the others pass it theme, volume and bars. The chart reports the bar under the
 * pointer, whose figures the legend shows; with none pointed at, it shows the last day.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { CandlePoint } from '@/shared-core/series/series-points';
import { cn } from '@/ui/cn';
import { useThemeName } from '@/ui/theme-name';
import { type AtmvPair, atmvRangeOf, buildDailyBars, type DailyBar } from './daily-bars';
import { DailyChart } from './daily-chart';
import { getLegendItems } from './legend';

interface Props {
  data: readonly CandlePoint[];
  atmvData: readonly AtmvPair[];
  hideVolume: boolean;
  /** As many as the price's tick has. */
  priceDecimals?: number;
}

/** The least that the price axis shows. */
const LEAST_AXIS_DECIMALS = 2;

/** A contract's days, under a line with the figures of the one that is pointed at. */
export function KlineChartContent({ data, atmvData, hideVolume, priceDecimals }: Props) {
  const themeName = useThemeName();
  const container = useRef<HTMLDivElement>(null);
  const [chart, setChart] = useState<DailyChart | null>(null);
  // A timestamp instead of the bar itself, so that bars rebuilt with newer figures are looked up
  // afresh.
  const [hoveredAt, setHoveredAt] = useState<number | null>(null);
  const bars = useMemo(() => buildDailyBars(data, atmvData, hideVolume), [data, atmvData, hideVolume]);
  const atmvRange = useMemo(() => atmvRangeOf(atmvData), [atmvData]);
  // Unknown decimals or 0 give 2, while 3 stays 3.
  const axisDecimals = Math.max(LEAST_AXIS_DECIMALS, priceDecimals ?? 0);

  useEffect(() => {
    if (!container.current) return;
    const created = new DailyChart(container.current, axisDecimals, (bar) =>
      setHoveredAt(bar?.timestamp ?? null),
    );
    // Held in state, not in a ref: the render that follows runs the effects below, which fill a
    // chart made anew for other decimals.
    setChart(created);
    return () => {
      // Cleared so that the next render's effects do not reach for the disposed chart.
      setChart(null);
      created.dispose();
    };
  }, [axisDecimals]);
  useEffect(() => chart?.restyle(themeName === 'dark' ? 'dark' : 'light'), [chart, themeName]);
  useEffect(() => chart?.showVolume(!hideVolume), [chart, hideVolume]);
  useEffect(() => chart?.setBars(bars, atmvRange), [chart, bars, atmvRange]);

  // False without a pointer and undefined if that day is gone; both fall back to the last bar, or
  // to null without bars.
  const hovered = hoveredAt !== null && bars.find(({ timestamp }) => timestamp === hoveredAt);
  return (
    <div className="flex size-full flex-col">
      <Legend bar={hovered || (bars.at(-1) ?? null)} priceDecimals={priceDecimals} />
      <div className="relative min-h-0 flex-1" onPointerLeave={() => setHoveredAt(null)}>
        <div ref={container} className="absolute inset-0" />
        {bars.length === 0 && (
          <div className="absolute inset-0 z-10 flex items-center justify-center bg-card">
            <EmptyDataState variant="inline" title={data.length === 0 ? '暂无数据' : '日线数据无法显示'} />
          </div>
        )}
      </div>
    </div>
  );
}

/**
 * Labels serve as keys, so no two items of one bar may share a label.
 */
const Legend = ({ bar, priceDecimals }: { bar: DailyBar | null; priceDecimals: number | undefined }) => (
  <div className="flex min-h-6 shrink-0 flex-wrap items-center gap-x-3 px-2 text-2xs tabular-nums">
    {getLegendItems(bar, priceDecimals).map(({ label, value, className }) => (
      <span key={label} className="whitespace-nowrap">
        <span className="text-muted-foreground">{label}: </span>
        <span className={cn(className)}>{value}</span>
      </span>
    ))}
  </div>
);
