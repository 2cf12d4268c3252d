import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { EquityQuote } from '../instruments/equity';
import type { StrategyContext } from '../instruments/strategy-context';
import { OptionType } from '../pricing/option-types';
import { createContext, freezeClock, JULY, JUNE } from '../test-market';
import {
  addEquity,
  addOption,
  switchOptionType,
  updateEquityQuantity,
  updateOptionExpiration,
  updateOptionQuantity,
  updateOptionStrike,
  updateOptionStrikeBatch,
} from './edits';
import { OptionItem } from './option-item';
import { Strategy } from './strategy';

let thaw: () => void;
let context: StrategyContext;
let strategy: Strategy;
let call: OptionItem;
let put: OptionItem;

beforeEach(() => {
  thaw = freezeClock();
  context = createContext([JUNE, { ...JULY, strikes: [90, 97, 104] }]);
  const leg = (type: string, quantity: number) =>
    new OptionItem(context.instruments.getOption(`CU:250625:${type}`)!, quantity);
  call = leg('C:100', 1);
  put = leg('P:95', -2);
  strategy = new Strategy(context, [call, put]);
});
afterEach(() => {
  thaw();
  vi.restoreAllMocks();
});

it('moves legs to listed strikes only, at the price to open', () => {
  call.basis = 1;
  updateOptionStrike(strategy, call, 105);
  expect([call.strike, call.desiredStrike, call.basis]).toEqual([105, 105, call.quote.ask]);
  updateOptionStrike(strategy, call, 106);
  expect([call.strike, call.desiredStrike]).toEqual([105, 105]);

  call.desiredStrike = 1;
  put.desiredStrike = 90;
  updateOptionStrikeBatch(strategy, [call, put]);
  expect([call.strike, put.strike, put.basis]).toEqual([105, 90, put.quote.bid]);
});

describe('another expiration', () => {
  it('takes the nearest strike and remembers the one asked for', () => {
    call.basis = 9;
    const { item } = updateOptionExpiration(strategy, context, call, '250725');
    expect(strategy.items).toEqual([put, item]);
    expect(item).toMatchObject({
      symbol: 'CU:250725:C:97',
      desiredStrike: 100,
      quantity: 1,
      isCustomPrice: false,
    });
    expect(item?.basis).toBe(item?.quote.ask);
  });

  it('leaves the strategy as it was when it is not listed', () => {
    const report = vi.spyOn(console, 'error').mockImplementation(() => {});
    expect(updateOptionExpiration(strategy, context, call, '251225')).toEqual({ rolledBack: false });
    expect(report).toHaveBeenCalledWith('Target expiration series not found: 251225');
    expect(strategy.items).toEqual([call, put]);
  });

  it('puts the leg back when the new one cannot be added', () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.spyOn(strategy, 'add').mockImplementationOnce(() => {
      throw new Error('full');
    });
    expect(updateOptionExpiration(strategy, context, call, '250725')).toEqual({ rolledBack: true });
    expect(strategy.items).toEqual([put, call]);
  });
});

it('adds options at the nearest strike', () => {
  addOption(strategy, undefined, OptionType.Put, -1);
  addOption(strategy, 101.25, OptionType.Call, 1);
  const [first, second] = strategy.options.slice(2);
  expect([first?.strike, first?.basis]).toEqual([100, first?.quote.bid]);
  expect([second?.strike, second?.desiredStrike]).toEqual([100, 101.25]);
});

it('adds options beside the price also in a month whose future has none', () => {
  for (const item of [call, put]) updateOptionExpiration(strategy, context, item, '250725');
  context.instruments.getEquity('CU2507')!.updateQuote(new EquityQuote(Number.NaN, 99));
  addOption(strategy, undefined, OptionType.Call, 1);
  expect(strategy.options.at(-1)?.symbol).toBe('CU:250725:C:97');
});

it('adds the underlying at the market or at a given price', () => {
  addEquity(strategy, 1);
  addEquity(strategy, -1, 0);
  expect(strategy.equities.map((item) => [item.basis, item.isCustomPrice])).toEqual([
    [100, false],
    [0, true],
  ]);
  expect(() => addEquity(strategy, 1, Number.NaN)).toThrow('标的腿建仓价必须是有限数值');
});

it('opens a leg on the underlying at what the other side asks or bids', () => {
  const { home } = strategy;
  home!.updateQuote(new EquityQuote(100, 99, Number.NaN, 100.5));
  addEquity(strategy, 1);
  const [item] = strategy.equities;
  const costs = [item!.basis];
  for (const quantity of [-1, 0, 2]) {
    updateEquityQuantity(item!, quantity);
    costs.push(item!.basis);
  }
  // Nobody bids: the last price has to do.
  expect(costs).toEqual([100.5, 100, 100, 100.5]);
});

it('takes the other side of the market when a leg is turned round, unless its cost was typed', () => {
  for (const quantity of [2, 0, -1]) updateOptionQuantity(call, quantity);
  expect(call.basis).toBe(call.quote.bid);
  call.basis = 7;
  updateOptionQuantity(call, 3);
  expect(call.basis).toBe(7);
});

it('switches between call and put', () => {
  switchOptionType(call);
  expect([call.symbol, call.quantity, call.basis]).toEqual(['CU:250625:P:100', 1, call.quote.ask]);
});
