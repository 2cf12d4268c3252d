import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { AutoParent } from '@/ctp-trading/records/auto-parent';
import type { Order } from '@/ctp-trading/records/order';
import { ORDER_CANCEL_UNKNOWN, type PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { mapOrderErrorDetail } from '../mapping/map-orders';
import { openClientDesk, settle } from '../testing/client-desk';
import { UnwantedOrders } from './unwanted-orders';

const input: PlaceOrderInput = {
  clientOrderId: 'mine',
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  direction: 'LONG',
  offset: 'OPEN',
  price: 3500,
  volume: 1,
};

function openDesk(isOrderAckWaitEnabled = () => false) {
  const desk = openClientDesk({ isOrderAckWaitEnabled });
  const { client, emitter, store } = desk;
  const ask = vi.fn<(orders: readonly Order[]) => void>();
  let hasComeByHand = false;
  new UnwantedOrders(emitter, store, {
    cancel: (order) => client.cancelReported(order),
    isUnattended: () => !hasComeByHand,
    ask,
  });
  const comeByHand = () => {
    hasComeByHand = true;
  };
  const report = (fields: Partial<Order>) => {
    const { orderSysId = '8' } = fields;
    const order = sampleOrder({
      orderSysId,
      orderSysIdRaw: ` ${orderSysId}`,
      clientOrderId: 'mine',
      ...fields,
    });
    store.upsertOrder(order);
    emitter.emit('orderUpdated', { order, eventSource: 'realtime' });
  };
  const cancelled = () => desk.requestsOf('order.cancel').map(({ data }) => data.client_order_id);
  return { ...desk, report, cancelled, ask, comeByHand };
}

/** The last part opens. */
const autoParent = (...ids: readonly string[]) =>
  ({
    parentId: 'ticket',
    closeItems: ids.slice(0, -1).map((clientOrderId) => ({ clientOrderId })),
    openItem: { clientOrderId: ids.at(-1) },
  }) as unknown as AutoParent;

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('"cancel all" keeps an order back that is still being checked', async () => {
  const { client, holdChecks, passCheck, requestsOf } = openDesk();
  holdChecks();
  const placed = client.placeOrder(input);
  await settle();
  client.cancelAll();
  passCheck(requestsOf('order.inforate.check')[0]!.reqId);
  expect(await placed).toMatchObject({ success: false, errorMessage: '已全部撤单，新委托未发出' });
  expect(requestsOf('order.new')).toEqual([]);
});

it('"cancel all" cancels an order that is reported afterwards, once', async () => {
  const { client, report, cancelled } = openDesk();
  void client.placeOrder(input);
  await settle();
  client.cancelAll();
  expect(cancelled()).toEqual([]);
  report({ orderSysId: '', status: 'UNKNOWN' });
  report({ status: 'UNKNOWN' });
  report({});
  report({ status: 'PART_FILLED', volumeTraded: 1 });
  report({ orderSysId: '9', clientOrderId: 'later' });
  expect(cancelled()).toEqual(['mine']);
});

it('"cancel all" cancels an order whose report only repeats its reference', async () => {
  const { client, report, cancelled } = openDesk();
  void client.placeOrder(input);
  await settle();
  client.cancelAll();
  report({ orderSysId: '', orderRef: '7' });
  report({ orderRef: '7', clientOrderId: '7' });
  expect(cancelled()).toEqual(['mine']);
});

it('"cancel all" cancels the order of another terminal once it has its number, and no later one', () => {
  const { client, report, requestsOf } = openDesk();
  const theirs = { clientOrderId: '', orderRef: '7', sessionId: 5 };
  report({ ...theirs, orderSysId: '', status: 'UNKNOWN' });
  client.cancelAll();
  report({ ...theirs, orderSysId: '9', sessionId: 6 });
  report({ ...theirs, orderSysId: '10' });
  expect(requestsOf('order.cancel').map(({ data }) => data.order_sys_id)).toEqual([' 10']);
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
  // One part has not been sent yet; the order without an id is another terminal's.
  report({ orderSysId: '10', clientOrderId: '', sessionId: 5 });
  const parent = autoParent('mine', 'part', '');
  store.upsertAutoParent(parent);
  emitter.emit('autoParentUpdated', { parent });
  expect(cancelled()).toEqual(['mine', 'part']);
});

describe('an order that still works after "cancel all"', () => {
  const REFUSAL = { success: false, errorMessage: '拒绝' };
  const openWorking = (isOrderAckWaitEnabled?: () => boolean) => {
    const desk = openDesk(isOrderAckWaitEnabled);
    desk.report({});
    const fail = (errorCode: string) =>
      desk.emitter.emit('orderError', {
        context: 'OrderAction',
        message: '撤单失败',
        errorCode,
        orderDetail: mapOrderErrorDetail({ order_sys_id: ' 8', exchange_id: 'SHFE' })!,
      });
    return { ...desk, fail };
  };

  it('is cancelled again when its cancel was lost, but not for ever', () => {
    const { client, fail, cancelled } = openWorking();
    client.cancelAll();
    fail(ORDER_CANCEL_UNKNOWN);
    expect(cancelled()).toHaveLength(2);
    for (let times = 0; times < 5; times += 1) fail(ORDER_CANCEL_UNKNOWN);
    expect(cancelled()).toHaveLength(3);
  });

  /** The session is lost, all orders are cancelled, and a login brings them again. */
  const loseSession = (
    desk: ReturnType<typeof openWorking>,
    tradingDay = '20260105',
    sentIds: readonly string[] = [],
    parent?: AutoParent,
  ) => {
    const { store, emitter } = desk;
    const enter = (day: string) => {
      store.updateTradingDay(day);
      store.updateLoginStatus(true, false);
      emitter.emit('bootstrapCompleted', {
        sessionGeneration: 1,
        bootstrapRevision: 1,
        refreshInstrumentCatalog: false,
      });
    };
    enter('20260105');
    emitter.emit('newOrderSent', { ids: sentIds });
    if (parent) emitter.emit('autoParentUpdated', { parent });
    for (const clientOrderId of sentIds) desk.report({ orderSysId: '10', clientOrderId });
    store.resetTradingSession();
    emitter.emit('allOrdersCancelled');
    return () => {
      desk.report({ orderTime: '10:00:00' });
      desk.report({ orderSysId: '9', clientOrderId: 'newer', orderTime: '10:30:00' });
      enter(tradingDay);
      emitter.emit('ordersQueried');
    };
  };

  beforeEach(() => vi.setSystemTime('2026-01-05T10:05:00+08:00'));

  it.each([
    [
      'is cancelled once the session is back, when nothing could be sent, but no newer one',
      '20260105',
      ['mine'],
    ],
    ['is not taken for another one with its number on the next day', '20260106', []],
  ])('%s', (_what, tradingDay, expected) => {
    const desk = openWorking();
    const comeBack = loseSession(desk, tradingDay);
    vi.setSystemTime('2026-01-05T11:05:00+08:00');
    comeBack();
    expect([desk.cancelled(), desk.ask.mock.calls]).toEqual([expected, []]);
  });

  it('is cancelled also when the exchange dates it later than this computer, and with all its parts', () => {
    const desk = openWorking();
    const comeBack = loseSession(desk, '20260105', ['late', 'ticket'], autoParent('late', 'late-2'));
    for (const [at, clientOrderId] of ['late', 'late-2'].entries())
      desk.report({ orderSysId: `${10 + at}`, clientOrderId, orderTime: '10:05:20' });
    // Another terminal has sent one since.
    desk.emitter.emit('autoParentUpdated', { parent: { ...autoParent('theirs'), parentId: 'other' } });
    desk.report({ orderSysId: '12', clientOrderId: 'theirs', orderTime: '10:05:20' });
    comeBack();
    expect(desk.cancelled()).toEqual(expect.arrayContaining(['late', 'late-2']));
    expect(desk.cancelled()).not.toContain('theirs');
  });

  it('is asked about when the trader has to log in himself', () => {
    const desk = openWorking();
    const comeBack = loseSession(desk);
    vi.setSystemTime('2026-01-05T11:05:00+08:00');
    desk.comeByHand();
    comeBack();
    const asked = desk.ask.mock.calls.map(([orders]) => orders.map(({ clientOrderId }) => clientOrderId));
    expect([desk.cancelled(), asked]).toEqual([[], [['mine']]]);
  });

  it('is cancelled once the counter is ready, though the trader has tried himself too early', async () => {
    const { client, emitter, acknowledge, cancelled } = openWorking(() => true);
    const TOO_EARLY = { success: false, errorCode: 'TRADER_NOT_READY' };
    client.cancelAll();
    acknowledge('order.cancel', TOO_EARLY);
    const answer = client.cancelOrder({ orderSysId: '8', exchangeId: 'SHFE' });
    await settle();
    acknowledge('order.cancel', TOO_EARLY);
    expect(await answer).toMatchObject(TOO_EARLY);
    emitter.emit('ordersQueried');
    expect(cancelled()).toHaveLength(3);
  });

  it('is cancelled at once when the counter says only after it has become ready that it was not', () => {
    const desk = openWorking();
    const bootstrap = { sessionGeneration: 1, bootstrapRevision: 1, refreshInstrumentCatalog: false };
    const becomeReady = () => desk.emitter.emit('bootstrapCompleted', bootstrap);
    becomeReady();
    desk.client.cancelAll();
    const counts = [() => desk.fail('TRADER_NOT_READY'), becomeReady, becomeReady].map((act) => {
      act();
      return desk.cancelled().length;
    });
    // The session that has refused it is asked again only when it is ready.
    expect(counts).toEqual([1, 2, 2]);
    desk.fail('TRADER_NOT_READY');
    expect(desk.cancelled()).toHaveLength(3);
    // None of that was a loss.
    desk.fail(ORDER_CANCEL_UNKNOWN);
    expect(desk.cancelled()).toHaveLength(4);
  });

  it('is left to the trader when the exchange refuses', () => {
    const { client, emitter, acknowledge, cancelled } = openWorking();
    client.cancelAll();
    acknowledge('order.cancel', REFUSAL);
    emitter.emit('ordersQueried');
    expect(cancelled()).toHaveLength(1);
  });
});
