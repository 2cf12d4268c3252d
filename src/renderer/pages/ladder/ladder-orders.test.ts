/*
 * Holds the rules that stand between the quick-order form and an order: which stored settings are
 * believed, which price an order gets, and when a repeated order keeps its name. The functions are
 * called directly with plain values, so nothing is rendered, and each row of a table is one whole
 * case.
 */
import { describe, expect, it } from 'vitest';
import { CloseIntents } from './close-intents';
import { fitOffset, patchLadderConfig, readLadderConfig } from './ladder-config';
import { resolveQuickPrice, stepManualPrice } from './quick-price';

describe('what is stored', () => {
  it('reads as the default where it makes no sense', () => {
    const stored = { volume: 2.5, offset: 'SOON', timeInForce: 'GTC', priceMode: 1, skipOrderConfirm: 'yes' };
    expect(readLadderConfig(stored)).toEqual({
      selectedInstrumentId: '',
      volume: 1,
      priceMode: 'opponent',
      offset: 'OPEN',
      hedgeFlag: 'SPECULATION',
      timeInForce: 'GFD',
      skipOrderConfirm: false,
    });
    // The patch is compared with what is stored, not with what is read: 2.5 lots already read as
    // 1, yet setting 1 is a change. The other senseless values stay as they were.
    expect(patchLadderConfig(stored, { volume: 1 })).toEqual({ ...stored, volume: 1 });
    expect(patchLadderConfig({ volume: 1 }, { volume: 1 })).toBeUndefined();
  });

  it.each([
    ['CLOSE', 'SHFE', '1', undefined],
    ['CLOSETODAY', 'SHFE', '1', 'CLOSETODAY'],
    ['CLOSETODAY', 'DCE', '1', undefined],
    ['AUTO_TODAY_FIRST', 'DCE', '1', 'AUTO_TODAY_FIRST'],
    ['AUTO_YESTERDAY_FIRST', 'DCE', '1', undefined],
    ['AUTO_TODAY_FIRST', 'DCE', '3', undefined],
    ['CLOSE', '', '', 'CLOSE'],
  ] as const)('%s fits %s, class %s, as %s', (offset, exchange, productClass, fitting) => {
    expect(fitOffset(offset, exchange, productClass)).toBe(fitting);
  });
});

describe('a quick order', () => {
  const market = {
    instrumentId: 'x',
    lastPrice: 100,
    volume: 9,
    bidPrice1: 99,
    bidVolume1: 5,
    askPrice1: 101,
    askVolume1: 5,
  };
  const ask = (fields: object = {}, productClass = '1', manualPrice?: number) => ({
    manualPrice,
    productClass,
    tick: 1,
    market: { ...market, ...fields },
  });
  // CTP sends the largest double for a price that does not exist, so it must never be taken for a
  // real ask.
  const noSellers = { askPrice1: Number.MAX_VALUE, askVolume1: 0 };

  it.each([
    ['meets the other side', ask(), 101],
    ['queues at the limit where nobody sells', ask(noSellers), 100],
    ['never takes the last price of a combination', ask(noSellers, '3'), undefined],
    ['goes below 0 for a combination', ask({ askPrice1: -15 }, '3'), -15],
    ['has the price that was set', ask({}, '1', 95), 95],
    ['has none between two steps', ask({}, '1', 95.5), undefined],
    ['has none before the market', { ...ask(), market: undefined }, undefined],
  ])('%s', (_what, question, price) => {
    expect(resolveQuickPrice('buy', question)?.price).toBe(price);
  });

  it('begins its own price at the market and moves on by steps', () => {
    // The first step lands on the market itself, 101 being the best ask and 99 the best bid. Only
    // a price that is already set moves by a tick, as from 101 to 102.
    expect(stepManualPrice(1, ask())).toBe(101);
    expect(stepManualPrice(-1, ask())).toBe(99);
    expect(stepManualPrice(1, ask({}, '1', 101))).toBe(102);
    expect(stepManualPrice(1, ask(noSellers))).toBeUndefined();
  });
});

it('an order that may have gone out is sent again under its name, a new one under another', () => {
  const intents = new CloseIntents();
  const first = intents.idFor('sell', 100);
  expect(intents.idFor('sell', 100)).toBe(first);
  intents.settle(first);
  const second = intents.idFor('sell', 100);
  expect(second).not.toBe(first);
  // The callback says that `second` is used up, which forces a new name though nobody has settled
  // it.
  const third = intents.idFor('sell', 100, (name) => name === second);
  expect(third).not.toBe(second);
  expect(intents.idFor('buy', 100)).not.toBe(second);
});
