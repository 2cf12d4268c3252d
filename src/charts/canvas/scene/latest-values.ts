import type { ChartTheme } from '../contract';
import type { ChartLook } from '../look';
import type { LegendItem, SeriesType } from '../options';
import { resolveSeriesColor } from '../paint/colors';
import type { CrosshairValue, LastValueMarker } from '../paint/paint-frame';
import type { CandlestickStore } from '../store/candlestick-store';
import type { ManagedSeries } from './managed-series';

const SERIES_TYPE_LABELS: Record<SeriesType, string> = {
  line: '折线',
  area: '面积图',
  baseline: '基准线',
  bar: 'OHLC 柱',
  'hollow-candlestick': '空心 K 线',
  histogram: '直方图',
  columns: '柱状图',
  candlestick: 'K 线',
};
export const seriesTypeLabel = (type: SeriesType): string =>
  SERIES_TYPE_LABELS[type] ?? SERIES_TYPE_LABELS.candlestick;

const latestValueOf = ({ store, valueSource }: ManagedSeries): number =>
  valueSource === 'volume' ? (store.volumeAt(store.liveIndex) ?? 0) : store.closeAt(store.liveIndex);

/** The primary series, then the others that have data. */
export function listLegendItems(
  store: CandlestickStore,
  { title, seriesType }: ChartLook,
  { series }: ChartTheme,
  managed: Iterable<ManagedSeries>,
): LegendItem[] {
  if (store.liveIndex < 0) return [];
  const isLine = seriesType === 'line' || seriesType === 'area';
  const main = {
    id: 'main',
    name: title || seriesTypeLabel(seriesType),
    color: isLine ? series.line : series.up.body,
    close: store.closeAt(store.liveIndex),
  };
  const others = [...managed]
    .filter((one) => one.store.liveIndex >= 0)
    .map((one) => ({
      id: one.id,
      name: one.options.name ?? one.id,
      color: resolveSeriesColor(one.options.color),
      close: latestValueOf(one),
      priceScaleId: one.scaleId,
    }));
  return [main, ...others];
}

/** The last value that each series has; a time without one after it doesn't count. */
export function listLastValues(managed: Iterable<ManagedSeries>): LastValueMarker[] {
  return [...managed].flatMap((one) => {
    const { lastValue, store, paneId, scaleId, options, animation } = one;
    const index = store.liveIndex;
    if (!lastValue?.visible || index < 0) return [];
    const { lineVisible, labelVisible, markerVisible, labelAxis, color = options.color } = lastValue;
    return {
      paneId,
      priceScaleId: scaleId,
      value: latestValueOf(one),
      color: resolveSeriesColor(color),
      lineVisible,
      labelVisible,
      markerVisible,
      labelAxis,
      time: store.timeAt(index),
      animation,
    };
  });
}

/** At a time of the axis, of the series that mark their value there and have one. */
export const listValuesAt = (managed: Iterable<ManagedSeries>, time: number): CrosshairValue[] =>
  [...managed].flatMap(({ options, store, paneId, scaleId: priceScaleId }) => {
    const index = options.crosshairMarkerVisible ? store.findIndexAtOrAfter(time) : store.length;
    if (index >= store.length || store.timeAt(index) !== time) return [];
    return { paneId, priceScaleId, value: store.closeAt(index), color: resolveSeriesColor(options.color) };
  });
