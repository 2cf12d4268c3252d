import type { Column } from '@/shared-core/series/averages';
import type { Bar } from '../bar';
import type { IndicatorTemplate } from '../contract';
import { columnOf, toRows } from './columns';
import { changeColor } from './figure-colors';
import { parametersOf } from './parameters';

/** The stop follows the trend ever faster until a price touches it; then the trend has turned. */
function stops(bars: readonly Bar[], start: number, step: number, maximum: number): Column {
  let isRising = false;
  let acceleration = start;
  let extreme: number | null = null;
  let sar = 0;
  return columnOf(bars, (bar, i) => {
    const { high, low } = bar;
    const previous = bars[i - 1] ?? bar;
    const sign = isRising ? 1 : -1;
    const furthest = isRising ? high : low;
    if (extreme === null || (furthest - extreme) * sign > 0) {
      extreme = furthest;
      acceleration = Math.min(acceleration + step, maximum);
    }
    sar += acceleration * (extreme - sar);
    const touched = isRising ? low : high;
    const limit = isRising ? Math.min(previous.low, low) : Math.max(previous.high, high);
    if ((sar - touched) * sign > 0) {
      sar = extreme;
      acceleration = start;
      extreme = null;
      isRising = !isRising;
    } else if ((sar - limit) * sign > 0) {
      sar = limit;
    }
    return sar;
  });
}

/** Start, step and maximum of the acceleration, in hundredths. */
export const stopAndReverse: IndicatorTemplate = {
  name: 'SAR',
  series: 'price',
  precision: 2,
  shouldOhlc: true,
  calcParams: [2, 2, 20],
  figures: [
    {
      key: 'sar',
      title: 'SAR: ',
      type: 'circle',
      styles: (params) => {
        const { sar, high, low } = params.data.current ?? {};
        const isBelow = !(Number(sar) >= (Number(high) + Number(low)) / 2);
        return { color: changeColor('circles', isBelow ? 'upColor' : 'downColor', params) };
      },
    },
  ],
  calc: (bars, indicator) => {
    const [start, step, maximum] = parametersOf(indicator.calcParams, [2, 2, 20]).map((value) => value / 100);
    return toRows(indicator, bars.length, {
      high: columnOf(bars, (bar) => bar.high),
      low: columnOf(bars, (bar) => bar.low),
      sar: stops(bars, start!, step!, maximum!),
    });
  },
};
