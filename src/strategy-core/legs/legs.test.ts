import { describe, expect, it, vi } from 'vitest';
import { STRATEGY_LABEL_ZH } from '../definitions/strategy-labels';
import { detectOptionStrategyType } from './detect-type';
import {
  applyToggleResult,
  getOrderSideAndPrice,
  isSelectedOptionLeg,
  isSelectedUnderlyingLeg,
  replaceOptionLegStrike,
  toggleLegSelection,
  toggleUnderlyingLegSelection,
} from './leg-selection';
import type { OptionLeg, OrderSide, UnderlyingLeg } from './leg-types';

let id = 0;
const generateId = () => String(++id);

describe('clicks on an option chain', () => {
  const click = (legs: readonly OptionLeg[], orderSide: OrderSide, strike = 100, limit?: number) =>
    toggleLegSelection({
      legs,
      strike,
      optionType: 'C',
      orderSide,
      expiration: '202506',
      symbol: `C${strike}`,
      price: 5,
      fwd: 101,
      limit,
      generateId,
    });
  const sides = (legs: readonly { orderSide: OrderSide }[]) => legs.map((leg) => leg.orderSide);

  it('add, remove and turn legs', () => {
    const bought = click([], 'buy');
    expect(bought.added).toMatchObject({ quantity: 1, forward: 101, orderSide: 'buy' });
    expect(click(bought.nextLegs, 'buy')).toEqual({ nextLegs: [], removed: bought.added });
    const sold = click(bought.nextLegs, 'sell');
    expect([sides(sold.nextLegs), sold.removedOpposite]).toEqual([['sell'], bought.added]);
    expect(isSelectedOptionLeg(sold.nextLegs, { strike: 100, optionType: 'C', orderSide: 'buy' })).toBe(
      false,
    );
  });

  it('stay within the limit, where legs can still turn', () => {
    const full = [90, 95, 100, 105].reduce<OptionLeg[]>(
      (legs, strike) => click(legs, 'buy', strike, 4).nextLegs,
      [],
    );
    expect(click(full, 'buy', 110, 4)).toEqual({ nextLegs: full, limitExceeded: true });
    expect(click(full, 'sell', 105, 4).nextLegs).toHaveLength(4);
  });

  it('keep one leg of the underlying, and take it out only by the price that it was picked at', () => {
    const click = (legs: readonly UnderlyingLeg[], orderSide: OrderSide, expiration = '202506') =>
      toggleUnderlyingLegSelection({ legs, orderSide, symbol: '', expiration, limit: 1, generateId })
        .nextLegs;
    const bought = click([], 'buy');
    expect(isSelectedUnderlyingLeg(bought, { orderSide: 'buy', ignoreExpiration: true })).toBe(true);
    expect(sides(click(bought, 'sell'))).toEqual(['sell']);
    expect(click(bought, 'buy')).toEqual([]);
    // The month of the options, after that of another future: the hedge moves, and doesn't go.
    expect(click(bought, 'buy', '202509')).toMatchObject([{ orderSide: 'buy', expiration: '202509' }]);
  });

  it('move a leg to another strike in its place', () => {
    const legs = [90, 95].reduce<OptionLeg[]>((known, strike) => click(known, 'buy', strike).nextLegs, []);
    const move = (fromStrike: number) =>
      replaceOptionLegStrike({
        legs,
        fromStrike,
        toStrike: 100,
        optionType: 'C',
        orderSide: 'buy',
        symbol: 'C100',
        price: 3,
        generateId,
      });
    expect(move(90).nextLegs.map((leg) => [leg.strike, leg.symbol, leg.expiration])).toEqual([
      [100, 'C100', '202506'],
      [95, 'C95', '202506'],
    ]);
    expect(move(80)).toEqual({ nextLegs: legs });
  });

  it('are reported to the page', () => {
    const page = {
      setLegs: vi.fn(),
      onLegToggle: vi.fn(),
      showLimitToast: vi.fn(),
      setOrderTicketOpen: vi.fn(),
    };
    const turned = click(click([], 'buy').nextLegs, 'sell');
    expect(applyToggleResult({ result: turned, ...page })).toBe(true);
    expect(page.onLegToggle.mock.calls.map(([, action]) => action)).toEqual(['remove', 'add']);
    expect(applyToggleResult({ result: { nextLegs: [], limitExceeded: true }, ...page })).toBe(false);
    expect([page.setLegs.mock.calls.length, page.showLimitToast.mock.calls.length]).toEqual([1, 1]);
    expect(getOrderSideAndPrice('bid', { bid: 4, ask: 5 })).toEqual({ orderSide: 'sell', price: 4 });
  });
});

describe('kind of an order', () => {
  /** "+2C100" buys two calls at 100; a letter at the end names a later month; "+1U" is the underlying. */
  const detect = (text: string) => {
    const legs = text.split(' ').map((part) => {
      const [, sign, quantity, type, strike, month = ''] = /^([+-])([\d.]+)([CPU])(\d*)([a-z]?)$/.exec(part)!;
      const orderSide: OrderSide = sign === '+' ? 'buy' : 'sell';
      return {
        orderSide,
        quantity: Number(quantity),
        type,
        strike: Number(strike),
        expiration: `2506${month}`,
      };
    });
    return detectOptionStrategyType(
      legs.filter((leg) => leg.type !== 'U').map((leg) => ({ ...leg, optionType: leg.type as 'C' | 'P' })),
      legs.filter((leg) => leg.type === 'U'),
    );
  };

  it.each([
    ['+3C100', 'longCall'],
    ['-1C3600 +1C3500', 'bullCallSpread'],
    ['+1C3500 -2C3600', 'ratioCallSpread'],
    ['-1C3500 +2C3600', 'callRatioBackspread'],
    ['-1P3500 +1C3500', 'longSyntheticFuture'],
    ['+1P3500 -1C3500', 'shortSyntheticFuture'],
    ['+2C100 +1P100', 'strap'],
    ['+1C100 +2P100', 'strip'],
    ['-2C100 -1P100', 'shortStraddle'],
    ['-1C100 +1C100b', 'calendarCallSpread'],
    ['+1P100 -1P90b', 'reverseDiagonalPutSpread'],
    ['+1C3400 -2C3500 +1C3700', 'brokenWingCalls'],
    ['+1C3300 -2C3500 +1C3600', 'longCallButterfly'],
    ['+1P3300 -1P3400 -1C3600 +1C3700', 'ironCondor'],
    ['+1P3400 -1C3500 -1P3500 +1C3600', 'ironButterfly'],
    ['+1U -1C100', 'coveredCall'],
    ['-1U +1C100', 'syntheticPut'],
    ['+1U +1P90 -1C110', 'collar'],
    ['+1C90 +1C100b +1C110c', 'longCalls'],
    ['+1U -2C100', undefined],
    ['+2U +1P90 -2C110', undefined],
    ['+1U +1U -1C100', undefined],
    ['+1C100 -1P100b', undefined],
    ['+1C100 -0C110', undefined],
    ['+1C100 -1.5C110', undefined],
  ])('%s is %s', (text, kind) => {
    expect(detect(text)).toBe(kind);
    if (kind) expect(STRATEGY_LABEL_ZH).toHaveProperty(kind);
  });

  it('does not take the noise of fractional strikes for a broken wing', () => {
    const leg = (strike: number, quantity: number, orderSide: OrderSide) =>
      ({ strike, quantity, orderSide, optionType: 'P', expiration: '2506' }) as const;
    expect(detectOptionStrategyType([leg(2.9, 1, 'buy'), leg(2.95, 2, 'sell'), leg(3, 1, 'buy')])).toBe(
      'longPutButterfly',
    );
  });
});
