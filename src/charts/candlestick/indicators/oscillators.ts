import { macdColumns, relativeStrength, simpleAverage, weightedAverage } from '@/shared-core/series/averages';
import type { Bar } from '../bar';
import type { IndicatorTemplate } from '../contract';
import { closesOf, columnOf, extremeOver, shifted, sumOver, toRows } from './columns';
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
    const [fast, slow, signal] = periodsOf(indicator.calcParams, [12, 26, 9]) as [number, number, number];
    return toRows(indicator, bars.length, { ...macdColumns(closesOf(bars), fast, slow, signal) });
  },
};

/** Where a bar's close stands within the range of its window: 0 at the lowest low, 100 at the highest high. */
function placeInRange(bars: readonly Bar[], period: number) {
  const highest = extremeOver(
    columnOf(bars, (bar) => bar.high),
    period,
    1,
  );
  const lowest = extremeOver(
    columnOf(bars, (bar) => bar.low),
    period,
    -1,
  );
  return columnOf(bars, ({ close }, i) => {
    const range = highest[i]! - lowest[i]!;
    return range === 0 ? 50 : ((close - lowest[i]!) / range) * 100;
  });
}

/** Both lines start from the middle. */
export const stoch: IndicatorTemplate = {
  name: 'KDJ',
  calcParams: [9, 3, 3],
  figures: [line('k'), line('d'), line('j')],
  calc: (bars, indicator) => {
    const [period, kPeriod, dPeriod] = periodsOf(indicator.calcParams, [9, 3, 3]) as [number, number, number];
    const k = weightedAverage(placeInRange(bars, period), 1 / kPeriod, 50);
    const d = weightedAverage(k, 1 / dPeriod, 50);
    return toRows(indicator, bars.length, { k, d, j: k.map((value, i) => 3 * value - 2 * d[i]!) });
  },
};

export const relativeStrengthIndex: IndicatorTemplate = {
  name: 'RSI',
  calcParams: [6, 12, 24],
  regenerateFigures: lineForEachPeriod('RSI'),
  calc: (bars, indicator) => {
    const closes = closesOf(bars);
    const columns = allPeriodsOf(indicator.calcParams).map((period, i) => [
      `rsi${i + 1}`,
      relativeStrength(closes, period),
    ]);
    return toRows(indicator, bars.length, Object.fromEntries(columns));
  },
};

/** How far the close stands below the highest high, in percent of the range. */
export const williamsR: IndicatorTemplate = {
  name: 'WR',
  calcParams: [10, 6],
  regenerateFigures: lineForEachPeriod('WR'),
  calc: (bars, indicator) => {
    const columns = allPeriodsOf(indicator.calcParams).map((period, i) => [
      `wr${i + 1}`,
      placeInRange(bars, period).map((place) => 100 - place),
    ]);
    return toRows(indicator, bars.length, Object.fromEntries(columns));
  },
};

export const rateOfChange: IndicatorTemplate = {
  name: 'ROC',
  calcParams: [12, 6],
  figures: [line('roc'), line('maRoc', 'MAROC: ')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [12, 6]) as [number, number];
    const closes = closesOf(bars);
    const earlier = shifted(closes, period);
    const roc = closes.map((close, i) =>
      earlier[i] === 0 ? 0 : ((close - earlier[i]!) / earlier[i]!) * 100,
    );
    return toRows(indicator, bars.length, { roc, maRoc: simpleAverage(roc, smoothing) });
  },
};

export const momentum: IndicatorTemplate = {
  name: 'MTM',
  calcParams: [12, 6],
  figures: [line('mtm'), line('maMtm', 'MAMTM: ')],
  calc: (bars, indicator) => {
    const [period, smoothing] = periodsOf(indicator.calcParams, [12, 6]) as [number, number];
    const closes = closesOf(bars);
    const earlier = shifted(closes, period);
    const mtm = closes.map((close, i) => close - earlier[i]!);
    return toRows(indicator, bars.length, { mtm, maMtm: simpleAverage(mtm, smoothing) });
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
      return [`bias${i + 1}`, closes.map((close, at) => ((close - average[at]!) / average[at]!) * 100)];
    });
    return toRows(indicator, bars.length, Object.fromEntries(columns));
  },
};

export const differentOfMovingAverage: IndicatorTemplate = {
  name: 'DMA',
  calcParams: [10, 50, 10],
  figures: [line('dma'), line('ama')],
  calc: (bars, indicator) => {
    const [fast, slow, smoothing] = periodsOf(indicator.calcParams, [10, 50, 10]) as [number, number, number];
    const closes = closesOf(bars);
    const slowAverage = simpleAverage(closes, slow);
    const dma = simpleAverage(closes, fast).map((value, i) => value - slowAverage[i]!);
    return toRows(indicator, bars.length, { dma, ama: simpleAverage(dma, smoothing) });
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
    const [fast, slow] = periodsOf(indicator.calcParams, [5, 34]) as [number, number];
    const middles = columnOf(bars, (bar) => (bar.high + bar.low) / 2);
    const slowAverage = simpleAverage(middles, slow);
    return toRows(indicator, bars.length, {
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
    const [period] = periodsOf(indicator.calcParams, [14]) as [number];
    const typical = columnOf(bars, (bar) => (bar.high + bar.low + bar.close) / 3);
    const cci = sumOver(typical, period).map((sum, i) => {
      const mean = sum / period;
      let distance = 0;
      for (let at = i - period + 1; at <= i; at++) distance += Math.abs(typical[at]! - mean);
      return distance === 0 ? 0 : (typical[i]! - mean) / ((0.015 * distance) / period);
    });
    return toRows(indicator, bars.length, { cci });
  },
};
