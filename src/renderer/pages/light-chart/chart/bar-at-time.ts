import { formatTime } from '@/shared-core/clock';
import { calculateChangePercentage } from '@/shared-core/format/numbers';
import type { LightChartResolution } from '@/shared-core/series/light-chart-modes';
import type { ChartBar } from '../../../shared/candles/loader/bars-feed';
import type { CrosshairData } from '../../../shared/market-parts/chart-controls/ChartCrosshairReadout';
import type { IndicatorCache } from '../store/indicator-cache';

const TIME_FORMATS: Readonly<Record<LightChartResolution, string>> = {
  '1': 'HH:mm',
  '5': 'MM-DD HH:mm',
  '1D': 'MM-DD',
};

/** Of the trading day before the bar's own; the first day's is not among the bars. */
function closeBefore(
  bars: readonly ChartBar[],
  index: number,
  closes: readonly number[],
  firstPreClose: number | null,
): number | null {
  const { time } = bars[index]!;
  const dayBefore = closes.findLast((close) => close < time);
  if (dayBefore === undefined) return firstPreClose;
  return bars.findLast((bar) => bar.time <= dayBefore)?.close ?? firstPreClose;
}

interface Surroundings {
  mode: LightChartResolution;
  /** Ends of the trading days, of minutes. */
  closes: readonly number[];
  /** Before the first day that is shown. */
  firstPreClose: number | null;
  volatilities: IndicatorCache;
}

/** All that is known of the bar of a time, its change since the trading day before included. */
export function describeBarAt(
  bars: readonly ChartBar[],
  time: number,
  { mode, closes, firstPreClose, volatilities }: Surroundings,
): CrosshairData | undefined {
  const index = bars.findLastIndex((bar) => bar.time === time);
  const bar = bars[index];
  if (!bar) return undefined;
  const { open, high, low, close, volume, openInterest } = bar;
  const before =
    mode === '1D' ? (bars[index - 1]?.close ?? null) : closeBefore(bars, index, closes, firstPreClose);
  const figureOf = (kind: string): number | undefined => {
    const value = volatilities[kind]?.findLast((point) => point.time === time)?.value;
    return typeof value === 'number' ? value : undefined;
  };
  const figures = {
    volume,
    openInterest,
    volatility: figureOf('volatility'),
    rv: figureOf('rv'),
    skew: figureOf('skew'),
    priceChangePercent: before === null ? undefined : calculateChangePercentage(before, close),
  };
  const known = Object.fromEntries(Object.entries(figures).filter(([, value]) => value !== undefined));
  return { time: formatTime(time, TIME_FORMATS[mode]), open, high, low, close, ...known };
}
