import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { openClientDesk, settle } from '../testing/client-desk';
import { UnconfirmedOrders } from './unconfirmed-orders';

const input: PlaceOrderInput = {
  clientOrderId: 'mine',
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  direction: 'SHORT',
  offset: 'OPEN',
  price: 3500,
  volume: 2,
};

async function placeUnheard() {
  const desk = openClientDesk();
  const { client, store, emitter } = desk;
  store.updateTradingDay('20260105');
  new UnconfirmedOrders(emitter, store, () => {});
  void client.placeOrder(input);
  await settle();
  const rows = () => store.getState().orders.map(({ clientOrderId, status }) => [clientOrderId, status]);
  const logIn = (sessionGeneration: number) => {
    store.updateLoginStatus(true, false);
    const details = { bootstrapRevision: 1, refreshInstrumentCatalog: false };
    emitter.emit('bootstrapCompleted', { sessionGeneration, ...details });
    emitter.emit('ordersQueried');
  };
  return { ...desk, rows, logIn };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('shows an order that nobody speaks of after three seconds, until the broker names it', async () => {
  const { rows, store, emitter, client, requestsOf } = await placeUnheard();
  await vi.advanceTimersByTimeAsync(2900);
  expect(rows()).toEqual([]);
  await vi.advanceTimersByTimeAsync(100);
  expect(store.getState().orders).toMatchObject([
    { instrumentId: 'rb2610', exchangeId: 'SHFE', direction: 'SHORT', volume: 2, status: 'UNKNOWN' },
  ]);
  emitter.emit('ordersQueried');
  expect(rows()).toEqual([['mine', 'UNKNOWN']]);
  const { orderId, clientOrderId } = store.getState().orders[0]!;
  await client.cancelOrder({ orderSysId: '', orderId, clientOrderId });
  expect(requestsOf('order.cancel')[0]?.data).toMatchObject({ client_order_id: 'mine', order_sys_id: '' });

  const order = sampleOrder({ clientOrderId: 'mine' });
  store.upsertOrder(order);
  emitter.emit('orderUpdated', { order, eventSource: 'query' });
  expect(rows()).toEqual([['mine', 'SUBMITTED']]);
});

it('shows it at once when the link breaks, and after the next login that it never arrived', async () => {
  const { rows, store, emitter, logIn } = await placeUnheard();
  emitter.emit('connectionChanged', { status: 'disconnected', message: '' });
  expect(rows()).toEqual([['mine', 'UNKNOWN']]);
  store.resetTradingSession();
  emitter.emit('sessionExpired');
  logIn(2);
  expect(rows()).toEqual([['mine', 'NOT_ARRIVED']]);
  store.updateTradingDay('20260106');
  emitter.emit('ordersQueried');
  expect(rows()).toEqual([]);
});

it('shows no row for an order that is refused', async () => {
  const { rows, acknowledge } = await placeUnheard();
  acknowledge('order.new', { success: false });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(rows()).toEqual([]);
});
