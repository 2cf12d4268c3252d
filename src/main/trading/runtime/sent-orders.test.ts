import { describe, expect, it, vi } from 'vitest';
import type { Order } from '@/ctp-trading/records/order';
import type { TradingState, TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { type OrderAck, type OrderFailure, TradingEventEmitter } from '../events/trading-event-emitter';
import { mapOrderErrorDetail } from '../mapping/map-orders';
import { SentOrders } from './sent-orders';

const REFUSED = { status: 'CANCELED', statusMsg: '资金不足' } as const;

/** An order and the cancel of another one leave; then something happens, and the list of all orders comes in. */
function tell(
  happen: (emitter: TradingEventEmitter) => void,
  listed: readonly Order[],
  known: TradingStatePatch = {},
): string[] {
  const emitter = new TradingEventEmitter();
  const store = new TradingStore();
  const failures: OrderFailure[] = [];
  const orders = new SentOrders(emitter, store, () => {});
  emitter.on('orderError', (failure) => failures.push(failure));
  const send = (reqId: string, operation: 'new' | 'cancel', data: object) =>
    emitter.emit('orderRequestSent', {
      reqId,
      operation,
      parentId: 'ticket',
      orderDetail: mapOrderErrorDetail(data)!,
    });
  send('r1', 'new', { client_order_id: 'mine' });
  send('r2', 'cancel', { order_sys_id: ' 7', exchange_id: 'SHFE' });
  happen(emitter);
  store.setState({ ...known, orders: listed });
  emitter.emit('ordersQueried');
  emitter.emit('ordersQueried');
  orders.dispose();
  return failures.map(({ context, errorCode, message }) => `${context} ${errorCode ?? message}`);
}

const loseLink = (emitter: TradingEventEmitter) =>
  emitter.emit('connectionChanged', { status: 'disconnected', message: '' });
const loseSession = (emitter: TradingEventEmitter) => emitter.emit('sessionExpired');

const mine = (fields: Partial<Order> = {}) =>
  sampleOrder({ clientOrderId: 'mine', orderSysId: '8', status: 'SUBMITTED', ...fields });
const other = (fields: Partial<Order> = {}) =>
  sampleOrder({ clientOrderId: 'other', orderSysId: '7', status: 'CANCELED', ...fields });

describe('orders that were under way when the link or the session broke', () => {
  it.each<[string, (emitter: TradingEventEmitter) => void, Order[], string[]]>([
    ['stand after all', loseLink, [mine(), other()], []],
    ['never arrived', loseLink, [other()], ['OrderInsert ORDER_SUBMISSION_UNKNOWN']],
    ['were rejected', loseSession, [mine(REFUSED), other()], ['OrderRejected 下单失败: 资金不足']],
    [
      'were not cancelled',
      loseSession,
      [mine(), other({ status: 'PART_FILLED' })],
      ['OrderAction ORDER_CANCEL_UNKNOWN'],
    ],
    [
      'were not cancelled, as the trading front was lost',
      (emitter) => emitter.emit('traderDisconnected'),
      [mine(), other({ status: 'SUBMITTED' })],
      ['OrderAction ORDER_CANCEL_UNKNOWN'],
    ],
    [
      'were not cancelled, though twice asked for',
      (emitter) => {
        const orderDetail = mapOrderErrorDetail({ order_sys_id: ' 7', exchange_id: 'SHFE' })!;
        emitter.emit('orderRequestSent', { reqId: 'r3', operation: 'cancel', orderDetail });
        loseLink(emitter);
      },
      [mine(), other({ status: 'PART_FILLED' })],
      ['OrderAction ORDER_CANCEL_UNKNOWN'],
    ],
    [
      'were reported before',
      (emitter) => {
        emitter.emit('orderUpdated', { order: mine(), eventSource: 'realtime' });
        emitter.emit('orderUpdated', { order: other(), eventSource: 'realtime' });
        loseLink(emitter);
      },
      [],
      [],
    ],
    [
      'are refused when nobody waits any more',
      (emitter) => {
        loseSession(emitter);
        emitter.emit('orderAck', {
          reqId: 'r1',
          operation: 'new',
          success: false,
          errorCode: 'X',
        } as OrderAck);
      },
      [other()],
      ['OrderInsert X'],
    ],
    [
      'were not cancelled, though another exchange has ended one of that number',
      (emitter) => {
        emitter.emit('orderUpdated', { order: other({ exchangeId: 'DCE' }), eventSource: 'realtime' });
        loseLink(emitter);
      },
      [mine(), other({ status: 'SUBMITTED' })],
      ['OrderAction ORDER_CANCEL_UNKNOWN'],
    ],
    [
      'were not cancelled, though a fill was reported meanwhile',
      (emitter) => {
        emitter.emit('orderUpdated', { order: other({ status: 'PART_FILLED' }), eventSource: 'realtime' });
        loseLink(emitter);
      },
      [mine(), other({ status: 'PART_FILLED' })],
      ['OrderAction ORDER_CANCEL_UNKNOWN'],
    ],
    ['had no trouble at all', () => {}, [], []],
  ])('%s', (_case, happen, listed, expected) => {
    expect(tell(happen, listed)).toEqual(expected);
  });
});

it('what is in doubt when the user leaves the session is told as unknown', () => {
  const emitter = new TradingEventEmitter();
  const failures: OrderFailure[] = [];
  const store = new TradingStore();
  const orders = new SentOrders(emitter, store, () => {});
  emitter.on('orderError', (failure) => failures.push(failure));
  const orderDetail = mapOrderErrorDetail({ client_order_id: 'mine' })!;
  emitter.emit('orderRequestSent', { reqId: 'r1', operation: 'new', orderDetail });
  orders.reset();
  emitter.emit('orderRequestSent', { reqId: 'r2', operation: 'new', orderDetail });
  loseSession(emitter);
  orders.reset();
  // Reported after all, though no list has come since.
  emitter.emit('orderRequestSent', { reqId: 'r3', operation: 'new', orderDetail });
  loseSession(emitter);
  store.setState({ orders: [mine()] });
  orders.reset();
  orders.dispose();
  expect(failures).toMatchObject([{ errorCode: 'ORDER_SUBMISSION_UNKNOWN', orderDetail }]);
});

it('an order that the gateway has parted is not missed when its parts have ids of their own', () => {
  const parts = { closeItems: [], openItem: { clientOrderId: 'part' } };
  const autoParents = { ticket: parts } as unknown as TradingState['autoParents'];
  expect(tell(loseLink, [mine({ clientOrderId: 'part' }), other()], { autoParents })).toEqual([]);
});

it('a list is asked for when nothing comes of an order, and what it lacks is told', () => {
  vi.useFakeTimers();
  const emitter = new TradingEventEmitter();
  const failures: OrderFailure[] = [];
  const ask = vi.fn(() => emitter.emit('ordersQueried'));
  new SentOrders(emitter, new TradingStore(), ask);
  emitter.on('orderError', (failure) => failures.push(failure));
  emitter.emit('orderRequestSent', {
    reqId: 'r1',
    operation: 'new',
    orderDetail: mapOrderErrorDetail({ client_order_id: 'mine' })!,
  });
  vi.advanceTimersByTime(60_000);
  vi.useRealTimers();
  expect(ask).toHaveBeenCalledTimes(1);
  expect(failures).toMatchObject([{ errorCode: 'ORDER_SUBMISSION_UNKNOWN' }]);
});
