import { formatTime, TIME_FORMATS } from '@/shared-core/clock';
import { calculateChangePercentage } from '@/shared-core/format/numbers';
import type { ChartBar } from '../../../shared/candles/loader/bars-feed';
import type { CrosshairData } from '../../../shared/market-parts/chart-controls/ChartCrosshairReadout';
import type { Timeframe } from './timeframes';

function barLabel(time: number, { window, freq }: Timeframe): string {
  if (freq === '1D') return formatTime(time, TIME_FORMATS.DAY);
  return formatTime(time, window === '1D' ? 'HH:mm' : 'MM-DD HH:mm');
}

/** The bar of a time, or the last one; none where there is no bar of that time. */
export function buildOhlcData(
  bars: readonly ChartBar[],
  hoverTime: number | undefined,
  timeframe: Timeframe,
): CrosshairData | null {
  const index =
    hoverTime === undefined ? bars.length - 1 : bars.findLastIndex(({ time }) => time === hoverTime);
  const bar = bars[index];
  if (!bar) return null;
  const { time, open, high, low, close, volume, iv, openInterest } = bar;
  const before = bars[index - 1]?.close ?? 0;
  return {
    time: barLabel(time, timeframe),
    open,
    high,
    low,
    close,
    changeLabel: before > 0 ? '较前一根' : '较开盘',
    priceChangePercent: calculateChangePercentage(before > 0 ? before : open, close),
    ...(volume && { volume }),
    ...(iv !== undefined && { volatility: iv }),
    ...(openInterest && { openInterest }),
  };
}
