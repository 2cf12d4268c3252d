import {
  type Column,
  exponentialAverage,
  simpleAverage,
  weightedAverage,
} from '@/shared-core/series/averages';
import type { IndicatorTemplate } from '../contract';
import { Calculation } from './calculation';
import { columnOf, toRows } from './columns';
import { allPeriodsOf, line, lineForEachPeriod, parametersOf, periodsOf } from './parameters';

/** Drawn over the candles, with the decimals of the price. */
const OVER_CANDLES = { series: 'price', precision: 2, shouldOhlc: true } as const;

function averageOfEachPeriod(
  name: string,
  calcParams: number[],
  average: (closes: Column, period: number, averages: Column, from: number) => Column,
): IndicatorTemplate {
  const regenerateFigures = lineForEachPeriod(name);
  return {
    ...OVER_CANDLES,
    name,
    calcParams,
    regenerateFigures,
    calc: (bars, indicator) => {
      const work = new Calculation(indicator, bars);
      const closes = work.closes();
      const columns = allPeriodsOf(indicator.calcParams).map((period, i) => {
        const key = `${name.toLowerCase()}${i + 1}`;
        return [key, average(closes, period, work.column(key), work.from)];
      });
      return work.rows(Object.fromEntries(columns));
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
    const [period, weight] = periodsOf(indicator.calcParams, [12, 2]);
    const work = new Calculation(indicator, bars);
    const share = Math.min(1, weight / period);
    return work.rows({
      sma: weightedAverage(work.closes(), share, Number.NaN, work.column('sma'), work.from),
    });
  },
};

/** What was paid on average since the first bar. */
export const averagePrice: IndicatorTemplate = {
  ...OVER_CANDLES,
  name: 'AVP',
  figures: [line('avp')],
  calc: (bars) => {
    let volume = 0;
    let value = 0;
    const avp = columnOf(bars, (bar) => {
      const traded = bar.volume ?? 0;
      volume += traded;
      value += (traded * (bar.high + bar.low + bar.close)) / 3;
      return value / volume;
    });
    return toRows(bars.length, { avp });
  },
};

export const bullAndBearIndex: IndicatorTemplate = {
  ...OVER_CANDLES,
  name: 'BBI',
  calcParams: [3, 6, 12, 24],
  // Of no periods it is 0, and the prices would make room for that.
  regenerateFigures: (calcParams) => (allPeriodsOf(calcParams).length > 0 ? [line('bbi')] : []),
  calc: (bars, indicator) => {
    const work = new Calculation(indicator, bars);
    const closes = work.closes();
    const averages = allPeriodsOf(indicator.calcParams).map((period, i) =>
      simpleAverage(closes, period, work.column(`average${i}`), work.from),
    );
    const bbi = work.fill(
      'bbi',
      (_, i) => averages.reduce((sum, average) => sum + average[i]!, 0) / (averages.length || 1),
    );
    return work.rows({ bbi });
  },
};

/** Root of the mean square distance of a window's values from their mean. */
function deviation(values: Column, end: number, period: number, mean: number): number {
  let squares = 0;
  for (let i = Math.max(0, end - period + 1); i <= end; i++) squares += (values[i]! - mean) ** 2;
  return Math.sqrt(squares / period);
}

export const bollingerBands: IndicatorTemplate = {
  ...OVER_CANDLES,
  name: 'BOLL',
  calcParams: [20, 2],
  figures: [line('up'), line('mid'), line('dn')],
  calc: (bars, indicator) => {
    const [period] = periodsOf(indicator.calcParams, [20]);
    const [, factor] = parametersOf(indicator.calcParams, [20, 2]);
    const work = new Calculation(indicator, bars);
    const closes = work.closes();
    const mid = simpleAverage(closes, period, work.column('mid'), work.from);
    const reach = work.fill('reach', (_, i) => factor * deviation(closes, i, period, mid[i]!));
    return work.rows({
      up: work.fill('up', (_, i) => mid[i]! + reach[i]!),
      mid,
      dn: work.fill('dn', (_, i) => mid[i]! - reach[i]!),
    });
  },
};
