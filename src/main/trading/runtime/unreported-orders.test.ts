import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { AutoParent } from '@/ctp-trading/records/auto-parent';
import type { Order } from '@/ctp-trading/records/order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { openClientDesk, settle } from '../testing/client-desk';
import { UnreportedOrders } from './unreported-orders';

const input: PlaceOrderInput = {
  ...{ clientOrderId: 'mine', instrumentId: 'rb2610', exchangeId: 'SHFE' },
  ...{ direction: 'LONG', offset: 'OPEN', price: 3500, volume: 1 },
};

function openDesk() {
  const desk = openClientDesk();
  const { client, emitter, store } = desk;
  new UnreportedOrders(emitter, store, (order) => client.cancelReported(order));
  const report = (fields: Partial<Order>) => {
    const order = sampleOrder({ orderSysId: '8', clientOrderId: 'mine', ...fields });
    store.upsertOrder(order);
    emitter.emit('orderUpdated', { order, eventSource: 'realtime' });
  };
  const cancelled = () => desk.requestsOf('order.cancel').map(({ data }) => data.client_order_id);
  return { ...desk, report, cancelled };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('"cancel all" keeps an order back that is still being checked', async () => {
  const { client, holdChecks, passCheck, requestsOf } = openDesk();
  holdChecks();
  const placed = client.placeOrder(input);
  await settle();
  client.cancelAll();
  passCheck(requestsOf('order.inforate.check')[0]!.reqId);
  expect(await placed).toBeNull();
  expect(requestsOf('order.new')).toEqual([]);
});

it('"cancel all" cancels an order that is reported afterwards, once', async () => {
  const { client, report, cancelled } = openDesk();
  void client.placeOrder(input);
  await settle();
  client.cancelAll();
  expect(cancelled()).toEqual([]);
  report({ orderSysId: '' });
  report({});
  report({ status: 'PART_FILLED', volumeTraded: 1 });
  report({ orderSysId: '9', clientOrderId: 'later' });
  expect(cancelled()).toEqual(['mine']);
});

it('"cancel all" cancels the new order of a replacement that is under way', async () => {
  const { client, report, cancelled } = openDesk();
  const newOrder = { ...input, offset: 'CLOSE' } as const;
  void client.replaceCloseOrders({ cancelOrderIds: ['7'], newOrder, replacementClientOrderId: 'mine' });
  client.cancelAll();
  report({ offset: 'CLOSE' });
  expect(cancelled()).toEqual(['mine']);
});

it('"cancel all" cancels all parts of an automatic order', async () => {
  const { client, emitter, store, report, cancelled } = openDesk();
  const { offset: _gatewayChooses, ...terms } = input;
  void client.placeOrder({ ...terms, openCloseMode: 'AUTO_TODAY_FIRST', parentIntentId: 'ticket' });
  await settle();
  client.cancelAll();
  report({});
  report({ orderSysId: '9', clientOrderId: 'part' });
  const parent = {
    parentId: 'ticket',
    closeItems: [{ clientOrderId: 'mine' }],
    openItem: { clientOrderId: 'part' },
  } as unknown as AutoParent;
  store.upsertAutoParent(parent);
  emitter.emit('autoParentUpdated', { parent });
  expect(cancelled()).toEqual(['mine', 'part']);
});
