import { describe, expect, it } from 'vitest';
import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { feeOf, marginRateOf } from '../contracts/charges';
import type { Spread } from '../contracts/contract';
import { contracts, future, MORNING, option, outright } from '../testing/contracts';
import { bookFill, type Fill } from './book-fill';
import { marketPriceOf } from './conditional-order';
import { openLedger } from './funds';
import type { Holding, Lot } from './holdings';
import { marginOfLot, totalMargin } from './margin';
import { reachableLevels, serveRestingOrder, takeLevels } from './matching';
import type { OrderTerms } from './order';
import { findExchangeRefusal } from './order-checks';
import { checkNextOrder } from './order-counts';
import { findSpreadPositions } from './spread-positions';

const book = {
  bids: [
    { price: 99, volume: 4 },
    { price: 98, volume: 10 },
  ],
  asks: [
    { price: 101, volume: 3 },
    { price: 102, volume: 5 },
  ],
};

describe('matching', () => {
  type Terms = Pick<OrderTerms, 'side' | 'priceType' | 'price' | 'volume' | 'timeInForce'>;
  const buy: Terms = { side: 'BUY', priceType: 'LIMIT', price: 101, volume: 2, timeInForce: 'GFD' };

  it.each<[string, Partial<Terms>, string]>([
    ['what is offered at its price', {}, '2@101'],
    ['no more than is offered', { volume: 9 }, '3@101'],
    ['better prices first', { price: 105, volume: 6 }, '3@101 3@102'],
    ['nothing below the offers', { price: 100 }, ''],
    ['all or nothing', { timeInForce: 'FOK', price: 102, volume: 9 }, ''],
    ['all, when there is enough', { timeInForce: 'FOK', price: 102, volume: 8 }, '3@101 5@102'],
    ['any price', { priceType: 'MARKET', price: 0, volume: 8 }, '3@101 5@102'],
    ['the best price alone', { priceType: 'BEST', price: 0, volume: 8 }, '3@101'],
    ['bids for a sale', { side: 'SELL', price: 98, volume: 5 }, '4@99 1@98'],
  ])('gives an order %s', (_name, changes, fills) => {
    const terms = { ...buy, ...changes };
    const taken = takeLevels(terms.volume, reachableLevels(terms, book), terms.timeInForce);
    expect(taken.map(({ price, volume }) => `${volume}@${price}`).join(' ')).toBe(fills);
  });

  it.each([
    ['waits behind those who came first', { last: 99, lots: 3 }, { volume: 0, queueAhead: 1 }],
    ['gets what they leave', { last: 99, lots: 6 }, { volume: 2, queueAhead: 0 }],
    ['gets everything once the price has passed it', { last: 98, lots: 50 }, { volume: 5, queueAhead: 0 }],
    ['gets nothing while others pay more', { last: 100, lots: 50 }, { volume: 0, queueAhead: 4 }],
  ])('a resting order %s', (_name, { last, lots }, served) => {
    const order = { side: 'BUY', price: 99, queueAhead: 4, remaining: 5 } as const;
    expect(serveRestingOrder(order, { ...book, last }, lots)).toEqual(served);
  });
});

it('prices a stop order by the market, for a spread also at 0 and below', () => {
  const spread = { last: 2, bids: [{ price: -4, volume: 1 }], asks: [{ price: 0, volume: 1 }] };
  const prices = (side: 'BUY_STP' | 'SELL_STP', quote: typeof spread) =>
    (['opponent', 'queue', 'mid', 'last'] as const).map((mode) => marketPriceOf(side, mode, quote, 2));
  expect(prices('SELL_STP', spread)).toEqual([-4, 0, -2, 2]);
  expect(prices('BUY_STP', spread)).toEqual([0, -4, -2, 2]);
  expect(prices('SELL_STP', { ...spread, bids: [] })).toEqual([2, 0, 2, 2]);
});

it.each<[string, Partial<OrderTerms>, string | undefined]>([
  ['IF2701', { price: 0.2 * 25001 }, undefined],
  ['IF2701', { price: 5000.3 }, '价格非最小单位倍数'],
  ['IF2701', { price: 5500.2 }, '价格超出涨停板'],
  ['IF2701', { price: 4499.8 }, '价格跌破跌停板'],
  ['IF2701', { volume: 21 }, '报单手数超过最大下单量20手'],
  ['IF2701', { priceType: 'MARKET', volume: 11 }, '报单手数超过最大下单量10手'],
  ['rb2705', { priceType: 'MARKET' }, '不支持的价格类型'],
])('the exchange checks an order in %s: %j', (id, changes, refusal) => {
  const terms = { priceType: 'LIMIT', price: 5000, volume: 1, ...changes } as const;
  const limits = { lower: 4500, upper: 5500 };
  expect(findExchangeRefusal(terms, outright(id), true, limits)).toBe(refusal);
  expect(findExchangeRefusal(terms, outright(id), false, limits)).toBe('当前状态禁止此项操作');
});

describe('a position', () => {
  const lots: readonly Lot[] = [
    { volume: 3, openPrice: 90, basis: 95, isToday: false },
    { volume: 2, openPrice: 100, basis: 100, isToday: true },
  ];

  it.each<[string, Offset, Direction, number, string, number]>([
    ['rb2705', 'CLOSETODAY', 'LONG', 2, '3 earlier', 20 * 10],
    ['rb2705', 'CLOSE', 'LONG', 2, '1 earlier, 2 today', 30 * 10],
    ['rb2705', 'CLOSETODAY', 'LONG', 3, 'refused', 0],
    ['m2705', 'CLOSE', 'LONG', 4, '1 today', (3 * 15 + 10) * 10],
    ['m2705', 'CLOSE', 'SHORT', 5, 'none', (3 * -15 - 2 * 10) * 10],
  ])('in %s: %s of a %s one, %i lots, leaves %s', (contractId, offset, side, volume, left, profit) => {
    const contract = outright(contractId);
    const held: Holding = { contractId, side, hedgeFlag: 'SPECULATION', lots, revision: 1 };
    const orderSide = side === 'LONG' ? 'SELL' : 'BUY';
    const fill: Fill = { contract, side: orderSide, offset, hedgeFlag: 'SPECULATION', price: 110, volume };
    const book = () => bookFill([held], openLedger(0), fill, 2);
    if (left === 'refused') {
      expect(book).toThrow('too few');
      return;
    }
    const { holdings, ledger } = book();
    const rest = holdings[0]?.lots.map((lot) => `${lot.volume} ${lot.isToday ? 'today' : 'earlier'}`);
    expect([rest?.join(', ') ?? 'none', ledger.closeProfit]).toEqual([left, profit]);
  });

  it('in options moves the premium at once, and no profit', () => {
    const contract = option('m2705-C-2800');
    const fill: Fill = { contract, side: 'SELL', offset: 'OPEN', hedgeFlag: 'HEDGE', price: 80, volume: 3 };
    const { ledger } = bookFill([], openLedger(0), fill, 1);
    expect(ledger).toMatchObject({
      premium: 80 * 10 * 3,
      closeProfit: 0,
      commission: 3 * feeOf(contract, 80, false),
    });
  });
});

describe('margin', () => {
  const position = (id: string, side: Direction, volume: number) => {
    const contract = outright(id);
    return { contract, side, volume, margin: volume * marginOfLot(contract, side, 3000, 0) };
  };
  const lotOf = (id: string) => 3000 * 10 * marginRateOf(outright(id));

  it('is charged for the larger side where the exchange says so, and for both where it does not', () => {
    const steel = [position('rb2705', 'LONG', 5), position('rb2710', 'SHORT', 3)];
    const meal = [position('m2705', 'LONG', 5), position('m2709', 'SHORT', 3)];
    expect(totalMargin(steel, 0)).toBeCloseTo(5 * lotOf('rb2705'));
    expect(totalMargin(meal, 0)).toBeCloseTo(8 * lotOf('m2705'));
  });

  it('of a short option falls with its distance from the money, down to a floor', () => {
    const callMargin = (underlying: number) =>
      marginOfLot(option('m2705-C-2800'), 'SHORT', 20, underlying) / 10 - 20;
    const rate = marginRateOf(future('m2705'));
    expect(callMargin(2900)).toBeCloseTo(2900 * rate);
    expect(callMargin(2700)).toBeCloseTo(2700 * rate - 50);
    expect(callMargin(2000)).toBeCloseTo((2000 * rate) / 2);
  });

  it('pairs two months into a spread, each lot once', () => {
    const lots = (volume: number, price: number) => [
      { volume, openPrice: price, basis: price + 1, isToday: false },
    ];
    const holding = (contractId: string, side: Direction, volume: number, price: number): Holding => ({
      contractId,
      side,
      hedgeFlag: 'SPECULATION',
      revision: 1,
      lots: lots(volume, price),
    });
    const spreads = [...contracts.ofProduct(future('m2705').product, MORNING).values()].filter(
      (contract): contract is Spread => contract.kind === 'spread',
    );
    const holdings = [
      holding('m2705', 'SHORT', 7, 2700),
      // Two of these are covered by their own opposite.
      holding('m2709', 'LONG', 6, 2750),
      holding('m2709', 'SHORT', 2, 2760),
    ];
    const [found, ...others] = findSpreadPositions(holdings, spreads);
    expect(found).toMatchObject({ side: 'SHORT', volume: 4, openPrice: -50 });
    expect([found?.spread.id, others]).toEqual(['SP m2705&m2709', []]);

    // Bought apart before and after the spread: neither changes what that has cost.
    const near = holding('m2705', 'SHORT', 7, 2700);
    const spreadLot = { ...near.lots[0]!, volume: 4, openPrice: 2710, spreadId: 'SP m2705&m2709' };
    const [own] = findSpreadPositions(
      [{ ...near, lots: [...near.lots, spreadLot, ...lots(3, 2790)] }, ...holdings.slice(1)],
      spreads,
    );
    expect(own).toMatchObject({ volume: 4, openPrice: -40 });
  });
});

it('warns before the order that reaches a limit', () => {
  const limit = (indicator: 'order_count' | 'otr', threshold: number) =>
    ({ contractId: 'rb2705', indicator, op: '>=', threshold }) as const;
  const counts = { orders: 9, cancels: 3, trades: 4 };
  const checks = checkNextOrder([limit('order_count', 10), limit('otr', 3)], 'rb2705', counts);
  expect(checks.map(({ current, predicted, isReached }) => [current, predicted, isReached])).toEqual([
    [9, 10, true],
    [2, 2.25, false],
  ]);
});
