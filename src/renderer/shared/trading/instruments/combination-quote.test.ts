import { describe, expect, it } from 'vitest';
import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { MarketDataBus } from '../quotes/market-data-bus';
import { listedCombinationLegs, resolveStandardCombinationLegs } from './combination-legs';
import { readCombinationDisplayQuote } from './combination-quote';
import { isManualLadderOrderPrice, ladderOpponentAvailability } from './ladder-prices';
import {
  type CombinationQuote,
  syntheticCombinationBid,
  withSyntheticCombinationQuote,
} from './synthetic-quote';

const COMBO = 'SPD CY611&CY612';
const { combination, future, option } = PRODUCT_CLASS;

/** Prices with a volume behind them, as [last, bid, ask]. */
const tick = (instrumentId: string, [last, bid, ask]: readonly number[], fields: Partial<MarketTick> = {}) =>
  ({
    instrumentId,
    lastPrice: last,
    volume: 10,
    bidPrice1: bid,
    bidVolume1: 5,
    askPrice1: ask,
    askVolume1: 3,
    ...fields,
  }) as MarketTick;
const LEG1 = tick('CY611', [101, 100, 102]);
const LEG2 = tick('CY612', [119, 118, 120]);
/** As the front reports a combination that nobody has touched. */
const UNTOUCHED = tick(COMBO, [0, 0, 0], { volume: 0, bidVolume1: 0, askVolume1: 0 });

const pricesOf = (quote: CombinationQuote | undefined) =>
  quote && [quote.lastPrice, quote.bidPrice1, quote.askPrice1];

describe('legs', () => {
  it('are those of the code, where the catalogue lists both as futures', () => {
    const listed = new Map([
      ['CY611', { productClass: future }],
      ['CY612', { productClass: future }],
      ['CY701', { productClass: option }],
    ]);
    expect(listedCombinationLegs(COMBO, listed)).toEqual({
      leg1InstrumentId: 'CY611',
      leg1Ratio: 1,
      leg2InstrumentId: 'CY612',
      leg2Ratio: 1,
    });
    expect(listedCombinationLegs('SPD CY611&CY701', listed)).toBeUndefined();
    expect(listedCombinationLegs('SPD CY611&CY703', listed)).toBeUndefined();
  });

  it('give a price below 0 as readily as above, and none without both of theirs', () => {
    expect(syntheticCombinationBid(100, 5, 120, 3)).toEqual({ price: -20, volume: 3 });
    expect(syntheticCombinationBid(100, 5, 120, undefined)).toEqual({ price: -20, volume: 0 });
    expect(syntheticCombinationBid(100, 5, 0, 3)).toBeUndefined();
    expect(syntheticCombinationBid(Number.MAX_VALUE, 5, 120, 3)).toBeUndefined();
  });
});

describe('the quote shown', () => {
  const show = (ticks: readonly MarketTick[], ageMs = 0, productClass: string = combination) => {
    const bus = new MarketDataBus();
    bus.publishBatch(ticks);
    const legs = resolveStandardCombinationLegs(COMBO);
    const quote = readCombinationDisplayQuote(bus, COMBO, legs, productClass, Date.now() + ageMs);
    bus.dispose();
    return quote;
  };
  const OWN = tick(COMBO, [-17, -19, -16], { bidPrice2: -20 });

  it.each([
    ['its own book while that is live', [OWN, LEG1, LEG2], 4000, [-17, -19, -16]],
    ['the book of its legs after that', [OWN, LEG1, LEG2], 6000, [-17, -20, -16]],
    ['what its legs make of it before anybody trades', [UNTOUCHED, LEG1, LEG2], 0, [-18, -20, -16]],
    ['its legs alone', [LEG1, LEG2], 0, [-18, -20, -16]],
    [
      'one empty side as it is',
      [tick(COMBO, [0, -19, 0], { askVolume1: 0 }), LEG1, LEG2],
      0,
      [0, -19, undefined],
    ],
    ['nothing where there is nothing', [UNTOUCHED, LEG1], 0, undefined],
  ])('is %s', (_what, ticks, ageMs, prices) => {
    expect(pricesOf(show(ticks, ageMs))).toEqual(prices);
  });

  it('has one level where the legs make it', () => {
    expect(show([OWN, LEG1, LEG2])?.bidPrice2).toBe(-20);
    expect(show([OWN, LEG1, LEG2], 6000)?.bidPrice2).toBeUndefined();
  });

  it('is the same record where nothing is added', () => {
    expect(withSyntheticCombinationQuote(OWN, LEG1, LEG2)).toBe(OWN);
    expect(show([OWN], 6000, future)).toBe(OWN);
  });
});

describe('the ladder', () => {
  it.each([
    [3.05, 0.1, future, false],
    [3.1, 0.1, future, true],
    [0, 0.1, future, false],
    [-2, 0.5, combination, true],
    [0, 0.5, combination, true],
    [5, 0, future, false],
    [Number.NaN, 1, future, false],
  ])('takes %d on a tick of %d in class %s: %s', (price, priceTick, productClass, takes) => {
    expect(isManualLadderOrderPrice(price, priceTick, productClass)).toBe(takes);
  });

  it('knows whom an order would meet', () => {
    const noSellers = tick(COMBO, [0, -1, 0], { askVolume1: 0 });
    expect(ladderOpponentAvailability(undefined, future)).toBe(0);
    expect(ladderOpponentAvailability(LEG1, future)).toBe(3);
    expect(ladderOpponentAvailability(tick('CY611', [1, 1, Number.MAX_VALUE]), future)).toBe(2);
    expect(ladderOpponentAvailability(noSellers, combination)).toBe(2);
    expect(ladderOpponentAvailability({ ...noSellers, askVolume1: 1 }, combination)).toBe(3);
  });
});
