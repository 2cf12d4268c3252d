import { type Column, simpleAverage } from '@/shared-core/series/averages';
import type { IndicatorTemplate } from '../contract';
import { closesOf, columnOf, previousClosesOf, shifted, sumOver, toRows } from './columns';
import { line, periodsOf } from './parameters';

/** In percent; 0 where there is nothing to divide by. */
function ratio(part: Column, whole: Column): Column {
  return part.map((value, i) => (whole[i] === 0 ? 0 : (value / whole[i]!) * 100));
}

export const brar: IndicatorTemplate = {
  name: 'BRAR',
  calcParams: [26],
  figures: [line('br'), line('ar')],
  calc: (bars, indicator) => {
    const [period] = periodsOf(indicator.calcParams, [26]);
    const before = previousClosesOf(bars);
    const sum = (read: Parameters<typeof columnOf>[1]) => sumOver(columnOf(bars, read), period);
    return toRows(bars.length, {
      br: ratio(
        sum((bar, i) => bar.high - before[i]!),
        sum((bar, i) => before[i]! - bar.low),
      ),
      ar: ratio(
        sum((bar) => bar.high - bar.open),
        sum((bar) => bar.open - bar.low),
      ),
    });
  },
};

/** How far prices left the middle of the bar before, up against down; the averages are drawn later than they end. */
export const currentRatio: IndicatorTemplate = {
  name: 'CR',
  calcParams: [26, 10, 20, 40, 60],
  figures: [line('cr'), line('ma1'), line('ma2'), line('ma3'), line('ma4')],
  calc: (bars, indicator) => {
    const [period, ...smoothing] = periodsOf(indicator.calcParams, [26, 10, 20, 40, 60]);
    const middle = (i: number) => {
      const bar = bars[i - 1] ?? bars[0]!;
      return (bar.high + bar.low) / 2;
    };
    const above = columnOf(bars, (bar, i) => Math.max(0, bar.high - middle(i)));
    const below = columnOf(bars, (bar, i) => Math.max(0, middle(i) - bar.low));
    const cr = ratio(sumOver(above, period), sumOver(below, period));
    const averages = smoothing.map((span, i) => [
      `ma${i + 1}`,
      shifted(simpleAverage(cr, span), Math.floor(span / 2.5 + 1)),
    ]);
    return toRows(bars.length, { cr, ...Object.fromEntries(averages) });
  },
};

/** The share of rising bars. */
export const psychologicalLine: IndicatorTemplate = {
  name: 'PSY',
  calcParams: [12, 6],
  figures: [line('psy'), line('maPsy', 'MAPSY: ')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [12, 6]);
    const before = previousClosesOf(bars);
    const rises = closesOf(bars).map((close, i) => (close > before[i]! ? 100 : 0));
    const psy = simpleAverage(rises, period);
    return toRows(bars.length, { psy, maPsy: simpleAverage(psy, smoothing) });
  },
};

/** Whether highs rise further than lows fall, and how strong the trend is. */
export const directionalMovementIndex: IndicatorTemplate = {
  name: 'DMI',
  calcParams: [14, 6],
  figures: [line('pdi'), line('mdi'), line('adx'), line('adxr')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [14, 6]);
    const before = previousClosesOf(bars);
    const rise = (i: number) => (i > 0 ? bars[i]!.high - bars[i - 1]!.high : 0);
    const fall = (i: number) => (i > 0 ? bars[i - 1]!.low - bars[i]!.low : 0);
    const range = columnOf(bars, (bar, i) => Math.max(bar.high, before[i]!) - Math.min(bar.low, before[i]!));
    const up = columnOf(bars, (_, i) => (rise(i) > Math.max(0, fall(i)) ? rise(i) : 0));
    const down = columnOf(bars, (_, i) => (fall(i) > Math.max(0, rise(i)) ? fall(i) : 0));
    const ranges = sumOver(range, period);
    const pdi = ratio(sumOver(up, period), ranges);
    const mdi = ratio(sumOver(down, period), ranges);
    const strength = ratio(
      pdi.map((value, i) => Math.abs(value - mdi[i]!)),
      pdi.map((value, i) => value + mdi[i]!),
    );
    const adx = simpleAverage(strength, smoothing);
    const earlier = shifted(adx, smoothing);
    return toRows(bars.length, {
      pdi,
      mdi,
      adx,
      adxr: adx.map((value, i) => (value + earlier[i]!) / 2),
    });
  },
};
