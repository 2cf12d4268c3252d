import { barsInSight } from '../bar';
import type { ChartStore, Indicator } from '../contract';
import { outermost, valuesOf } from '../indicators/columns';

type Bounds = { min: number; max: number; minValue: number; maxValue: number };

/** The lowest and highest value on screen; 0 to 10 when there is none. */
export function valueBounds(
  store: ChartStore,
  indicators: readonly Indicator[],
  { withCandles, isForPrices }: { withCandles: boolean; isForPrices: boolean },
): Bounds {
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  const take = (value: unknown) => {
    if (typeof value !== 'number' || !Number.isFinite(value)) return;
    if (value < min) min = value;
    if (value > max) max = value;
  };
  const { from, to } = barsInSight(store.getVisibleRange());
  const bars = store.getDataList();
  const { type, area } = store.getStyles().candle;
  if (withCandles && isForPrices && type === 'area') {
    for (let index = from; index < to; index++) take(bars[index]?.[area.value]);
  } else if (withCandles && to > from) {
    const [highest, lowest] = store.getVisibleRangeHighLowPrice();
    take(highest.price);
    take(lowest.price);
  }
  for (const { figures, result } of indicators) {
    for (const { key } of figures) {
      const [lowest, highest] = outermost(valuesOf(result, key, from, to));
      take(lowest);
      take(highest);
    }
  }
  const minValue = Math.min(...indicators.map((one) => one.minValue ?? Number.POSITIVE_INFINITY));
  const maxValue = Math.max(...indicators.map((one) => one.maxValue ?? Number.NEGATIVE_INFINITY));
  if (min > max) return { min: 0, max: 10, minValue, maxValue };
  return { min: Math.min(min, minValue), max: Math.max(max, maxValue), minValue, maxValue };
}
