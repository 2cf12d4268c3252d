import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { MarketDataBuilder } from '../instruments/market-data-builder';
import { addEquity } from '../strategy/edits';
import { EquityItem } from '../strategy/equity-item';
import { OptionItem } from '../strategy/option-item';
import { Strategy } from '../strategy/strategy';
import { createContext, createMarketData, freezeClock, JULY, JUNE } from '../test-market';
import { findStrategyDefinition, StrategyDefinition as Kind, strategyRegistries } from './catalog';
import { OptionTemplateItem } from './strategy-template';

let thaw: () => void;
beforeEach(() => {
  thaw = freezeClock();
});
afterEach(() => thaw());

/** Legs as "+2 C100 J" (July; June when absent) or "-1 U" for the underlying. */
function build(legs: string, isCashSecured = false) {
  const context = createContext();
  const items = legs.split(',').map((leg) => {
    const [quantity, what = '', month] = leg.trim().split(' ');
    if (what === 'U') return new EquityItem(context.instruments.getEquity('CU2506')!, Number(quantity));
    const series = month === 'J' ? 'CU:250725' : 'CU:250625';
    const option = context.instruments.getOption(`${series}:${what[0]}:${what.slice(1)}`);
    return new OptionItem(option!, Number(quantity));
  });
  const strategy = new Strategy(context, items);
  strategy.isCashSecured = isCashSecured;
  return strategy;
}

describe('catalogue', () => {
  it.each(strategyRegistries.filter(([kind]) => kind !== Kind.custom).map(([kind]) => [kind.slug, kind]))(
    'builds %s so that it is recognised again',
    (_, definition) => {
      const strategy = definition.template!.create(JUNE.symbol, createContext(), { defaultDte: 30 });
      expect(strategy.definition).toBe(definition);
      expect(strategy.underlying?.symbol).toBe(JUNE.symbol);
    },
  );

  it('starts from a definition without legs and hides what cannot be built', () => {
    expect(findStrategyDefinition(1)?.template?.items).toEqual([]);
    expect(findStrategyDefinition('1')).toBeUndefined();
    expect(findStrategyDefinition(Kind.longCalls.id)).toBeUndefined();
    expect(new Set(Kind.definitions.map(({ id }) => id)).size).toBe(71);
    expect(() => Kind.fromId(999)).toThrow('Definition not found from ID 999');
  });

  it('tells how each strategy is built', () => {
    const spec = strategyRegistries.find(([kind]) => kind === Kind.diagonalPutSpread)?.[1];
    expect(spec?.construction).toBe('卖出1手虚值2档看跌期权，买入1手远月平值看跌期权。');
  });
});

describe('templates', () => {
  it('give each time to expiry a later series of its own', () => {
    const context = createContext([JUNE, JULY, { symbol: 'CU2512', exp: '251225', last: 103 }]);
    const chain = context.instruments.getChain(JUNE.symbol)!;
    const template = Kind.calendarCallSpread.template!;
    const names = (defaultDte?: number) =>
      [...template.getSeries(chain, { defaultDte }).values()].map((series) => series.name);
    expect(names()).toEqual(['CU:250625', 'CU:250725']);
    expect(names(60)).toEqual(['CU:250725', 'CU:251225']);
    expect(OptionTemplateItem.defaultDte).toBe(30);
  });

  it('keep their strikes apart in a later month whose future has not traded yet', () => {
    // Far above the price they lie wider apart.
    const strikes = Array.from({ length: 47 }, (_, at) => (at < 17 ? 80 + 2.5 * at : 40 + 5 * at));
    const data = createMarketData([JUNE, { ...JULY, strikes }]);
    Object.assign(data.context.i.i[1]!, { l: 0 });
    const { context } = new MarketDataBuilder(data);
    for (const kind of [Kind.doubleCalendar, Kind.doubleDiagonal]) {
      expect(kind.template!.create(JUNE.symbol, context).definition).toBe(kind);
    }
  });

  it('hold as much of the underlying as an option delivers', () => {
    const fund = { ...JUNE, symbol: '510050', shares: 10_000 };
    const strategy = Kind.coveredCall.template!.create('510050', createContext([fund]));
    expect(strategy.equities[0]?.quantity).toBe(10_000);
    expect(strategy.definition).toBe(Kind.coveredCall);
    expect(strategy.stats.maxProfit).toBeCloseTo(50_000 + 10_000 * strategy.options[0]!.basis, 4);
  });

  it('hold one future for an option where the data leave out how many', () => {
    const data = createMarketData();
    for (const series of Object.values(data.context.i.c!).flat()) delete series.spc;
    const strategy = Kind.coveredCall.template!.create(JUNE.symbol, new MarketDataBuilder(data).context);
    expect(strategy.items.map(({ quantity }) => quantity)).toEqual([1, -1]);
  });

  it('write as many options as a contract of the underlying covers', () => {
    const data = createMarketData();
    Object.assign(data.context.i.i[0]!, { x: 30 });
    const { context } = new MarketDataBuilder(data);
    const strategy = Kind.coveredCall.template!.create(JUNE.symbol, context);
    expect(strategy.items.map(({ quantity }) => quantity)).toEqual([1, -3]);
    expect(strategy.stats.maxProfit).toBeCloseTo(30 * (5 + strategy.options[0]!.basis), 8);
  });

  it('hold the contract that they are created on, whichever month their options take', () => {
    const strategy = Kind.longCall.template!.create(JULY.symbol, createContext());
    addEquity(strategy, 1);
    expect(strategy.items.map((item) => item.symbol)).toEqual(['CU:250625:C:102.5', 'CU2507']);
  });

  it('fail where no later month is listed', () => {
    const create = () => Kind.calendarCallSpread.template!.create(JUNE.symbol, createContext([JUNE]));
    expect(create).toThrow('No series found when creating template');
  });
});

describe('recognition', () => {
  it.each([
    ['+1 C100, -1 C100', Kind.bullCallSpread],
    ['+1 P100, -1 C100', Kind.shortSyntheticFuture],
    ['-1 C100, -2 P100', Kind.shortStraddle],
    ['-2 C100, -1 P100', Kind.custom],
    ['+1 C95, -2 C100, +1 C110', Kind.brokenWingCalls],
    ['+1 C90, -2 C100, +1 C105', Kind.longCallButterfly],
    ['+1 C100, +1 C105', Kind.longCalls],
    ['-1 P100, -3 P95, -1 P90, -1 P90 J, -2 P85', Kind.shortPuts],
    ['+1 C100, -1 C100 J', Kind.reverseCalendarCallSpread],
    ['+1 C100, -1 P100 J', Kind.custom],
    ['+1 U, -1 C105', Kind.coveredCall],
    ['+1 U, -1 C105, -1 P95', Kind.coveredShortStrangle],
  ])('names %s', (legs, kind) => {
    expect(build(legs).definition.slug).toBe(kind.slug);
  });

  it('looks at the open legs, else at all of them', () => {
    const strategy = build('+1 C100, -1 C105');
    strategy.items[1]!.close = 1;
    expect(strategy.definition).toBe(Kind.longCall);
    strategy.items[0]!.close = 2;
    expect(strategy.definition).toBe(Kind.bullCallSpread);
    strategy.items[0]!.quantity = 0;
    expect(strategy.definition).toBe(Kind.shortCall);
    strategy.items[1]!.enabled = false;
    expect(strategy.definition).toBe(Kind.empty);
  });

  it('knows a put that is backed by cash', () => {
    expect(build('-1 P95').definition).toBe(Kind.shortPut);
    expect(build('-1 P95', true).definition).toBe(Kind.cashSecuredPut);
  });
});
