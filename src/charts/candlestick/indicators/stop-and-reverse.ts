import type { Column } from '@/shared-core/series/averages';
import type { Bar } from '../bar';
import type { IndicatorTemplate } from '../contract';
import { Calculation } from './calculation';
import { changeColor } from './figure-colors';
import { parametersOf } from './parameters';

/** The stop follows the trend ever faster until a price touches it; then the trend has turned. */
function stops(
  work: Calculation,
  bars: readonly Bar[],
  start: number,
  step: number,
  maximum: number,
): Column {
  // What holds after each bar; the furthest price of a trend that has just begun is not known yet.
  const rising = work.column('rising');
  const accelerations = work.column('acceleration');
  const extremes = work.column('extreme');
  return work.fill('sar', ({ high, low }, i, sars) => {
    const previous = bars[i - 1] ?? bars[0]!;
    const isRising = i > 0 && rising[i - 1] === 1;
    const sign = isRising ? 1 : -1;
    let acceleration = i > 0 ? accelerations[i - 1]! : start;
    let extreme = i > 0 ? extremes[i - 1]! : Number.NaN;
    const furthest = isRising ? high : low;
    if (Number.isNaN(extreme) || (furthest - extreme) * sign > 0) {
      extreme = furthest;
      acceleration = Math.min(acceleration + step, maximum);
    }
    const last = i > 0 ? sars[i - 1]! : 0;
    const sar = last + acceleration * (extreme - last);
    const touched = isRising ? low : high;
    const limit = isRising ? Math.min(previous.low, low) : Math.max(previous.high, high);
    const hasTurned = (sar - touched) * sign > 0;
    rising[i] = isRising === hasTurned ? 0 : 1;
    accelerations[i] = hasTurned ? start : acceleration;
    extremes[i] = hasTurned ? Number.NaN : extreme;
    if (hasTurned) return extreme;
    return (sar - limit) * sign > 0 ? limit : sar;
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
    const work = new Calculation(indicator, bars);
    return work.rows({
      high: work.fill('high', (bar) => bar.high),
      low: work.fill('low', (bar) => bar.low),
      sar: stops(work, bars, start!, step!, maximum!),
    });
  },
};
