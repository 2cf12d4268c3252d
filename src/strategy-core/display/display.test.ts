/*
 * Checks the display helpers against exact texts and numbers, from single figures up to whole
 * strategies. The strategies come from catalog templates, built on a context from the test market.
 * The clock is frozen before each test and thawed after it, because date texts drop the year when
 * it equals the clock's, so the expected strings hold on one date only.
 */
import { DateTime } from 'luxon';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { Expiration } from '../calendar/expiration';
import { StrategyDefinition as Kind } from '../definitions/catalog';
import { OutputType } from '../strategy/output-type';
import { createContext, freezeClock, JUNE } from '../test-market';
import {
  formatLongDate,
  formatMagnitude,
  formatOrdinalDay,
  formatPercentValue,
  hexToRgbText,
} from './formatters';
import { StrategyChartLines } from './strategy-chart-lines';
import { StrategyInstructions } from './strategy-instructions';
import { getMetricDisplay, getStrategyMetrics } from './strategy-metrics';
import { formatStrategyDisplayName, resolveExpirationLabel } from './strategy-names';
import { StrategyValueFormat } from './strategy-value-format';

/**
 * Set again by each beforeEach; afterEach must call it so that the frozen clock does not outlive
 * its test.
 */
let thaw: () => void;
beforeEach(() => {
  thaw = freezeClock();
});
afterEach(() => thaw());

/**
 * The template is asserted to exist, so a definition without one fails here with a TypeError.
 */
const create = (definition: Kind) => definition.template!.create(JUNE.symbol, createContext());

it('formats small texts', () => {
  // 2.04 rounds to 2.0 and so loses its decimal, while 12.34 is past the threshold of 10. The
  // arrow keeps map's index out of the "plus" parameter.
  expect([5.24, 2.04, 12.34, Number.NaN].map((value) => formatPercentValue(value))).toEqual([
    '5.2%',
    '2%',
    '12%',
    '—',
  ]);
  expect(formatPercentValue(2, true)).toBe('+2%');
  expect([250, 25, 2.5, 0.25, 0.05].map(formatMagnitude)).toEqual(['250', '25.0', '2.50', '0.250', '0.0500']);
  // 11 and 113 take "th" although they end in 1 and 3.
  expect([1, 11, 22, 113].map(formatOrdinalDay)).toEqual(['1st', '11th', '22nd', '113th']);
  expect(hexToRgbText('#ff8000')).toBe('rgb(255, 128, 0)');
  expect(hexToRgbText('#ff8000', 0.5)).toBe('rgba(255, 128, 0, 0.5)');
  expect(formatLongDate(DateTime.local(2025, 6, 23), true)).toBe('Mon Jun 23rd');
  expect(formatLongDate(DateTime.local(2024, 6, 20, 9, 30), false, true)).toBe(
    'Thursday June 20th 2024 9:30am',
  );
  // 2.9 is the first value shown in whole days, hence 3d; 400 / 365 gives 1.1y.
  expect([0, 0.5, 1.5, 2.9, 400].map(StrategyValueFormat.dte)).toEqual(['', '12h', '1.5d', '3d', '1.1y']);
});

it('names expirations', () => {
  const [june, next] = [Expiration.of('250620'), Expiration.of('270620')];
  expect(StrategyValueFormat.expiration(next, true)).toBe("Jun 20th '27");
  // The repeated June date counts once, and the later date given first still ends up last.
  expect(StrategyValueFormat.expirations([next, june, june])).toBe("Jun 20 - Jun 20 '27");
  expect(StrategyValueFormat.expirations([])).toBeUndefined();
  // The listed month yields its expiry date, 20240626 cut to six digits; without a list the given
  // digits are used.
  expect(resolveExpirationLabel('202406', [{ exp: '202406', expDate: '2024-06-26' }])).toBe('240626');
  expect([
    resolveExpirationLabel('2406'),
    resolveExpirationLabel('20240626'),
    resolveExpirationLabel(''),
  ]).toEqual(['2406', '240626', '']);
});

it('names strategies', () => {
  expect(formatStrategyDisplayName('沪铜', ['240626', '240626'], '看涨牛市价差', [75000, 76000])).toBe(
    '沪铜:240626 看涨牛市价差 75000/76000',
  );
  expect(formatStrategyDisplayName('', [], '看涨牛市价差')).toBe('看涨牛市价差');
  expect(StrategyValueFormat.strategyName(create(Kind.bullCallSpread))).toBe(
    'CU2506 Jun 25th 100/105 看涨牛市价差',
  );
});

it('tells how to put a strategy on', () => {
  // Both legs share one strike and so the letter A; only the later expiry tells them apart.
  const calendar = create(Kind.calendarCallSpread);
  const { getInstructions } = StrategyInstructions;
  expect(getInstructions(calendar, { length: 'verbose', strikes: 'example' })).toEqual([
    '卖出1手看涨期权 行权价A',
    '买入1手看涨期权 行权价A（远月到期）',
  ]);
  expect(getInstructions(create(Kind.cashSecuredPut), { length: 'short', strikes: 'real' })).toEqual([
    '卖出1手 95P',
    '准备现金以备被行权时购买股票',
  ]);
  // Short lines need real strikes, so the first option leg already throws.
  expect(() => getInstructions(calendar, { length: 'short', strikes: 'example' })).toThrow(
    '创建简短描述时必须使用真实行权价',
  );
});

describe('chart lines', () => {
  it('run from the start to expiry', () => {
    const strategy = create(Kind.straddle);
    const dtes = (count: number, start?: number) => StrategyChartLines.getLineDtes(strategy, count, start);
    // With 30 days to expiry the stations are 15, 7.5 and 0. A start of 10 drops 15 because it
    // lies before the start, and a start of 0 leaves expiry alone.
    expect([dtes(4), dtes(4, 10), dtes(1, 10), dtes(3, 0)]).toEqual([
      [30, 15, 7.5, 0],
      [10, 7.5, 0],
      [10],
      [0],
    ]);
    expect([0, 1, 2, 3].map((index) => StrategyChartLines.getStyle(index, 4).dashArray)).toEqual([
      undefined,
      '8',
      '5',
      '1 5',
    ]);
    // A single line stays solid although it is also the last one.
    expect(StrategyChartLines.getStyle(0, 1)).toEqual({ opacity: 1 });
  });

  it('leave a margin around their values', () => {
    const strategy = create(Kind.straddle);
    const { extent, minY, maxY } = StrategyChartLines.getYDomain(
      strategy,
      [0],
      110,
      90,
      OutputType.ProfitLoss,
    );
    // A straddle loses most at its strike on expiry. Strikes in range are sampled besides the even
    // price steps, so that low point is hit exactly.
    expect(minY).toBeCloseTo(-strategy.stats.basis, 8);
    expect(extent[0]).toBeCloseTo(maxY + 0.1 * (maxY - minY), 8);
    expect(extent[1]).toBeCloseTo(minY - 0.1 * (maxY - minY), 8);
  });
});

it('shows the figures of a strategy', () => {
  // The breakevens are given in falling order to show that the output sorts them.
  const stats = {
    netCreditDebit: -1234.5,
    maxProfit: Infinity,
    maxLoss: -12,
    chance: 0.456,
    breakevens: [
      { at: 3.2, direction: 1 as const },
      { at: 2.9, direction: -1 as const },
    ],
    netGreeks: { delta: 12.34, vega: -0.5, gamma: 0, theta: Number.NaN, rho: 0 },
  };
  expect(getStrategyMetrics(stats, { decimals: 3 })).toEqual({
    netCreditDebit: '净收入 ￥1234.5',
    maxProfit: '无限大',
    breakeven: '2.900, 3.200',
    maxLoss: '-￥12',
    chanceOfProfit: '46%',
    delta: '+12.3',
    vega: '-0.500',
    gamma: '0',
    theta: '--',
  });
  // The breakevens are still present here; the NaN maximum loss alone hides them.
  const unknown = { ...stats, maxLoss: Number.NaN, chance: Number.NaN, netCreditDebit: Number.NaN };
  expect(getStrategyMetrics(unknown)).toMatchObject({
    netCreditDebit: '净权利金 --',
    breakeven: '--',
    maxLoss: '--',
    chanceOfProfit: '--',
  });
  expect(getMetricDisplay('netCreditDebit', '净收入 ￥12')).toEqual({
    label: '净收入',
    displayValue: '￥12',
  });
  expect(getMetricDisplay('maxLoss', '￥12')).toEqual({ label: '最大亏损', displayValue: '￥12' });
});
