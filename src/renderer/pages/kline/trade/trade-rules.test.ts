import { describe, expect, it } from 'vitest';
import type { Order } from '@/ctp-trading/records/order';
import type { Position } from '@/ctp-trading/records/position';
import { sampleInstrument, sampleOrder, samplePosition } from '@/ctp-trading/testing/sample-records';
import { closeOnlyOptions } from '../../../shared/order-tickets/ticket/close-only';
import { layOutLabels } from './orders/label-layout';
import { buildChartOpenOrderGroups, createOpenOrderSelector, findMovableOrder } from './orders/order-groups';
import { createCloseTicket, createStopLoss, createTakeProfitTicket } from './position/position-orders';
import {
  buildChartPositionSummary,
  createHeldSelector,
  resolveChartPositionCloseAction,
  resolveChartPositionQuote,
} from './position/position-summary';
import { clampChartPositionProtectPrice } from './position/protection';
import { createStopOrderAt } from './stop-order-at';

describe('the orders on a chart', () => {
  it.each<[string, Partial<Order>, boolean]>([
    ['one with blanks about its contract', { instrumentId: ' rb2610 ' }, true],
    ['one of another contract', { instrumentId: 'rb2701' }, false],
    ['one that has ended', { status: 'CANCELED' }, false],
    ['one whose state is unknown', { status: 'UNKNOWN' }, false],
    ['one that the exchange has not numbered', { orderSysId: ' ' }, false],
    ['one without a price', { price: 0 }, false],
    ['one with nothing left', { volumeTraded: 5 }, false],
  ])('%s: %s', (_name, fields, isShown) => {
    expect(buildChartOpenOrderGroups([sampleOrder(fields)], 'rb2610')).toHaveLength(isShown ? 1 : 0);
  });

  it('share a line at one price, and move only alone', () => {
    const groups = buildChartOpenOrderGroups(
      [
        sampleOrder({ orderId: '2', volumeTraded: 2, status: 'PART_FILLED' }),
        sampleOrder({ orderId: '3', direction: 'SHORT' }),
        sampleOrder({ orderId: '4', price: 3510 }),
        sampleOrder({ orderId: '1' }),
      ],
      'rb2610',
    );
    const told = groups.map((group) => [
      ...[group.price, group.direction, group.remainingVolume, group.orders.map(({ orderId }) => orderId)],
      findMovableOrder(group)?.orderId,
    ]);
    expect(told).toEqual([
      [3510, 'LONG', 5, ['4'], '4'],
      [3500, 'LONG', 8, ['1', '2'], undefined],
      [3500, 'SHORT', 5, ['3'], '3'],
    ]);
  });

  it('are the same records while other contracts trade', () => {
    const select = createOpenOrderSelector('rb2610');
    const own = sampleOrder();
    const groups = select({ orders: [own] });
    expect(select({ orders: [sampleOrder({ instrumentId: 'cu2610' }), own] })).toBe(groups);
    expect(select({ orders: [{ ...own, volumeTraded: 1 }] })).not.toBe(groups);
  });
});

it.each<[string, number[], number | undefined, number[]]>([
  ['stay at their lines', [20, 60, 100], undefined, [20, 60, 100]],
  ['make way downwards', [20, 22, 100], undefined, [20, 46, 100]],
  ['move up from the foot', [150, 190, 195], undefined, [134, 174, 200]],
  [
    'run out of a band that is too low',
    [90, 90, 90, 90, 90, 90, 90, 90, 90],
    100,
    [0, 26, 52, 78, 104, 130, 156, 182, 208],
  ],
  ['keep away from the position', [98, 99, 101], 100, [48, 74, 126]],
  ['change sides when one is full', [30, 35, 38], 40, [14, 66, 92]],
])('labels %s', (_name, lines, reserved, labels) => {
  expect(layOutLabels(lines, { top: 0, bottom: 200 }, reserved)).toEqual(labels);
});

describe('the position on a chart', () => {
  const long = (fields: Partial<Position> = {}) =>
    samplePosition({ position: 10, openCost: 350_000, exchangeId: 'DCE', ...fields });
  const short = (fields: Partial<Position> = {}) =>
    long({ posDirection: 'SHORT', position: 3, openCost: 105_000, ...fields });

  it.each<[string, Position[], unknown[]]>([
    ['closes', [long()], ['SHORT', 'CLOSE', 10]],
    ['closes by its net lots', [long(), short()], ['SHORT', 'CLOSE', 7]],
    ['closes by kinds of lots', [short({ exchangeId: 'ine' })], ['LONG', 'AUTO_TODAY_FIRST', 3]],
    ['of several records is for the list', [long(), long({ hedgeFlag: 'HEDGE' })], ['多笔持仓']],
    ['of equal sides is none', [long(), short({ position: 10 })], []],
  ])('%s', (_name, held, told) => {
    const { candidate, reason } = resolveChartPositionCloseAction(held) ?? {};
    const told_ = candidate
      ? [candidate.direction, candidate.openCloseMode ?? candidate.offset, candidate.volume]
      : [reason].flatMap((text) => text?.match(/多笔持仓/)?.[0] ?? []);
    expect(told_).toEqual(told);
  });

  it.each(['DCE', 'SHFE'])('is protected by offsets that can be chosen there: %s', (exchangeId) => {
    const { candidate } = resolveChartPositionCloseAction([long({ exchangeId })])!;
    const held = { candidate: candidate!, productClass: '', priceStep: 1 };
    const { openCloseMode, offset } = createTakeProfitTicket(held, '', 3510);
    const offered = closeOnlyOptions(exchangeId).map(({ value }) => value);
    expect(offered).toContain(openCloseMode ?? offset);
    expect(offered).toContain(createStopLoss(held, 3490).offset);
  });

  it.each([
    ['LONG', 'sell', 3499, 'SELL_STP'],
    ['SHORT', 'buy', 3501, 'BUY_STP'],
  ] as const)(
    'is ended by orders of the other side, which open nothing: %s',
    (posDirection, side, price, stopSide) => {
      const { candidate } = resolveChartPositionCloseAction([long({ posDirection, hedgeFlag: 'HEDGE' })])!;
      const held = { candidate: candidate!, productClass: '', priceStep: 1 };
      const market = {
        ...resolveChartPositionQuote('rb2610', null, 3500)!,
        bidPrice1: 3499,
        askPrice1: 3501,
      };
      const close = (...[quote, last]: [typeof market?, number?]) => createCloseTicket(held, '', quote, last);
      const kept = { closeOnlyOffsets: true, hedgeFlag: 'HEDGE' };
      expect(close(market)).toMatchObject({ ...kept, quantity: 10, legs: [{ side, price }] });
      expect(close(undefined, 3500)).toMatchObject({ legs: [{ side, price: 3500 }] });
      expect(close()).toBeUndefined();
      expect(createStopLoss(held, 3490)).toMatchObject({ ...kept, volume: 10, side: stopSide });
    },
  );

  it('is the latest one, and the same list while others trade', () => {
    const select = createHeldSelector('rb2610');
    const own = long();
    const held = select({ positions: { own } });
    const others = { other: long({ instrumentId: 'cu2610' }), closed: short({ position: 0 }) };
    expect(select({ positions: { own, ...others } })).toBe(held);
    const traded = long({ position: 4 });
    expect(select({ positions: { own: traded } })).toEqual([traded]);
  });

  it('has no profit as long as a part of it is unknown', () => {
    const quote = resolveChartPositionQuote('rb2610', null, 3510);
    const sum = (held: Position[]) => buildChartPositionSummary(held, quote, [sampleInstrument()], []);
    expect(sum([long(), short()])).toMatchObject({ netPosition: 7, floatingProfit: 1000 - 300 });
    expect(sum([long(), short({ openCost: 0 })])).toMatchObject({ netPosition: 7, floatingProfit: null });
  });

  it.each([
    ['take-profit', 1, 3490, 3501],
    ['take-profit', 1, 3520, 3520],
    ['stop-loss', 1, 3520, 3499],
    ['take-profit', -1, 3520, 3499],
    ['stop-loss', -1, 3490, 3501],
  ] as const)('is protected on the right side: %s of %i lots at %i', (kind, net, price, kept) => {
    expect(clampChartPositionProtectPrice(kind, net, 3500, price, 1)).toBe(kept);
  });

  it('has no price below that of an option that is worth one step', () => {
    expect(clampChartPositionProtectPrice('stop-loss', 1, 0.5, 0.5, 0.5)).toBeUndefined();
    expect(clampChartPositionProtectPrice('take-profit', 1, 0.5, 0.5, 0.5)).toBe(1);
  });
});

it.each([
  ['buy', 3510, 3500, 'BUY_STP'],
  ['buy', 3500, 3500, undefined],
  ['sell', 3490, 3500, 'SELL_STP'],
  ['sell', 3510, 3500, undefined],
  ['buy', 3510, 0, undefined],
] as const)('who wants to %s at %s with the market at %s gets %s', (side, price, latest, stop) => {
  const contract = { instrumentId: 'rb2610', exchangeId: 'SHFE', productClass: '', tick: 1 };
  const order = createStopOrderAt(contract, side, price, latest);
  expect([order?.side, order?.offset]).toEqual([stop, stop && 'OPEN']);
});
