/*
 * Drives a `LadderView` without a canvas, through made-up quotes, pointer positions and times. The
 * view knows the market it was told of last and the picture it composed last, and clicks go by the
 * picture. So a test calls `compose` after `takeMarket` where the new prices are to count. The
 * times given to `compose` and `click` are milliseconds on one clock.
 */
import { describe, expect, it } from 'vitest';
import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { clampScroll, scrollToCenter } from './ladder-layout';
import { LadderView } from './ladder-view';

const quote = (last: number, bid = last - 1, ask = last + 1) => ({
  instrumentId: 'rb2610',
  lastPrice: last,
  volume: 9,
  bidPrice1: bid,
  bidVolume1: 5,
  askPrice1: ask,
  askVolume1: 5,
});
/**
 * The view is 300 wide, so its halves meet at 150: buying is on the left, selling on the right.
 */
const LEFT = 50;
const RIGHT = 250;
/** Row 50, the middle one, lies at 270 to 300. */
const rowAt = (price: number, center = 100) => 285 + (center - price) * 30;

function open(last = 100, terms = {}) {
  const view = new LadderView({ tick: 1, productClass: PRODUCT_CLASS.future, ...terms });
  view.resize(300, 600);
  view.takeMarket(quote(last));
  view.compose(0);
  // Ten seconds after the first picture, far beyond the 300 ms in which a click counts as sudden.
  const click = (x: number, y: number, at = 10_000) => view.click({ x, y }, at);
  return { view, click };
}

it('begins with the middle row just above the middle of the view', () => {
  // The strip is 101 × 30 = 3030 high: 1515 + 15 - 300 = 1230. A view of 4000 shows it whole, and
  // one of 600 can scroll to 2430 at most.
  expect(scrollToCenter(600)).toBe(1230);
  expect(scrollToCenter(4000)).toBe(0);
  expect(clampScroll(9999, 600)).toBe(2430);
});

it.each([
  [103, LEFT, 'BUY_STP'],
  [103, RIGHT, 'LIMIT_SELL'],
  [97, LEFT, 'LIMIT_BUY'],
  [97, RIGHT, 'SELL_STP'],
  [100, LEFT, undefined],
])('at %d and x %d a click asks for %s', (price, x, action) => {
  const { click } = open();
  expect(click(x, rowAt(price))).toEqual(action && { action, price, isSudden: false });
});

it('is no click to let go on another row or side than was pressed, wherever the prices have gone', () => {
  const { view, click } = open();
  view.press({ x: LEFT, y: rowAt(97) });
  expect([click(RIGHT, rowAt(97)), click(LEFT, rowAt(96))]).toEqual([undefined, undefined]);
  expect(click(LEFT + 20, rowAt(97) + 10)).toMatchObject({ action: 'LIMIT_BUY', price: 97 });
  view.takeMarket(quote(120));
  view.compose(1);
  // The press is remembered as a place on the screen, not as a price: the same row, three below
  // the middle, now stands for 120 - 3 = 117.
  expect(click(LEFT, rowAt(97))).toMatchObject({ price: 117 });
});

it('takes a click for sudden when the ladder has only just come, in place of another contract’s', () => {
  const { click } = open();
  expect(click(LEFT, rowAt(97), 299)?.isSudden).toBe(true);
  expect(click(LEFT, rowAt(97), 300)?.isSudden).toBe(false);
});

it('draws nothing before there is a price', () => {
  const { view, click } = open(0);
  expect(view.compose(0)).toBeUndefined();
  expect(click(LEFT, 100)).toBeUndefined();
});

describe('when the market runs to the edge', () => {
  it('follows, unless the user has scrolled and the pointer is still there', () => {
    const { view } = open();
    // Rows 41 to 60 are in view, prices 109 to 90. With a margin of two rows the ladder follows
    // from 107 up or 92 down, so 106 leaves it in place.
    expect(view.takeMarket(quote(106))).toBe(false);
    expect(view.takeMarket(quote(107))).toBe(true);
    view.scrollBy(30);
    expect(view.takeMarket(quote(150))).toBe(false);
    view.leave();
    expect(view.takeMarket(quote(150))).toBe(true);
  });

  it('a click means the price that was seen, not the one that is about to be drawn', () => {
    const { view, click } = open();
    view.takeMarket(quote(120));
    expect(click(LEFT, rowAt(97))).toMatchObject({ action: 'LIMIT_BUY', price: 97 });
    view.compose(1);
    expect(click(LEFT, rowAt(97))).toMatchObject({ action: 'LIMIT_BUY', price: 117 });
  });

  it('a click too soon after another order came under the pointer is told from others', () => {
    const { view, click } = open();
    view.movePointer({ x: RIGHT, y: rowAt(103) });
    view.takeMarket(quote(101));
    view.compose(1000);
    // Limit to sell at 103 before and after, so the quote of 101 starts no new waiting time.
    expect(click(RIGHT, rowAt(103), 1001)?.isSudden).toBe(false);
    // The price stays, but what was a limit to sell above the market is a stop below it now.
    view.takeMarket(quote(105));
    view.compose(2000);
    expect(click(RIGHT, rowAt(103), 2299)).toEqual({ action: 'SELL_STP', price: 103, isSudden: true });
    expect(click(RIGHT, rowAt(103), 2300)?.isSudden).toBe(false);
    // Past the edge, so the ladder centres on 140, and three rows above the middle now means 143.
    view.takeMarket(quote(140));
    view.compose(3000);
    // Made before the drawing, handled after it.
    expect(click(RIGHT, rowAt(103), 2999)).toMatchObject({ price: 143, isSudden: true });
  });
});
