import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { StrategyDefinition as Kind } from '../definitions/catalog';
import { getStrategyMetrics } from '../display/strategy-metrics';
import { MarketDataBuilder } from '../instruments/market-data-builder';
import { OptionSeries } from '../instruments/option-series';
import type { StrategyContext } from '../instruments/strategy-context';
import { OptionPricingCalculator } from '../pricing/option-pricing-calculator';
import { createContext, createMarketData, freezeClock, JULY, JUNE } from '../test-market';
import { getOptionRequirement } from './collateral';
import { EquityItem } from './equity-item';
import { OptionItem } from './option-item';
import { Strategy } from './strategy';
import { StrategyStats } from './strategy-stats';

let thaw: () => void;
let context: StrategyContext;
beforeEach(() => {
  thaw = freezeClock();
  context = createContext();
});
afterEach(() => {
  thaw();
  vi.restoreAllMocks();
});

/** Legs as [type and strike, quantity, basis, month]. */
function strategyOf(...legs: [string, number, number, string?][]): Strategy {
  return new Strategy(
    context,
    legs.map(([type, quantity, basis, month = '250625']) => {
      const item = new OptionItem(context.instruments.getOption(`CU:${month}:${type}`)!, quantity);
      item.basis = basis;
      return item;
    }),
  );
}

describe('profit and loss at expiry', () => {
  it('of a bought call', () => {
    const { stats } = strategyOf(['C:100', 1, 5]);
    expect([stats.maxProfit, stats.maxLoss, stats.netCreditDebit]).toEqual([Infinity, 50, 50]);
    expect(stats.breakevens).toEqual([{ at: 105, direction: 1 }]);
    const volatility = context.instruments.getChain('CU2506')!.getNearestSeries(30)!.getATMImpliedVol();
    const { above } = OptionPricingCalculator.chanceOfTarget(100, 105, 30, volatility);
    expect(stats.chance).toBeCloseTo(above, 12);
  });

  it.each([
    ['sold call', [['C:100', -1, 5]], [50, Infinity], [105]],
    [
      'bull call spread',
      [
        ['C:100', 1, 5],
        ['C:110', -1, 1],
      ],
      [60, 40],
      [104],
    ],
    [
      'sold strangle',
      [
        ['P:95', -1, 1],
        ['C:105', -1, 1],
      ],
      [20, Infinity],
      [93, 107],
    ],
    ['put on its way to 0', [['P:95', -1, 1]], [10, 940], [94]],
  ] as const)('of a %s', (_, legs, extremes, breakevens) => {
    const { stats } = strategyOf(...legs.map((leg) => [...leg] as [string, number, number]));
    expect([stats.maxProfit, stats.maxLoss]).toEqual(extremes);
    expect(stats.breakevens.map(({ at }) => Number(at.toFixed(8)))).toEqual(breakevens);
  });

  it('of the underlying alone', () => {
    const { stats } = new Strategy(context, [new EquityItem(context.instruments.getEquity('CU2506')!, 1)]);
    expect([stats.maxProfit, stats.maxLoss, stats.collateral]).toEqual([Infinity, 1000, undefined]);
  });

  it('of futures of two months is unknown only where their lots cancel out', () => {
    const spread = (...lots: number[]) =>
      new Strategy(
        context,
        lots.map((lot, at) => new EquityItem(context.instruments.getEquity(`CU250${6 + at}`)!, lot)),
      );
    for (const strategy of [spread(1, -1), spread(-2, 2)]) {
      expect(getStrategyMetrics(strategy.stats)).toMatchObject({
        maxProfit: '--',
        maxLoss: '--',
        breakeven: '--',
        chanceOfProfit: '--',
      });
      for (const days of [0, 10]) {
        const find = () => StrategyStats.getProfitLossFunctionCharacteristics(strategy, days);
        expect(StrategyStats.getBreakevens(strategy, days, find)).toEqual([]);
      }
      expect(strategy.getTheoreticalPrice(110, 0)).not.toBeNaN();
    }
    const { stats } = spread(2, -1);
    expect([stats.maxProfit, stats.breakevens.length, stats.chance > 0]).toEqual([Infinity, 1, true]);
  });

  it('of a calendar spread, from the sampled curve', () => {
    context = createContext([JUNE, { ...JULY, last: 100 }]);
    const strategy = strategyOf(['C:100', -1, 2.8], ['C:100', 1, 4, '250725']);
    const { stats } = strategy;
    const profit = (price: number) => strategy.getTheoreticalPrice(price, 0) - stats.basis;
    const [low, high, ...more] = stats.breakevens;
    expect([low?.direction, high?.direction, more.length]).toEqual([1, -1, 0]);
    for (const { at } of stats.breakevens) expect(profit(at)).toBeCloseTo(0, 1);
    expect(stats.maxProfit).toBeCloseTo(profit(100), 1);
    expect(stats.maxLoss).toBeCloseTo(12, 6);
    expect(stats.chance).toBeGreaterThan(0.2);
    expect(stats.chance).toBeLessThan(0.8);
  });

  it('of any legs of one month is their plain sum', () => {
    let seed = 7;
    const draw = (count: number) => {
      seed = (seed * 16807) % 2147483647;
      return seed % count;
    };
    for (let round = 0; round < 200; round++) {
      const legs = Array.from({ length: 1 + draw(8) }, () => ({
        type: draw(2) === 0 ? 'C' : 'P',
        strike: 85 + 2.5 * draw(13),
        quantity: (draw(2) === 0 ? -1 : 1) * (1 + draw(3)),
        basis: draw(200) / 10,
      }));
      const { stats } = strategyOf(
        ...legs.map((leg): [string, number, number] => [
          `${leg.type}:${leg.strike}`,
          leg.quantity,
          leg.basis,
        ]),
      );
      const profitAt = (price: number) =>
        legs.reduce((sum, { type, strike, quantity, basis }) => {
          const worth = Math.max(type === 'C' ? price - strike : strike - price, 0);
          return sum + 10 * quantity * (worth - basis);
        }, 0);
      const prices = [0, ...Array.from({ length: 13 }, (_, index) => 85 + 2.5 * index)];
      const profits = prices.map(profitAt);
      const rise = profitAt(1001) - profitAt(1000);
      expect(stats.maxProfit).toBeCloseTo(rise > 1 ? Infinity : Math.max(...profits), 6);
      expect(stats.maxLoss).toBeCloseTo(rise < -1 ? Infinity : -Math.min(...profits), 6);
      for (const { at } of stats.breakevens) expect(profitAt(at)).toBeCloseTo(0, 6);
      const turns = profits.filter((profit, index) => index > 0 && profit * profits[index - 1]! < 0).length;
      expect(stats.breakevens.length).toBeGreaterThanOrEqual(turns);
      expect(stats.chance >= 0 && stats.chance <= 1).toBe(true);
    }
  });

  it('of several months is limited when their lots cancel out', () => {
    const calendar = strategyOf(['C:100', -1, 2.8], ['C:100', 1, 4, '250725']);
    const reverse = strategyOf(['C:100', 1, 2.8], ['C:100', -1, 4, '250725']);
    for (const { stats } of [calendar, reverse]) {
      expect([stats.maxProfit, stats.maxLoss].every(Number.isFinite)).toBe(true);
      for (const at of [0, 60, 95, 100, 110, 140]) {
        const profit = stats.parent.getTheoreticalPrice(at, 0) - stats.basis;
        expect(profit).toBeLessThanOrEqual(stats.maxProfit + 0.01);
        expect(profit).toBeGreaterThanOrEqual(-stats.maxLoss - 0.01);
      }
    }
    const sold = strategyOf(['C:100', -2, 2.8], ['C:100', 1, 4, '250725']);
    expect([Number.isFinite(sold.stats.maxProfit), sold.stats.maxLoss]).toEqual([true, Infinity]);
  });

  it.each([
    ['sold put and bought call', -1, 0.2608498, [Infinity, 14000]],
    ['bought put and sold call', 1, 0.27557367, [14000, Infinity]],
  ])('of a combination without cost: %s', (_, side, chance, extremes) => {
    thaw();
    thaw = freezeClock('2025-05-26T10:30:00+08:00');
    context = createContext([{ symbol: 'CU2506', exp: '250603', last: 1438, strikes: [1400, 1440, 1480] }]);
    vi.spyOn(OptionSeries.prototype, 'getATMImpliedVol').mockReturnValue(0.3);
    const legs = [
      ['P:1400', side, 12, '250603'],
      ['C:1480', -side, 12, '250603'],
    ] as const;
    const { stats } = strategyOf(...legs.map((leg) => [...leg] as [string, number, number, string]));
    expect([stats.maxProfit, stats.maxLoss]).toEqual(extremes);
    expect(stats.breakevens.map(({ at }) => at)).toEqual([1400, 1480]);
    expect(stats.chance).toBeCloseTo(chance, 6);
  });

  it('of a fund bought at its last price', () => {
    const fund = { symbol: '510300', last: 3.326, shares: 10_000, strikes: [3.2, 3.3, 3.4] };
    context = createContext([{ ...fund, exp: '250625' }]);
    const { stats } = new Strategy(context, [
      new EquityItem(context.instruments.getEquity('510300')!, 10_000),
    ]);
    expect(stats.breakevens.map(({ at }) => Number(at.toFixed(9)))).toEqual([3.326]);
    expect(stats.chance).toBeCloseTo(0.5, 8);
  });

  it('is certain when the strategy cannot lose, or cannot win', () => {
    expect(strategyOf(['C:100', 1, 1], ['C:105', -1, 2]).stats.chance).toBe(1);
    expect(strategyOf(['C:100', 1, 9], ['C:105', -1, 2]).stats.chance).toBe(0);
  });
});

it('knows nothing that rests on a missing cost', () => {
  const strategy = strategyOf(['C:100', 1, 5], ['C:110', -1, Number.NaN]);
  const { maxProfit, maxLoss, chance, netCreditDebit } = strategy.stats;
  expect([maxProfit, maxLoss, chance, netCreditDebit]).toEqual([NaN, NaN, NaN, NaN]);
  strategy.items[1]!.basis = 1;
  expect([strategy.stats.maxProfit, strategy.stats.maxLoss]).toEqual([60, 40]);
});

it('knows nothing that rests on a month whose future has no price', () => {
  const data = createMarketData();
  Object.assign(data.context.i.i[1]!, { l: 0 });
  context = new MarketDataBuilder(data).context;
  const { stats } = strategyOf(['C:100', 1, 3], ['C:100', -1, 5, '250725']);
  const { maxProfit, maxLoss, chance, netGreeks } = stats;
  expect([maxProfit, maxLoss, chance, netGreeks.theta]).toEqual([NaN, NaN, NaN, NaN]);

  Object.assign(data.context.i.i[0]!, { l: 0 });
  context = new MarketDataBuilder(data).context;
  const spread = strategyOf(['C:100', 1, 5], ['C:110', -1, 1]);
  expect([spread.stats.maxProfit, spread.stats.maxLoss, spread.stats.chance]).toEqual([60, 40, NaN]);
});

describe('a volatility that nobody knows', () => {
  const quoted = (iv: number) => {
    const data = createMarketData();
    for (const month of Object.values(data.context.i.c!).flat()) {
      for (const { c, p } of Object.values(month.s))
        Object.assign(c!, { b: 0, iv }) && Object.assign(p!, { b: 0, iv });
    }
    return data;
  };

  it('is that of the month where others know it', () => {
    const data = quoted(8);
    const { s } = [data.context.i.c!.CU2506!].flat()[0]!;
    s['100']!.c!.iv = s['100']!.p!.iv = s['110']!.c!.iv = 100;
    context = new MarketDataBuilder(data).context;
    const [call, neighbour] = strategyOf(['C:110', 1, 1], ['C:107.5', 1, 1]).options;
    expect(call!.getTheoreticalValue(100, 30)).toBeLessThan(neighbour!.getTheoreticalValue(100, 30));
  });

  it('leaves a month without any with its figures at expiry alone', () => {
    context = new MarketDataBuilder(quoted(100)).context;
    const strategy = strategyOf(['C:100', 1, 5]);
    const { maxLoss, breakevens, chance } = strategy.stats;
    expect([maxLoss, breakevens.length, chance]).toEqual([50, 1, NaN]);
    expect([strategy.getTheoreticalPrice(110, 10), strategy.getTheoreticalPrice(110, 0)]).toEqual([NaN, 100]);
  });
});

it('calls a position covered only when its loss is limited', () => {
  const future = (quantity: number) => new EquityItem(context.instruments.getEquity('CU2506')!, quantity);
  const kindOf = (quantity: number, ...legs: Parameters<typeof strategyOf>) => {
    const strategy = strategyOf(...legs);
    strategy.add(future(quantity));
    return strategy.definition;
  };
  const strangle: Parameters<typeof strategyOf> = [
    ['P:95', -1, 1],
    ['C:105', -1, 2],
  ];
  expect(kindOf(1, ...strangle)).toBe(Kind.coveredShortStrangle);
  expect(kindOf(-1, ...strangle)).toBe(Kind.custom);
  expect([kindOf(1, ['C:105', -1, 2]), kindOf(1, ['C:105', -5, 2])]).toEqual([Kind.coveredCall, Kind.custom]);
});

it('takes commissions for both ways', () => {
  const strategy = strategyOf(['C:100', 2, 5]);
  strategy.account = { commissions: { perTrade: 5, perOptionContract: 1, roundTrip: true } };
  expect(strategy.stats.commissionLoss).toEqual({ realized: 0, unrealized: 14 });
  expect([strategy.stats.maxLoss, strategy.stats.netCreditDebit]).toEqual([114, 114]);
});

it('separates realized from unrealized gains', () => {
  const strategy = strategyOf(['C:100', 1, 2], ['C:105', -1, 1]);
  strategy.items[1]!.close = 0.5;
  const { stats } = strategy;
  expect([stats.realizedGain.value, stats.realizedGain.percent]).toEqual([5, 50]);
  expect(stats.return.value).toBeCloseTo(stats.unrealizedGain.value + 5, 10);
});

describe('collateral', () => {
  it('of a sold put: a fifth of the price less what it is out of the money', () => {
    context = createContext([{ symbol: 'CU2506', exp: '250625', last: 3100, strikes: [3000, 3100, 3200] }]);
    const strategy = strategyOf(['P:3000', -1, 50]);
    expect(getOptionRequirement(strategy.options[0]!)).toBe(570);
    expect(strategy.stats.collateral).toBe(5200);

    const secured = strategyOf(['P:3000', -1, 50]);
    secured.isCashSecured = true;
    expect(secured.stats.collateral).toBe(30000);
    expect(strategyOf(['C:3000', -1, 150], ['C:3100', 1, 80]).stats.collateral).toBe(1000);
  });

  it('of two sold sides: the dearer one and the other premium', () => {
    const strangle = strategyOf(['P:95', -1, 1], ['C:105', -1, 2]);
    expect(strangle.definition).toBe(Kind.shortStrangle);
    // 2 + 20 − 5 for the call, 1 + 20 − 5 for the put
    expect(strangle.stats.collateral).toBeCloseTo((17 + 1 - 3) * 10, 10);
  });

  it('is unknown for other kinds', () => {
    expect(strategyOf(['C:100', 1, 5]).stats.collateral).toBeUndefined();
  });
});

it('averages the volatility by size', () => {
  const strategy = strategyOf(['C:100', 1, 1], ['C:105', -3, 1]);
  strategy.options[0]!.quote.iv = 20;
  strategy.options[1]!.quote.iv = 30;
  expect(StrategyStats.getAverageIv(strategy)).toBeCloseTo(0.275, 12);
  const [series] = strategy.series;
  for (const item of [...strategy.items]) strategy.remove(item);
  expect(StrategyStats.getAverageIv(strategy)).toBe(series!.getATMImpliedVol());
});
