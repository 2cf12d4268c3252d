import { expect, it } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { TicketLeg } from './ticket-draft';
import { describeUnmetLegs } from './unmet-legs';

const NONE = Number.MAX_VALUE;
const leg = (instrumentId: string, side: TicketLeg['side'], price: number) =>
  ({ instrumentId, side, price, priceStep: 1 }) as TicketLeg;
const quote = (instrumentId: string, bidPrice1: number, askPrice1: number) =>
  [instrumentId, { instrumentId, bidPrice1, askPrice1, bidVolume1: 1, askVolume1: 1 } as MarketTick] as const;

const SOLD = leg('C2', 'sell', 300);

it.each([
  ['both prices are met', leg('C1', 'buy', 657), [650, 657], [300, 305], undefined],
  ['none is met', leg('C1', 'buy', 652), [650, 657], [299, 305], undefined],
  ['the bought one has run away', leg('C1', 'buy', 652), [650, 657], [301, 305], 'C1 限价 652 低于卖一 657'],
  ['the sold one has', leg('C1', 'buy', 657), [650, 657], [290, 305], 'C2 限价 300 高于买一 290'],
  ['nobody sells', leg('C1', 'buy', 657), [650, NONE], [300, 305], 'C1 暂无卖价'],
  ['nobody buys', leg('C1', 'buy', 657), [650, 657], [0, 305], 'C2 暂无买价'],
  ['one has no price yet', leg('C1', 'buy', 0), [650, 657], [300, 305], undefined],
] as const)('tells what would trade alone when %s', (_name, bought, [bid, ask], [soldBid, soldAsk], text) => {
  const quotes = new Map([quote('C1', bid, ask), quote('C2', soldBid, soldAsk)]);
  expect(describeUnmetLegs([bought, SOLD], quotes)).toBe(text && `${text}，可能只成交其余合约`);
});

it('says nothing of a contract that nobody has quoted', () => {
  expect(describeUnmetLegs([leg('C1', 'buy', 1), SOLD], new Map([quote('C2', 300, 305)]))).toBeUndefined();
});
