import type { Crosshair } from '@/charts/candlestick/bar';
import type { ChartImp } from '@/charts/candlestick/chart';
import { PaneIdConstants } from '@/charts/candlestick/constants';
import { formatKlineValue } from '@/charts/candlestick/format-kline-value';
import { clamp } from '@/shared-core/format/numbers';
import { type DailyBar, formatDate } from './daily-bars';

interface LegendItem {
  label: string;
  value: string;
  className?: string;
}

/** Prices have the decimals of their tick, where it is known. */
export function getLegendItems(bar: DailyBar | null, priceDecimals?: number): LegendItem[] {
  const price = (value: number | undefined) => formatKlineValue(value, priceDecimals);
  return [
    { label: '时间', value: formatDate(bar?.timestamp) },
    { label: '开盘', value: price(bar?.open) },
    { label: '最高', value: price(bar?.high) },
    { label: '最低', value: price(bar?.low) },
    { label: '收盘', value: price(bar?.close) },
    { label: '成交量', value: formatKlineValue(bar?.volume, 0), className: 'text-zent-green' },
    { label: '平值隐波', value: formatKlineValue(bar?.atmv, 2), className: 'text-(--series-volatility)' },
  ];
}

/** The bar that the crosshair stands on. */
export function getLegendDataFromCrosshair(
  chart: Pick<ChartImp, 'convertFromPixel'>,
  { kLineData, dataIndex, x, paneId = PaneIdConstants.CANDLE }: Crosshair,
  bars: readonly DailyBar[],
): DailyBar | null {
  if (kLineData) return kLineData;
  const index =
    dataIndex ?? (x === undefined ? undefined : chart.convertFromPixel({ x }, { paneId }).dataIndex);
  return index === undefined ? null : (bars[clamp(Math.round(index), 0, bars.length - 1)] ?? null);
}
