import {
  type Column,
  exponentialAverage,
  simpleAverage,
  weightedAverage,
} from '@/shared-core/series/averages';
import type { IndicatorTemplate } from '../contract';
import { closesOf, columnOf, toRows } from './columns';
import { allPeriodsOf, line, lineForEachPeriod, parametersOf, periodsOf } from './parameters';

/** Drawn over the candles, with the decimals of the price. */
const OVER_CANDLES = { series: 'price', precision: 2, shouldOhlc: true } as const;

function averageOfEachPeriod(
  name: string,
  calcParams: number[],
  average: (closes: Column, period: number) => Column,
): IndicatorTemplate {
  const regenerateFigures = lineForEachPeriod(name);
  return {
    ...OVER_CANDLES,
    name,
    calcParams,
    regenerateFigures,
    calc: (bars, indicator) => {
      const closes = closesOf(bars);
      const columns = allPeriodsOf(indicator.calcParams).map((period, i) => [
        `${name.toLowerCase()}${i + 1}`,
        average(closes, period),
      ]);
      return toRows(indicator, bars.length, Object.fromEntries(columns));
    },
  };
}

export const movingAverage = averageOfEachPeriod('MA', [5, 10, 30, 60], simpleAverage);

export const exponentialMovingAverage = averageOfEachPeriod('EMA', [6, 12, 20], exponentialAverage);

/** Period, and the weight of the newest close. */
export const simpleMovingAverage: IndicatorTemplate = {
  ...OVER_CANDLES,
  name: 'SMA',
  calcParams: [12, 2],
  figures: [line('sma')],
  calc: (bars, indicator) => {
    const [period, weight] = periodsOf(indicator.calcParams, [12, 2]) as [number, number];
    return toRows(indicator, bars.length, {
      sma: weightedAverage(closesOf(bars), Math.min(1, weight / period)),
    });
  },
};

/** What was paid on average since the first bar. */
export const averagePrice: IndicatorTemplate = {
  ...OVER_CANDLES,
  name: 'AVP',
  figures: [line('avp')],
  calc: (bars, indicator) => {
    let volume = 0;
    let value = 0;
    const avp = columnOf(bars, (bar) => {
      const traded = bar.volume ?? 0;
      volume += traded;
      value += (traded * (bar.high + bar.low + bar.close)) / 3;
      return value / volume;
    });
    return toRows(indicator, bars.length, { avp });
  },
};

export const bullAndBearIndex: IndicatorTemplate = {
  ...OVER_CANDLES,
  name: 'BBI',
  calcParams: [3, 6, 12, 24],
  figures: [line('bbi')],
  calc: (bars, indicator) => {
    const closes = closesOf(bars);
    const averages = allPeriodsOf(indicator.calcParams).map((period) => simpleAverage(closes, period));
    const bbi = closes.map(
      (_, i) => averages.reduce((sum, average) => sum + average[i]!, 0) / (averages.length || 1),
    );
    return toRows(indicator, bars.length, { bbi });
  },
};

/** Root of the mean square distance of each window's values from their mean. */
function deviations(values: Column, means: Column, period: number): Column {
  return means.map((mean, i) => {
    let squares = 0;
    for (let at = i - period + 1; at <= i; at++) squares += (values[at]! - mean) ** 2;
    return Math.sqrt(squares / period);
  });
}

export const bollingerBands: IndicatorTemplate = {
  ...OVER_CANDLES,
  name: 'BOLL',
  calcParams: [20, 2],
  figures: [line('up'), line('mid'), line('dn')],
  calc: (bars, indicator) => {
    const [period] = periodsOf(indicator.calcParams, [20]) as [number];
    const [, factor] = parametersOf(indicator.calcParams, [20, 2]) as [number, number];
    const closes = closesOf(bars);
    const mid = simpleAverage(closes, period);
    const deviation = deviations(closes, mid, period);
    const band = (sign: number) => mid.map((mean, i) => mean + sign * factor * deviation[i]!);
    return toRows(indicator, bars.length, { up: band(1), mid, dn: band(-1) });
  },
};
