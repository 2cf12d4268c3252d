import { type Column, simpleAverage } from '@/shared-core/series/averages';
import type { IndicatorTemplate } from '../contract';
import { closesOf, toRows } from './columns';
import { line, periodsOf } from './parameters';

/** An exponential average that begins with the plain mean of its first full window. */
function seededAverage(values: Column, period: number): Column {
  const means = simpleAverage(values, period);
  let last = Number.NaN;
  return values.map((value, i) => {
    last = Number.isFinite(last) ? (2 * value + (period - 1) * last) / (period + 1) : means[i]!;
    return last;
  });
}

export const tripleExponentiallySmoothedAverage: IndicatorTemplate = {
  name: 'TRIX',
  calcParams: [12, 9],
  figures: [line('trix'), line('maTrix', 'MATRIX: ')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [12, 9]);
    let smooth: Column = closesOf(bars);
    for (let round = 0; round < 3; round++) smooth = seededAverage(smooth, period);
    const trix = smooth.map((value, i) => {
      const before = smooth[i - 1] ?? Number.NaN;
      const isFirst = Number.isFinite(value) && !Number.isFinite(before);
      return isFirst || before === 0 ? 0 : ((value - before) / before) * 100;
    });
    return toRows(bars.length, { trix, maTrix: simpleAverage(trix, smoothing) });
  },
};
