import type { PaintFrame } from './paint-frame';

type PricedFrame = Pick<PaintFrame, 'store' | 'look' | 'theme'>;

/** The last bar that has a price. */
export function readLatestPrice({
  store,
}: Pick<PaintFrame, 'store'>): { close: number; time: number } | undefined {
  const index = store.liveIndex;
  return index < 0 ? undefined : { close: store.closeAt(index), time: store.timeAt(index) };
}

/** Against the reference; without one, against the bar's own open. */
export function latestPriceColor({ store, look, theme }: PricedFrame): string {
  const { latestPriceUp, latestPriceDown, latestPriceNeutral } = theme.marker;
  const index = store.liveIndex;
  if (index < 0) return latestPriceNeutral;
  const close = store.closeAt(index);
  const reference = look.lastPrice.referencePrice ?? store.openAt(index);
  if (close === reference) return latestPriceNeutral;
  return close > reference ? latestPriceUp : latestPriceDown;
}

/** The dot on the series has the series' colour, where it has one. */
export function primaryMarkerColor({ store, look, theme }: PricedFrame): string {
  const { seriesType, baselinePrice } = look;
  if (seriesType === 'line' || seriesType === 'area') return theme.series.line;
  if (seriesType !== 'baseline') return latestPriceColor({ store, look, theme });
  const anchor = baselinePrice ?? store.closeAt(0);
  return store.closeAt(store.liveIndex) >= anchor ? theme.series.up.body : theme.series.down.body;
}
