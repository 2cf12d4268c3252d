/*
 * Checks the series chart from raw rows to its output: the filling of volatility gaps, the bands
 * of the axes, the option object, the tip and the formats. The expected numbers pin down ratios
 * and column orders set in other modules, so a change to those shows up here.
 */
import { describe, expect, it } from 'vitest';
import type { PricePoint, VolatilityPoint } from '@/shared-core/series/series-points';
import { resolveLowerBandDomain, resolveUpperBandDomain } from './bands';
import { formatOptionTimeSeriesData, formatUnderlyingTimeSeriesData } from './chart-points';
import { describeSeriesChart, type SeriesView } from './series-description';
import {
  formatChangeValue,
  formatTimeSeriesVolatility,
  formatTimeSeriesXAxisLabel,
  formatTradeBreakdownValue,
} from './series-formats';
import { OPTION_SERIES, UNDERLYING_SERIES } from './series-kinds';
import { describeSeriesTip } from './series-tip';

/**
 * Four times five minutes apart; the volatilities are matched to the rows by exactly these
 * strings.
 */
const TIMES = ['09:05', '09:10', '09:15', '09:20'].map((clock) => `2026-03-18 ${clock}:00`);

describe('volatilities of an intraday chart', () => {
  const volatilities = (...values: (number | null)[]): VolatilityPoint[] =>
    values.map((value, index) => [TIMES[index] as string, value]);
  const rows = TIMES.map((time): PricePoint => [time, 10, '0%', 1]);

  it('are straight between known ones, and end with the last', () => {
    // The null before the first known value stays null, as there is nothing to start a line from;
    // the one between 20 and 22 lies halfway, at 21.
    const points = formatUnderlyingTimeSeriesData(rows, volatilities(null, 20, null, 22));
    expect(points.map(({ iv }) => iv)).toEqual([null, 20, 21, 22]);
  });

  it('of exactly 100 mean none, but end a gap', () => {
    // The gap is filled towards 100 before 100 itself is dropped: a third of the way from 20 is
    // 46.7, two thirds is 73.3.
    const points = formatOptionTimeSeriesData(rows, volatilities(20, null, null, 100));
    expect(points.map(({ iv }) => iv && Math.round(iv))).toEqual([20, 47, 73, null]);
  });
});

// Heights are fractions of the axis, from 0 at the bottom to 1 at the top, rounded to three places
// to keep floating point noise out.
describe('the bands of a chart', () => {
  /** Which part of the height a value lies at. */
  const heightOf = (value: number, [min, max]: readonly [number, number]) =>
    Number(((value - min) / (max - min)).toFixed(3));

  it.each([
    ['a range above', resolveUpperBandDomain([100, 200]), [100, 0.2], [200, 0.9]],
    ['a flat line above', resolveUpperBandDomain([18, 18]), [18, 0.55], [18, 0.55]],
    ['a range below', resolveLowerBandDomain([100, 200]), [100, 0], [200, 0.3]],
    ['a flat line below', resolveLowerBandDomain([0, 0]), [0, 0.3], [0, 0.3]],
  ] as const)('%s', (_name, domain, low, high) => {
    expect([heightOf(low[0], domain), heightOf(high[0], domain)]).toEqual([low[1], high[1]]);
  });
});

describe('the chart of an option', () => {
  // The figures after the open interest follow the option columns: lots at the bid, at the ask and
  // between, then open, high and low.
  const point = (time: string, price: number, ...more: (number | string)[]): PricePoint =>
    [...[time, price, '1.50%', 900], ...more] as PricePoint;
  // Nobody traded in the second interval.
  const rows = [point(TIMES[0]!, 229, 2, 3, 0, 228, 230, 227), point(TIMES[1]!, 229, 0, 0, 0, 0, 0, 0)];
  // No volatilities are passed, yet the option chart still has its volatility series, as its kind
  // always shows one.
  const points = formatOptionTimeSeriesData(rows, []);
  const view: SeriesView = {
    hidden: new Set<string>(),
    hideOpenInterest: false,
    priceShape: 'kline',
    priceDecimals: 1,
    timeRange: '1D',
  };
  const describeView = (more: Partial<SeriesView> = {}) =>
    describeSeriesChart(points, OPTION_SERIES, { ...view, ...more }) as {
      series: { name: string; type: string }[];
      yAxis: { min: number }[];
    };

  it('keeps its height when nobody trades, and hides what is switched off', () => {
    // The low of 227 and the high of 230 put the lower end near 226.1. Were the zeros of the
    // second interval counted, it would fall below 0.
    expect(describeView().yAxis[0]!.min).toBeGreaterThan(220);
    const { series } = describeView({ hidden: new Set(['price', 'numTradesAtBid']), hideOpenInterest: true });
    expect(series.map(({ name }) => name)).toEqual(['numTradesAtMid', 'numTradesAtAsk', 'iv']);
  });

  it('tells prices with the decimals of their step, and who traded', () => {
    // Tags become single spaces, so the test depends on the words and their order, not on the
    // markup.
    const tip = describeSeriesTip(points[0], OPTION_SERIES, view)
      .replace(/<[^>]+>/g, ' ')
      .replace(/ +/g, ' ');
    // Of 5 lots, 3 were at the ask and 2 at the bid, hence 60% and 40%.
    expect(tip).toContain('价格 229.0 涨幅 1.5% 持仓量 900 主动买 3 (60%) 中间价成交 0 (0%) 主动卖 2 (40%)');
    // A row with a change but no price, interest, lots or volatility says nothing, so the tip is
    // empty.
    const filler = formatUnderlyingTimeSeriesData([[TIMES[3]!, null, '0%', null]], []);
    expect(describeSeriesTip(filler[0], UNDERLYING_SERIES, view)).toBe('');
  });
});

it.each([
  [formatChangeValue('+2%'), '2%'],
  [formatChangeValue(''), '0%'],
  [formatTimeSeriesVolatility(23.456), '23.46%'],
  [formatTimeSeriesVolatility(23), '23%'],
  [formatTradeBreakdownValue(3, 8), '3 (38%)'],
  [formatTradeBreakdownValue(0, 0), '0'],
  [formatTimeSeriesXAxisLabel(TIMES[0]!, '1D'), '09:05'],
  [formatTimeSeriesXAxisLabel(TIMES[0]!, '7D'), '03-18'],
  [formatTimeSeriesXAxisLabel('2026-03-18', '1D'), '03-18'],
])('writes %s', (text, expected) => expect(text).toBe(expected));
