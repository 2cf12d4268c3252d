/*
 * Defines indicator templates that measure how prices move or where they stand in their recent
 * range. Each `calc` reads its periods from the indicator's parameters, with defaults to fall back
 * on, works out one column per key and turns the columns into rows. MACD, KDJ and RSI do so
 * through a `Calculation`, which keeps their columns between runs and starts at the first bar that
 * may have changed. The others work through the whole list each time. NaN marks bars without
 * enough history, and such values are left out of the rows.
 */
import { macdColumns, relativeStrength, simpleAverage, weightedAverage } from '@/shared-core/series/averages';
import type { Bar } from '../bar';
import type { IndicatorTemplate } from '../contract';
import { Calculation } from './calculation';
import { closesOf, columnOf, shifted, sumOver, toRows } from './columns';
import { barColorBySign } from './figure-colors';
import { allPeriodsOf, line, lineForEachPeriod, periodsOf } from './parameters';

export const movingAverageConvergenceDivergence: IndicatorTemplate = {
  name: 'MACD',
  calcParams: [12, 26, 9],
  figures: [
    line('dif'),
    line('dea'),
    {
      key: 'macd',
      title: 'MACD: ',
      type: 'bar',
      baseValue: 0,
      styles: barColorBySign(({ current }) => current?.macd ?? 0),
    },
  ],
  calc: (bars, indicator) => {
    const [fast, slow, signal] = periodsOf(indicator.calcParams, [12, 26, 9]);
    const work = new Calculation(indicator, bars);
    // These columns still hold the last run's numbers. They are handed over together with
    // `work.from`, because a smoothed value builds on the one before it.
    const last = {
      fast: work.column('fast'),
      slow: work.column('slow'),
      dif: work.column('dif'),
      dea: work.column('dea'),
      macd: work.column('macd'),
    };
    const { dif, dea, macd } = macdColumns(work.closes(), fast, slow, signal, last, work.from);
    // `fast` and `slow` are kept for the next run only; they are not named here and so never reach
    // the rows.
    return work.rows({ dif, dea, macd });
  },
};

/** Where a close stands within the range of its window: 0 at the lowest low, 100 at the highest high. */
function placeInRange(bars: readonly Bar[], end: number, period: number): number {
  // The window would begin before the first bar.
  if (end < period - 1) return Number.NaN;
  let highest = Number.NEGATIVE_INFINITY;
  let lowest = Number.POSITIVE_INFINITY;
  for (let i = end - period + 1; i <= end; i++) {
    highest = Math.max(highest, bars[i]!.high);
    lowest = Math.min(lowest, bars[i]!.low);
  }
  // In a window without any range the division would be 0 / 0, so the middle is taken. Otherwise,
  // with a range of 4 to 8 and a close of 7, the place is 3 / 4 * 100 = 75.
  return highest === lowest ? 50 : ((bars[end]!.close - lowest) / (highest - lowest)) * 100;
}

/** Both lines start from the middle. */
export const stoch: IndicatorTemplate = {
  name: 'KDJ',
  calcParams: [9, 3, 3],
  figures: [line('k'), line('d'), line('j')],
  calc: (bars, indicator) => {
    const [period, kPeriod, dPeriod] = periodsOf(indicator.calcParams, [9, 3, 3]);
    const work = new Calculation(indicator, bars);
    const place = work.fill('place', (_, i) => placeInRange(bars, i, period));
    // A `kPeriod` of 3 gives each new place a weight of a third: from 50, a place of 100 moves k
    // to 66.67.
    const k = weightedAverage(place, 1 / kPeriod, 50, work.column('k'), work.from);
    // d smooths k, so k has to be finished first.
    const d = weightedAverage(k, 1 / dPeriod, 50, work.column('d'), work.from);
    // j can leave the range of 0 to 100: k = 80 and d = 60 give 240 - 120 = 120.
    return work.rows({ k, d, j: work.fill('j', (_, i) => 3 * k[i]! - 2 * d[i]!) });
  },
};

export const relativeStrengthIndex: IndicatorTemplate = {
  name: 'RSI',
  calcParams: [6, 12, 24],
  regenerateFigures: lineForEachPeriod('RSI'),
  calc: (bars, indicator) => {
    const work = new Calculation(indicator, bars);
    const closes = work.closes();
    const columns = allPeriodsOf(indicator.calcParams).map((period, i) => {
      // The number keeps the periods apart: the first uses `gain1`, `loss1` and `rsi1`, the second
      // `gain2` and so on. Without it they would overwrite each other's columns.
      const column = (name: string) => work.column(`${name}${i + 1}`);
      const last = { gain: column('gain'), loss: column('loss'), strength: column('rsi') };
      return [`rsi${i + 1}`, relativeStrength(closes, period, last, work.from).strength];
    });
    return work.rows(Object.fromEntries(columns));
  },
};

/** How far the close stands below the highest high, in percent of the range. */
export const williamsR: IndicatorTemplate = {
  name: 'WR',
  calcParams: [10, 6],
  regenerateFigures: lineForEachPeriod('WR'),
  calc: (bars, indicator) => {
    // A close at the highest high gives 0, one at the lowest low 100, and a window without range
    // 50. NaN stays NaN, so short windows still have no value.
    const columns = allPeriodsOf(indicator.calcParams).map((period, i) => [
      `wr${i + 1}`,
      columnOf(bars, (_, at) => 100 - placeInRange(bars, at, period)),
    ]);
    return toRows(bars.length, Object.fromEntries(columns));
  },
};

export const rateOfChange: IndicatorTemplate = {
  name: 'ROC',
  calcParams: [12, 6],
  figures: [line('roc'), line('maRoc', 'MAROC: ')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [12, 6]);
    const closes = closesOf(bars);
    const earlier = shifted(closes, period);
    // An earlier close of 0 allows no percentage, and 0 is given instead. From 100 to 110 the
    // result is 10. For the first `period` bars `earlier` is NaN, and so is the result.
    const roc = closes.map((close, i) =>
      earlier[i] === 0 ? 0 : ((close - earlier[i]!) / earlier[i]!) * 100,
    );
    return toRows(bars.length, { roc, maRoc: simpleAverage(roc, smoothing) });
  },
};

export const momentum: IndicatorTemplate = {
  name: 'MTM',
  calcParams: [12, 6],
  figures: [line('mtm'), line('maMtm', 'MAMTM: ')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [12, 6]);
    const closes = closesOf(bars);
    const earlier = shifted(closes, period);
    // A difference in price, not in percent: from 50 to 55 this is 5, where ROC gives 10.
    const mtm = closes.map((close, i) => close - earlier[i]!);
    return toRows(bars.length, { mtm, maMtm: simpleAverage(mtm, smoothing) });
  },
};

export const bias: IndicatorTemplate = {
  name: 'BIAS',
  calcParams: [6, 12, 24],
  regenerateFigures: lineForEachPeriod('BIAS'),
  calc: (bars, indicator) => {
    const closes = closesOf(bars);
    const columns = allPeriodsOf(indicator.calcParams).map((period, i) => {
      const average = simpleAverage(closes, period);
      // A close of 103 over an average of 100 gives 3. Until the window is full the average is NaN
      // and the key stays out of the row.
      return [`bias${i + 1}`, closes.map((close, at) => ((close - average[at]!) / average[at]!) * 100)];
    });
    return toRows(bars.length, Object.fromEntries(columns));
  },
};

export const differentOfMovingAverage: IndicatorTemplate = {
  name: 'DMA',
  calcParams: [10, 50, 10],
  figures: [line('dma'), line('ama')],
  calc: (bars, indicator) => {
    const [fast, slow, smoothing] = periodsOf(indicator.calcParams, [10, 50, 10]);
    const closes = closesOf(bars);
    const slowAverage = simpleAverage(closes, slow);
    // A distance exists only where both averages do, so the longer period decides where `dma`
    // begins; `ama` needs a further `smoothing` - 1 bars.
    const dma = simpleAverage(closes, fast).map((value, i) => value - slowAverage[i]!);
    return toRows(bars.length, { dma, ama: simpleAverage(dma, smoothing) });
  },
};

/** The distance of two averages of the bars' middles. */
export const awesomeOscillator: IndicatorTemplate = {
  name: 'AO',
  calcParams: [5, 34],
  figures: [
    {
      key: 'ao',
      title: 'AO: ',
      type: 'bar',
      baseValue: 0,
      styles: barColorBySign(({ prev, current }) => (current?.ao ?? 0) - (prev?.ao ?? 0)),
    },
  ],
  calc: (bars, indicator) => {
    const [fast, slow] = periodsOf(indicator.calcParams, [5, 34]);
    const middles = columnOf(bars, (bar) => (bar.high + bar.low) / 2);
    // With the default periods this average, and with it `ao`, begins at bar 33.
    const slowAverage = simpleAverage(middles, slow);
    return toRows(bars.length, {
      ao: simpleAverage(middles, fast).map((value, i) => value - slowAverage[i]!),
    });
  },
};

/** The distance of the typical price from its average, measured in mean distances. */
export const commodityChannelIndex: IndicatorTemplate = {
  name: 'CCI',
  calcParams: [14],
  figures: [line('cci')],
  calc: (bars, indicator) => {
    const [period] = periodsOf(indicator.calcParams, [14]);
    const typical = columnOf(bars, (bar) => (bar.high + bar.low + bar.close) / 3);
    const cci = sumOver(typical, period).map((sum, i) => {
      const mean = sum / period;
      let distance = 0;
      // The mean differs from bar to bar, so the distances cannot be carried over from the window
      // before and are added up anew.
      for (let at = i - period + 1; at <= i; at++) distance += Math.abs(typical[at]! - mean);
      // Equal prices leave no distance to divide by, hence the 0. With a period of 3 and typical
      // prices of 10, 12 and 14, the mean is 12 and the distances add up to 4, so the result is 2
      // / (0.015 * 4 / 3) = 100.
      return distance === 0 ? 0 : (typical[i]! - mean) / ((0.015 * distance) / period);
    });
    return toRows(bars.length, { cci });
  },
};
