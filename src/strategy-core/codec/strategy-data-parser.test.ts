/*
 * Pins the compact strategy text in both directions and then sends every registered definition
 * through it. The tables fix what is written for one leg, what is read from a text and which texts
 * are refused; the last test checks that a whole strategy keeps its legs, prices and definition.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { StrategyDefinition as Kind, strategyRegistries } from '../definitions/catalog';
import { Strategy } from '../strategy/strategy';
import { createContext, freezeClock, JUNE } from '../test-market';
import { type EncodableItem, StrategyDataParser } from './strategy-data-parser';

let thaw: () => void;
beforeEach(() => {
  thaw = freezeClock();
});
afterEach(() => thaw());

/**
 * An open leg of one whose price is not custom, so its basis of 95.5 stays out of the text unless
 * a case changes that.
 */
const item = (change: Partial<EncodableItem>): EncodableItem => ({
  symbol: 'CU:250625:C:100',
  quantity: 1,
  enabled: true,
  isCustomPrice: false,
  isClosed: false,
  basis: 95.5,
  ...change,
});
const encode = (change: Partial<EncodableItem>, noBasis = false) =>
  StrategyDataParser.encode({ equities: [], options: [item(change)] }, { noBasis });
const decode = (text: string) =>
  StrategyDataParser.decode('CU2506', text).items.map((leg) => [
    leg.symbol,
    leg.quantity,
    leg.basis,
    leg.close,
  ]);

const SYMBOL = 'CU%3A250625%3AC%3A100';

describe('strategy text', () => {
  // A single short leg is a leading minus, but two are written "x-2". Prices appear once the leg
  // is custom-priced or closed. The small x in px2509 is escaped as %78 because a bare x starts
  // the quantity.
  it.each([
    [{}, SYMBOL],
    [{ quantity: -1 }, `-${SYMBOL}`],
    [{ quantity: -2 }, `${SYMBOL}x-2`],
    [{ quantity: 100, isCustomPrice: true }, `${SYMBOL}x100@95.5`],
    [{ basis: 2.5, isClosed: true, close: 3 }, `${SYMBOL}@2.5@3`],
    [{ symbol: 'px2509' }, 'p%782509'],
    [{ enabled: false }, ''],
  ])('writes %j', (change, text) => {
    expect(encode(change)).toBe(text);
    // Without basis the text is the same up to the first @, so the closing price goes as well.
    expect(encode(change, true)).toBe(text.replace(/@.*/, ''));
  });

  // Empty parts are skipped, and "-Ax2" means the same as "Ax-2". A quantity of 0 is kept here,
  // although the builder text refuses it.
  it.each([
    ['', []],
    ['A,,B', [['A', 1, undefined, undefined]]],
    ['-Ax2', [['A', -2, undefined, undefined]]],
    [
      'Ax-2,Bx0',
      [
        ['A', -2, undefined, undefined],
        ['B', 0, undefined, undefined],
      ],
    ],
    [
      'A@1.5@2,Bx3@1.5',
      [
        ['A', 1, 1.5, 2],
        ['B', 3, 1.5, undefined],
      ],
    ],
    ['p%782509', [['px2509', 1, undefined, undefined]]],
  ])('reads "%s"', (text, legs) => {
    expect(decode(text)).toEqual(legs);
  });

  // The message quotes only the part that failed. %E4%BD is the start of a three-byte UTF-8
  // character, so decoding it throws.
  it.each([
    ['Axtwo', 'Invalid quantity in strategy text: Axtwo'],
    ['-Ax-2', 'Invalid quantity in strategy text: -Ax-2'],
    ['A,%E4%BD', 'Invalid symbol in strategy text: %E4%BD'],
  ])('refuses "%s"', (text, reason) => {
    expect(() => decode(text)).toThrow(reason);
  });
});

it.each(strategyRegistries.map(([kind]) => [kind.slug, kind]))(
  '%s comes back as it went',
  (_, definition) => {
    const context = createContext();
    const strategy = definition.template!.create(JUNE.symbol, context);
    const [first, last] = [strategy.items.at(0), strategy.items.at(-1)];
    if (first) first.basis = 3.25;
    // With a single leg this is the same object as `first`, which then carries both prices. The
    // custom strategy has no legs, hence the two checks.
    if (last) {
      last.quantity *= 3;
      last.close = 1.125;
    }
    const read = ({ items }: Strategy) => items.map((leg) => [leg.symbol, leg.quantity, leg.close]);

    const dto = StrategyDataParser.decode(JUNE.symbol, StrategyDataParser.create(strategy), definition);
    const restored = Strategy.fromDto(context, dto);
    expect(read(restored)).toEqual(read(strategy));
    expect(restored.isCashSecured).toBe(definition === Kind.cashSecuredPut);
    expect(restored.definition).toBe(strategy.definition);
    expect(restored.items[0]?.basis).toBe(first?.basis);
  },
);
