import { expect, it } from 'vitest';
import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';
import { identifyContracts, mergeContracts } from '../order/contract-legs';
import { createStrategyItemIdentity, findStrategyItemByIdentity } from './item-identity';
import { parseNonNegativePriceInput, parseQuantityInput } from './leg-input';
import { getLinkedQuantities } from './linked-quantities';
import { getOptionWarningMessage } from './option-warnings';

it.each([
  [{ bid: 2, ask: 2.5, oi: 50 }, '买卖价差较大'],
  [{ bid: 0.5, ask: 0.6, oi: 50 }, ''],
  [{ bid: 0, ask: 1 }, '缺少买方或卖方报价, 持仓量较低'],
  [{ bid: Number.NaN, ask: 1, oi: 10 }, '缺少买方或卖方报价'],
])('warns of the quote %o: %s', (quote, message) => {
  expect(getOptionWarningMessage({ quote })).toBe(message);
});

it('reads what is typed, and nothing else', () => {
  const read = (text: string) => [parseQuantityInput(text, 999), parseNonNegativePriceInput(text)];
  expect(['-3', '1000', '-', '', '1.5', '１２'].map(read)).toEqual([
    [-3, undefined],
    [undefined, 1000],
    [undefined, undefined],
    [undefined, undefined],
    [undefined, 1.5],
    [undefined, 12],
  ]);
});

it.each([
  ['a step is a whole unit', [1, -2, 1], 1, -3, true, [2, -4, 2]],
  ['down to one unit, and not below', [1, -2, 1], 0, 0, true, undefined],
  ['a typed quantity that fits', [2, -4], 0, 5, false, [5, -10]],
  ['and one that does not', [2, -4], 1, -7, false, undefined],
  ['also next to the present one', [2, -1], 0, 3, false, undefined],
  ['never beyond the limit', [1, -999], 0, 2, true, undefined],
])('changes linked lots together: %s', (_what, lots, changed, next, isStep, expected) => {
  const legs = lots.map((quantity) => ({ quantity }));
  const quantities = getLinkedQuantities(legs, legs[changed]!, next, isStep);
  expect(quantities && [...quantities.values()]).toEqual(expected);
});

it('names a leg by its contract, until a twin before it has gone', () => {
  const legs = [{ symbol: 'a' }, { symbol: 'b' }, { symbol: 'a' }];
  const identity = createStrategyItemIdentity(legs, legs[2]!);
  expect(findStrategyItemByIdentity([...legs], identity)).toBe(legs[2]);
  expect(findStrategyItemByIdentity(legs.slice(1), identity)).toBeUndefined();
});

it('orders each contract once, and none that adds up to nothing', () => {
  const leg = (symbol: string, quantity: number, change = {}) =>
    ({ symbol, quantity, enabled: true, isClosed: false, ...change }) as StrategyItem;
  const legs = [
    leg('a', 1),
    leg('b', 2),
    leg('a', -1),
    leg('c', -3),
    leg('b', 1),
    leg('c', 9, { enabled: false }),
  ];
  expect(mergeContracts(legs).map(({ item, quantity }) => [item.symbol, quantity])).toEqual([
    ['b', 3],
    ['c', -3],
  ]);
  expect(identifyContracts(legs)).toBe(identifyContracts([leg('c', -3), leg('b', 3)]));
});
