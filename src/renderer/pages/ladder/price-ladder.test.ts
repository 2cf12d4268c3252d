/*
 * Checks the pure calculations behind the ladder, without rendering anything: a contract's price
 * step, the price that each mode yields, the rows built around a centre price, and the stretch of
 * rows in view. The quotes come from one helper that gives a missing price no volume. Futures and
 * combinations are set against each other throughout, because zero and negative prices are real
 * for a combination while a zero means no price for a future.
 */
import { describe, expect, it, test } from 'vitest';
import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { resolveInstrumentPriceTick } from '../../shared/order-tickets/prices/instrument-price-tick';
import { resolveTopOrderPrice } from '../../shared/order-tickets/prices/price-modes';
import type { CombinationQuote } from '../../shared/trading/instruments/synthetic-quote';
import { buildLadderRows, resolveLadderCenterPrice } from './ladder-rows';
import { isLadderPriceNearViewportEdge, resolveLadderViewport } from './ladder-viewport';

const { future, combination } = PRODUCT_CLASS;

/** Without a price there is no volume either, as the front reports it. */
const quote = (last: number, bid: number, ask: number, change: Partial<CombinationQuote> = {}) => ({
  instrumentId: 'x',
  lastPrice: last,
  volume: last === 0 ? 0 : 9,
  bidPrice1: bid,
  bidVolume1: bid === 0 ? 0 : 5,
  askPrice1: ask,
  askVolume1: ask === 0 ? 0 : 10,
  ...change,
});

test.each([
  ['its own', 'ag2612', 5],
  ['that of its product', 'au2612', 0.2],
  ['that of its letters', 'au2701', 0.2],
  ['1 when nobody knows', 'zz2612', 1],
])('the price step of a contract is %s', (_name, instrumentId, tick) => {
  // The au contract's step of 0 counts as unknown, so its product's 0.2 applies. au2701 is not in
  // the list at all and is matched by its letters.
  const instruments = [
    { instrumentId: 'ag2612', productId: 'ag', priceTick: 5 },
    { instrumentId: 'au2612', productId: 'au', priceTick: 0 },
  ];
  expect(resolveInstrumentPriceTick(instrumentId, instruments, [{ productId: 'au', priceTick: 0.2 }])).toBe(
    tick,
  );
});

/**
 * Besides zero, this value too marks a missing price: buying against such an ask falls back on the
 * last price, 110.
 */
const NONE = Number.MAX_VALUE;
// For a combination the volume decides whether an ask of 0 is real: with 3 lots it is the price,
// with none and no last price the result is NaN. The middle of 99 and 102 is 100.5, which becomes
// 101 at a tick of 1.
test.each([
  ['opponent', 'buy', quote(100, 99, 101), future, 101],
  ['opponent', 'sell', quote(100, 99, 101), future, 99],
  ['opponent', 'buy', quote(110, 110, NONE), future, 110],
  ['opponent', 'buy', quote(0, 99, 0), future, 0],
  ['opponent', 'buy', quote(0, -5, 0, { lastPrice: undefined }), combination, Number.NaN],
  ['last', 'buy', quote(0, -5, 3), combination, 0],
  ['opponent', 'buy', quote(0, -5, 0, { askVolume1: 3 }), combination, 0],
  ['queue', 'buy', quote(100, 0, 101), future, 0],
  ['queue', 'sell', quote(100, 0, 101), future, 101],
  ['last', 'buy', quote(100, 99, 101), future, 100],
  ['mid', 'buy', quote(100, 99, 102), future, 101],
  ['mid', 'buy', quote(100, 99, 0), future, 100],
] as const)('the price "%s" to %s at %o', (mode, side, market, productClass, price) => {
  // toBe compares with Object.is, so the expected NaN matches.
  expect(resolveTopOrderPrice(side, mode, market, 1, productClass)).toBe(price);
});

describe('the ladder', () => {
  const rowsOf = (market: CombinationQuote, change = {}) =>
    buildLadderRows({ centerPrice: 100, tick: 1, market, rowCount: 7, productClass: future, ...change });

  it('is centred on the last price, a combination also on its book', () => {
    // The book of a future does not stand in for its missing last price.
    expect(resolveLadderCenterPrice(quote(0, 99, 101), future)).toBeUndefined();
    expect(resolveLadderCenterPrice(undefined, future)).toBeUndefined();
    const untraded = { lastPrice: undefined };
    expect(resolveLadderCenterPrice(quote(0, -5, 0, untraded), combination)).toBe(-5);
    // Halfway between -5 and -2; with the bid alone, as above, the bid itself is the centre.
    expect(resolveLadderCenterPrice(quote(0, -5, -2, untraded), combination)).toBe(-3.5);
    // Its legs stand at the same price.
    expect(resolveLadderCenterPrice(quote(0, -5, 3), combination)).toBe(0);
  });

  it('takes buys below and sells above the last price, and joins either queue', () => {
    // The book is crossed on purpose: the bid at 101 lies above the last price and the ask at 99
    // below it. Only this shows that a queue may be joined on the wrong side of the last price,
    // while the last price's own row takes neither order.
    const rows = rowsOf(quote(100, 101, 99));
    expect(rows.map(({ price }) => price)).toEqual([103, 102, 101, 100, 99, 98, 97]);
    expect(rows.map(({ canBuyLimit }) => canBuyLimit)).toEqual([false, false, true, false, true, true, true]);
    expect(rows.map(({ canSellLimit }) => canSellLimit)).toEqual([
      true,
      true,
      true,
      false,
      true,
      false,
      false,
    ]);
    expect(rows.filter(({ isCurrent }) => isCurrent)).toHaveLength(1);
    // Without a last price there is nothing to tell buys from sells, so no row takes an order
    // although both queues exist.
    const blind = rowsOf(quote(0, 99, 101));
    expect(blind.some(({ canBuyLimit, canSellLimit }) => canBuyLimit || canSellLimit)).toBe(false);
  });

  it('shows the book up to the first level that is missing', () => {
    // The missing second bid ends that side, so the 7 lots at 97 stay hidden. The larger ask of 20
    // lots sets the scale: it gets ratio 1, the 10 lots at 101 get 0.5.
    const deep = quote(100, 99, 101, {
      bidPrice2: 0,
      bidPrice3: 97,
      bidVolume3: 7,
      askPrice2: 102,
      askVolume2: 20,
    });
    const rows = rowsOf(deep);
    expect(rows.map(({ buyVolume }) => buyVolume ?? 0)).toEqual([0, 0, 0, 0, 5, 0, 0]);
    expect(rows.map(({ sellVolumeRatio }) => sellVolumeRatio)).toEqual([0, 1, 0.5, 0, 0, 0, 0]);
    expect(rows[1]?.sellDepth).toBe(1);
  });

  it('prices its rows without residue', () => {
    // Three steps of 0.2 add up to 0.6000000000000001 in floating point; unrounded, the top row
    // would not match the last price.
    expect(rowsOf(quote(0.6, 0, 0), { centerPrice: 0, tick: 0.2 })[0]).toMatchObject({
      price: 0.6,
      isCurrent: true,
    });
  });
});

describe('the view of the ladder', () => {
  const view = (scroll: number) =>
    resolveLadderViewport({
      anchorPrice: 100,
      tick: 1,
      scroll,
      viewHeight: 300,
      rowHeight: 30,
      rowCount: 101,
    });

  it('shows the rows that can be seen', () => {
    // A scroll of 1500 over rows of 30 starts at row 50, the middle of 101 and thus the anchor
    // price. Ten rows fit into 300, down to 91.
    expect(view(1500)).toMatchObject({ firstRow: 50, lastRow: 59, topPrice: 100, bottomPrice: 91 });
    expect(view(99_999)?.lastRow).toBe(100);
    expect(view(Number.NaN)).toBeNull();
  });

  it.each([
    [95, false],
    [98, true],
    [93, true],
    [120, true],
  ])('has to follow a price of %d: %s', (price, follows) => {
    // The margin is two rows: 98 lies two below the top price of 100 and 93 two above the bottom
    // one of 91, so both count as near. A price out of view does as well.
    expect(isLadderPriceNearViewportEdge(view(1500), price, 1, 2)).toBe(follows);
  });
});
