import { describe, expect, it } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { Position } from '@/ctp-trading/records/position';
import { samplePosition } from '@/ctp-trading/testing/sample-records';
import {
  type BatchDraft,
  buildCloseBatchDraft,
  buildLockBatchDraft,
  buildReverseBatchDraft,
} from './batch-draft';
import { resolveBatchPlaceOrders } from './batch-orders';
import { type CloseVolumeSpec, parseCustomCloseVolume } from './close-volume';

const percent = (value: number): CloseVolumeSpec => ({ kind: 'percent', percent: value });
const lots = (volume: number): CloseVolumeSpec => ({ kind: 'custom', volume });
const noLimit = () => undefined;

const readOrders = ({ rows }: Pick<BatchDraft, 'rows'>) =>
  rows.map(({ direction, offset, volume }) => `${direction} ${offset} ${volume}`);

const held = (position: number, todayPosition: number, fields: Partial<Position> = {}) =>
  samplePosition({ position, todayPosition, ydPosition: position - todayPosition, ...fields });

describe('closing', () => {
  it.each<[string, Position, CloseVolumeSpec, string[]]>([
    ['today first', held(5, 3), percent(100), ['SHORT CLOSETODAY 3', 'SHORT CLOSEYESTERDAY 2']],
    ['a half, rounded up', held(5, 3), percent(50), ['SHORT CLOSETODAY 3']],
    ['at least one lot', held(3, 0), percent(10), ['SHORT CLOSEYESTERDAY 1']],
    ['no more than there is', held(5, 0), lots(7), ['SHORT CLOSEYESTERDAY 5']],
    ['in one order elsewhere', held(5, 3, { exchangeId: 'DCE' }), percent(100), ['SHORT CLOSE 5']],
    ['a short position by buying', held(5, 5, { posDirection: 'SHORT' }), lots(2), ['LONG CLOSETODAY 2']],
  ])('takes %s', (_case, position, spec, orders) => {
    expect(readOrders(buildCloseBatchDraft([position], noLimit, spec))).toEqual(orders);
  });

  it('splits what is too large for one order', () => {
    const draft = buildCloseBatchDraft([held(25, 25)], () => 10);
    expect(draft.rows.map(({ volume }) => volume)).toEqual([10, 10, 5]);
    expect(new Set(draft.rows.map(({ id }) => id)).size).toBe(3);
  });

  it('skips what gives no lots, and says why', () => {
    const draft = buildCloseBatchDraft([held(0, 0), held(5, 5)], noLimit, lots(0));
    expect(draft).toMatchObject({ rows: [], skippedCount: 2 });
    expect(draft.skipReasons).toEqual(['可平仓数量为 0', '按所选手数可平数量为 0']);
  });
});

it.each([
  ['12', 12],
  [' 3 ', 3],
  ['0', undefined],
  ['1.5', undefined],
  ['-2', undefined],
  ['全部', undefined],
])('reads "%s" as %s lots', (text, volume) => {
  expect(parseCustomCloseVolume(text)).toBe(volume);
});

describe('locking', () => {
  const long = held(5, 5, { positionRevision: 7, loginGeneration: 3 });
  const short = held(2, 2, { posDirection: 'SHORT', positionRevision: 8 });

  it('opens once against what both sides leave uncovered', () => {
    const draft = buildLockBatchDraft([long, short], [long, short], () => 2);
    expect(readOrders(draft)).toEqual(['SHORT OPEN 2', 'SHORT OPEN 1']);
    const [first, second] = draft.rows;
    expect(first?.lock).toMatchObject({
      protectedPositionSide: 'LONG',
      longPositionRevision: 7,
      shortPositionRevision: 8,
      loginGeneration: 3,
    });
    expect(second?.lock).toEqual(first?.lock);
    expect(draft.skippedCount).toBe(0);
  });

  it('skips both sides of what is covered', () => {
    const even = [held(2, 2), short];
    const draft = buildLockBatchDraft(even, even, noLimit);
    expect(draft).toMatchObject({ skippedCount: 2, skipReasons: ['当前净敞口已被反向持仓覆盖'] });
  });
});

describe('reversing', () => {
  const long = held(5, 5);
  const short = held(2, 2, { posDirection: 'SHORT' });
  const plan = {
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    hedgeFlag: 'SPECULATION',
    closeLegs: [{ direction: 'SHORT', offset: 'CLOSETODAY', volume: 5 }],
    openLegs: [{ direction: 'SHORT', offset: 'OPEN', volume: 5 }],
  } as never;

  it('takes one side of a contract: the first that can be reversed', () => {
    const all = buildReverseBatchDraft([long, short], () => ({ plan }), new Set());
    expect(readOrders(all)).toEqual(['SHORT CLOSETODAY 5', 'SHORT OPEN 5']);
    expect(all.skipReasons).toEqual(['同一合约投保只能同时反手一个方向']);
    const second = buildReverseBatchDraft([long, short], (row) => (row === short ? { plan } : {}), new Set());
    expect(second).toMatchObject({ reversePlans: [plan], skipReasons: ['无法反手'] });
  });
});

describe('prices', () => {
  const draft = buildCloseBatchDraft([held(5, 3), held(1, 1, { instrumentId: 'cu2610' })], noLimit);
  const quote = { lastPrice: 3500, bidPrice1: 3499, askPrice1: Number.MAX_VALUE } as MarketTick;
  const market = { getMarket: (id: string) => (id === 'rb2610' ? quote : undefined), getPriceTick: () => 1 };

  it('keep all orders back while one contract has none', () => {
    const result = resolveBatchPlaceOrders(draft.rows, 'opponent', market);
    expect(result).toEqual({ ok: false, unresolvedInstrumentIds: ['cu2610'] });
  });

  it('make limit orders for the day; an empty side of the book is none', () => {
    const rows = draft.rows.slice(0, 2);
    const result = resolveBatchPlaceOrders(rows, 'opponent', market);
    expect(
      result.ok && result.orders.map(({ input }) => [input.price, input.priceType, input.timeInForce]),
    ).toEqual([
      [3499, 'LIMIT', 'GFD'],
      [3499, 'LIMIT', 'GFD'],
    ]);
    expect(resolveBatchPlaceOrders(rows, 'queue', market)).toMatchObject({ ok: false });
  });
});
