import { type RefObject, useCallback, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react';
import { formatKlineValue } from '@/charts/candlestick/format-kline-value';
import { formatNumberWithSign, formatPercentageValue } from '@/shared-core/format/numbers';
import { formatTickPrice } from '@/shared-core/format/prices';
import { getColorByNumberSign } from '@/shared-core/format/sign-colors';
import { cn } from '@/ui/cn';
import type { KlineBar, KlineSeries } from '../loader/kline-series';
import type { HoveredSource, SnapshotSource } from '../values/kline-price';

type BarField = 'open' | 'high' | 'low' | 'close' | 'volume' | 'atmv';

interface SourceProps {
  hovered: HoveredSource;
  series: KlineSeries;
  source: SnapshotSource;
}

/** A figure of the bar under the pointer, else of the newest. */
function useBarFigure({ hovered, series, source }: SourceProps, read: (bar: KlineBar) => number | undefined) {
  const subscribe = useCallback(
    (listener: () => void) => {
      const ends = [hovered.subscribe(listener), source.subscribe(listener)];
      return () => {
        for (const end of ends) end();
      };
    },
    [hovered, source],
  );
  return useSyncExternalStore(subscribe, () => {
    const snapshot = source.getSnapshot();
    const newest = snapshot?.input === series ? snapshot.bar : null;
    const bar = hovered.getSnapshot() ?? newest;
    return bar ? read(bar) : undefined;
  });
}

interface ValueProps extends SourceProps {
  field: BarField;
  label: string;
  precision: number;
  valueClassName?: string;
  hidden?: boolean;
}

export function KlineChartLegendValue(props: ValueProps) {
  const { field, label, precision, valueClassName, hidden = false } = props;
  const value = useBarFigure(props, (bar) => bar[field]);
  if (hidden || typeof value !== 'number') return null;
  return (
    <span className="whitespace-nowrap">
      <span className="text-muted-foreground">{label}:</span>
      <span className={cn('ml-0.5', valueClassName)}>{formatKlineValue(value, precision)}</span>
    </span>
  );
}

/** The way from the close of the bar before. */
function BarChange({ closeBefore, ...sources }: SourceProps & { closeBefore: CloseBefore }) {
  const close = useBarFigure(sources, (bar) => bar.close);
  const before = useBarFigure(sources, closeBefore);
  if (close === undefined || !before) return null;
  const change = formatNumberWithSign(formatTickPrice(close - before, sources.series.pricePrecision));
  return (
    <span className="whitespace-nowrap">
      <span className="text-muted-foreground">涨跌:</span>
      <span className="ml-0.5" style={{ color: getColorByNumberSign(Number(change)) }}>
        {change}({formatPercentageValue((close - before) / before)})
      </span>
    </span>
  );
}

type CloseBefore = (bar: KlineBar) => number | undefined;

interface LegendProps extends SourceProps {
  showAtmv: boolean;
  /** With it the change of each bar is shown, too. */
  closeBefore?: CloseBefore;
}

function Values({ showAtmv, isCompact, closeBefore, ...sources }: LegendProps & { isCompact: boolean }) {
  const price = { ...sources, precision: sources.series.pricePrecision };
  return (
    <>
      <KlineChartLegendValue {...price} field="open" label="开" hidden={isCompact} />
      <KlineChartLegendValue {...price} field="high" label="高" hidden={isCompact} />
      <KlineChartLegendValue {...price} field="low" label="低" hidden={isCompact} />
      <KlineChartLegendValue {...price} field="close" label="收" />
      {closeBefore && !isCompact && <BarChange {...sources} closeBefore={closeBefore} />}
      <KlineChartLegendValue
        {...sources}
        field="volume"
        label="量"
        precision={0}
        hidden={isCompact}
        valueClassName="text-zent-green"
      />
      {showAtmv && (
        <KlineChartLegendValue
          {...sources}
          field="atmv"
          label="ATMV"
          precision={2}
          valueClassName="text-iv"
        />
      )}
    </>
  );
}

/** Whether the full strip is wider than the room for it. */
function useIsCompact(strip: RefObject<HTMLElement | null>, full: RefObject<HTMLElement | null>): boolean {
  const [isCompact, setIsCompact] = useState(false);
  useLayoutEffect(() => {
    const [room, wanted] = [strip.current, full.current];
    if (!room || !wanted) return;
    const measure = () => setIsCompact(wanted.offsetWidth > room.clientWidth - 24);
    const observer = new ResizeObserver(measure);
    observer.observe(room);
    observer.observe(wanted);
    measure();
    return () => observer.disconnect();
  }, [strip, full]);
  return isCompact;
}

/** A bar's prices, volume and volatility in one line above the chart. */
export function KlineChartLegend(props: LegendProps) {
  const strip = useRef<HTMLDivElement>(null);
  const full = useRef<HTMLDivElement>(null);
  const isCompact = useIsCompact(strip, full);
  const row = 'flex items-center gap-2.5 text-2xs tabular-nums';
  return (
    <div
      ref={strip}
      className="relative h-5 shrink-0 overflow-hidden px-2 [@container(max-height:10.5rem)]:hidden"
    >
      <div className={cn(row, 'h-full')}>
        <Values {...props} isCompact={isCompact} />
      </div>
      <div ref={full} aria-hidden="true" className={cn(row, 'invisible absolute top-0 left-0 w-max')}>
        <Values {...props} isCompact={false} />
      </div>
    </div>
  );
}
