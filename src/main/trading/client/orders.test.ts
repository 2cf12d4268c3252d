import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { RiskRequest } from '@/bridge';
import type { RepriceOrderInput } from '@/ctp-trading/requests/change-order';
import type { OrderSubmissionResult, PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { sampleInstrument, sampleOrder, samplePosition } from '@/ctp-trading/testing/sample-records';
import type { OrderFailure } from '../events/trading-event-emitter';
import { openClientDesk, settle } from '../testing/client-desk';

const open: PlaceOrderInput = {
  clientOrderId: 'mine',
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  direction: 'LONG',
  offset: 'OPEN',
  price: 3500,
  volume: 1,
};
const close = { ...open, offset: 'CLOSETODAY', direction: 'SHORT' } as const;

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe('placing an order', () => {
  it('writes what the gateway expects', async () => {
    const { client, requestsOf, acknowledge } = openClientDesk();
    await client.placeOrder(open);
    expect(requestsOf('order.new')[0]?.data).toEqual({
      client_order_id: 'mine',
      instrument_id: 'rb2610',
      direction: 'BUY',
      price_type: 'LIMIT',
      price: 3500,
      volume: 1,
      time_in_force: 'GFD',
      hedge_flag: 'SPECULATION',
      submission_source: 'MANUAL',
      owner_id: 'mine',
      renderer_precheck: 'NOT_PROVIDED',
      offset: 'OPEN',
    });
    const placing = client.placeOrder({
      ...open,
      openCloseMode: 'AUTO_TODAY_FIRST',
      parentIntentId: ' p ',
      longPositionRevision: 0,
    });
    await settle();
    const { data } = requestsOf('order.new')[1]!;
    expect(data).toMatchObject({ open_close_mode: 'AUTO_TODAY_FIRST', parent_client_order_id: ' p ' });
    expect(data).toMatchObject({ long_position_revision: 0 });
    expect(data).not.toHaveProperty('offset');
    acknowledge('order.new');
    await placing;
  });

  it.each([
    ['an opening order', open, 'fire-and-forget', false],
    ['an opening order', open, 'ack-wait', true],
    ['a close', close, 'fire-and-forget', true],
    ['a lock', { ...open, operation: 'LOCK' as const }, 'fire-and-forget', true],
  ])('waits for the answer to %s (%o) in mode %s: %s', async (_case, input, mode, waits) => {
    const { client, acknowledge } = openClientDesk({ isOrderAckWaitEnabled: () => mode === 'ack-wait' });
    const onResult = vi.fn();
    void client.placeOrder(input).then(onResult);
    await settle();
    expect(onResult).toHaveBeenCalledTimes(waits ? 0 : 1);
    acknowledge('order.new');
    await settle();
    expect(onResult.mock.calls[0]?.[0]).toMatchObject({
      success: true,
      clientOrderId: 'mine',
      errorSource: waits ? 'gateway' : 'client_fire_and_forget',
    });
  });

  it.each([
    [{ status: 'FILLED' as const }, { success: true }],
    [{ status: 'CANCELED' as const, statusMsg: '已撤单' }, { success: true }],
    [
      { status: 'CANCELED' as const, statusMsg: '报单被拒绝' },
      { success: false, errorMessage: '报单被拒绝' },
    ],
  ])('takes a report of the order for the acknowledgement that is late: %o', async (fields, expected) => {
    const { client, emitter } = openClientDesk();
    const placed = client.placeOrder(close);
    await settle();
    const order = sampleOrder({ clientOrderId: 'mine', ...fields });
    emitter.emit('orderUpdated', { order, eventSource: 'realtime' });
    await expect(placed).resolves.toMatchObject(expected);
  });

  it('takes no report for the acknowledgement of a cancel', async () => {
    const { client, emitter } = openClientDesk({ isOrderAckWaitEnabled: () => true });
    const onResult = vi.fn();
    void client.cancelOrder({ orderSysId: '101', clientOrderId: 'mine' }).then(onResult);
    emitter.emit('orderUpdated', { order: sampleOrder({ clientOrderId: 'mine' }), eventSource: 'realtime' });
    await settle();
    expect(onResult).not.toHaveBeenCalled();
  });

  it('tells the user when an order that nobody waits for is refused after all', async () => {
    const { client, emitter, acknowledge } = openClientDesk();
    const failures: OrderFailure[] = [];
    emitter.on('orderError', (failure) => failures.push(failure));
    await client.placeOrder(open);
    acknowledge('order.new', { success: false, errorCode: 'TRADER_NOT_READY' });
    await client.placeOrder(open);
    acknowledge('order.new', { accepted: false, errorMessage: '资金不足' });
    await client.placeOrder(open);
    acknowledge('order.new');
    await settle();
    expect(failures).toMatchObject([
      { context: 'OrderInsert', message: '下单失败: 交易柜台尚未就绪，请稍后重试' },
      {
        message: '下单失败: 资金不足',
        orderDetail: { clientOrderId: 'mine', instrumentId: 'rb2610', volume: 1 },
      },
    ]);
  });

  it.each<[string, (desk: ReturnType<typeof openClientDesk>) => unknown, Partial<OrderSubmissionResult>]>([
    [
      'no answer comes',
      () => vi.advanceTimersByTimeAsync(1500),
      { errorSource: 'client_ack_timeout', errorMessage: '订单确认超时，订单可能已在柜台' },
    ],
    [
      'the answer is to something else',
      ({ acknowledge }) => acknowledge('order.new', { operation: 'cancel' }),
      { errorSource: 'client_protocol_mismatch' },
    ],
    [
      'the link breaks',
      ({ emitter }) => emitter.emit('connectionChanged', { status: 'disconnected', message: '' }),
      { errorSource: 'client_connection_reset', errorMessage: '连接已断开' },
    ],
    [
      'the session ends',
      ({ emitter }) => emitter.emit('sessionExpired'),
      { errorSource: 'client_session_reset' },
    ],
    ['the client goes', ({ client }) => client.dispose(), { errorSource: 'client_disposed' }],
  ])('is of unknown fate when %s', async (_case, act, expected) => {
    const desk = openClientDesk({ orderAckTimeoutMs: 800 });
    const placing = desk.client.placeOrder(close);
    await settle();
    await act(desk);
    await expect(placing).resolves.toMatchObject({
      success: false,
      clientOrderId: 'mine',
      errorCode: 'ORDER_SUBMISSION_UNKNOWN',
      recoveryState: 'UNKNOWN',
      ...expected,
    });
  });
});

describe('the checks before an order', () => {
  const triggered = (indicator: string) => ({ indicator, op: '>=', threshold: 5, triggered: true });

  it('hold it back when the session ends meanwhile, also during a question', async () => {
    const checking = openClientDesk();
    checking.holdChecks();
    const first = checking.client.placeOrder(open);
    await settle();
    checking.emitter.emit('traderDisconnected');
    const reason = { success: false, errorMessage: '交易会话已重置，请重新登录后重试' };
    await expect(first).resolves.toMatchObject(reason);

    const asking = openClientDesk();
    asking.holdChecks();
    asking.confirm.mockImplementation(async () => {
      asking.emitter.emit('sessionExpired');
      return true;
    });
    const second = asking.client.placeOrder(open);
    await settle();
    asking.passCheck('r1', [triggered('order_count')]);
    await expect(second).resolves.toMatchObject(reason);
    expect([...checking.requestsOf('order.new'), ...asking.requestsOf('order.new')]).toEqual([]);
  });

  it('hold it back when another trading day begins during a question', async () => {
    const { client, store, requestsOf, holdChecks, passCheck } = openClientDesk();
    holdChecks();
    const placing = client.placeOrder(open, async () => {
      store.updateTradingDay('20260106');
      return true;
    });
    await settle();
    passCheck('r1', [triggered('order_count')]);
    await expect(placing).resolves.toMatchObject({ success: false, errorCode: 'ORDER_NOT_SENT' });
    expect(requestsOf('order.new')).toEqual([]);
  });

  it.each([
    ['order_count', 1],
    ['cancel_count', 0],
  ])('ask about a triggered %s: %d times', async (indicator, questions) => {
    const { client, confirm, requestsOf, holdChecks, passCheck } = openClientDesk();
    holdChecks();
    confirm.mockResolvedValue(false);
    const placing = client.placeOrder(open);
    passCheck('r1', [triggered(indicator)]);
    const result = await placing;
    expect(confirm).toHaveBeenCalledTimes(questions);
    expect(result === null).toBe(questions === 1);
    expect(requestsOf('order.new')).toHaveLength(1 - questions);
  });

  it.each([
    ['the next order, and only that', 'rb2610', 0, [1, 2]],
    ['no order of a moment later', 'rb2610', 1_001, [2, 3]],
    ['no order of another contract', 'cu2605', 0, [2, 3]],
  ])('serve, when made ahead, %s', async (_case, instrumentId, wait, checks) => {
    const { client, requestsOf } = openClientDesk();
    client.checkOrderAhead(instrumentId);
    await vi.advanceTimersByTimeAsync(wait);
    const made: number[] = [];
    for (const clientOrderId of ['first', 'second']) {
      await client.placeOrder({ ...open, clientOrderId });
      made.push(requestsOf('order.inforate.check').length);
    }
    expect(made).toEqual(checks);
    expect(requestsOf('order.new')).toHaveLength(2);
  });

  it.each([
    ['fire-and-forget', true, ['sold', 'bought']],
    ['fire-and-forget', false, []],
    ['ack-wait', true, ['sold', 'bought']],
    ['ack-wait', false, []],
  ])('of a spread are over before its first leg goes out (%s, the user says %s)', async (mode, yes, legs) => {
    const { client, requestsOf, holdChecks, passCheck, acknowledge } = openClientDesk({
      isOrderAckWaitEnabled: () => mode === 'ack-wait',
    });
    const readSent = () => requestsOf('order.new').map(({ data }) => data.client_order_id);
    const sold = { ...open, clientOrderId: 'sold', direction: 'SHORT' } as const;
    const bought = { ...open, clientOrderId: 'bought', instrumentId: 'rb2701' };
    holdChecks();
    const confirm = vi.fn(async () => {
      expect(readSent()).toEqual([]);
      return yes;
    });
    const placing = client.placeOrders([sold, bought], confirm);
    passCheck('r1');
    await settle();
    passCheck('r2', [triggered('order_count')]);
    await settle();
    expect(confirm).toHaveBeenCalledOnce();
    for (const _leg of mode === 'ack-wait' ? legs : []) {
      acknowledge('order.new');
      await settle();
    }
    expect(await placing).toEqual(
      yes ? legs.map((id) => expect.objectContaining({ clientOrderId: id })) : null,
    );
    expect(readSent()).toEqual(legs);
  });

  it('of a spread send nothing after a no to the first of two questions', async () => {
    const { client, requestsOf, holdChecks, passCheck } = openClientDesk();
    holdChecks();
    const answers = [false, true];
    const legs = [open, { ...open, instrumentId: 'rb2701' }];
    const placing = client.placeOrders(legs, async () => answers.shift()!);
    for (const check of ['r1', 'r2']) {
      passCheck(check, [triggered('order_count')]);
      await settle();
    }
    expect([await placing, requestsOf('order.new')]).toEqual([null, []]);
  });

  it('of a spread send nothing when all orders are cancelled between its questions', async () => {
    const { client, requestsOf, holdChecks, passCheck } = openClientDesk();
    holdChecks();
    const placing = client.placeOrders([open, { ...open, instrumentId: 'rb2701' }]);
    passCheck('r1', [triggered('order_count')]);
    await settle();
    client.cancelAll();
    passCheck('r2');
    const unsent = { success: false, errorCode: 'ORDER_NOT_SENT', errorMessage: '已全部撤单，新委托未发出' };
    await expect(placing).resolves.toMatchObject([unsent, unsent]);
    expect(requestsOf('order.new')).toEqual([]);
  });

  it.each([
    ['INSUFFICIENT_FUNDS', '前序订单未被接受，未尝试提交'],
    ['ORDER_SUBMISSION_UNKNOWN', '前序订单提交状态未知，未尝试提交'],
  ])(
    'of a spread send no other leg after an answer with %s, where answers are waited for',
    async (errorCode, text) => {
      const { client, requestsOf, acknowledge } = openClientDesk({ isOrderAckWaitEnabled: () => true });
      const placing = client.placeOrders([open, { ...open, instrumentId: 'rb2701', direction: 'SHORT' }]);
      await settle();
      acknowledge('order.new', { success: false, errorCode });
      await expect(placing).resolves.toMatchObject([{ errorCode }, { success: false, errorMessage: text }]);
      expect(requestsOf('order.new')).toHaveLength(1);
    },
  );

  it('of a spread keep the other leg back, too, when one could not be sent', async () => {
    const { client, store, sent } = openClientDesk();
    store.updateInstruments([sampleInstrument(), sampleInstrument({ instrumentId: 'rb2701' })]);
    const legs = [open, { ...open, instrumentId: 'rb2701', price: 3500.5 }];
    await expect(client.placeOrders(legs)).rejects.toThrow('rb2701 价格');
    expect(sent).toEqual([]);
  });

  it("are an option's own, not those of its underlying", async () => {
    const { client, store, requestsOf } = openClientDesk();
    const instrumentId = 'rb2610C3500';
    store.updateInstruments([sampleInstrument({ instrumentId, productId: 'rb_o' })]);
    const limit = (threshold: number) => ({ order_count: { op: '>=', threshold } }) as const;
    store.updateProductThresholdConfig({ SHFE: { rb: limit(9), rb_o: limit(5) } });
    void client.placeOrder({ ...open, instrumentId });
    expect(requestsOf('inforate.threshold.set').map(({ data }) => data?.threshold)).toEqual([5]);
  });

  it.each([
    [true, 1],
    [false, 0],
  ])(
    'fill in the thresholds that the instrument lacks; going on after a failure: %s',
    async (goesOn, sent) => {
      const { client, store, emitter, confirm, requestsOf } = openClientDesk();
      confirm.mockResolvedValue(goesOn);
      const entry = { op: '>=', threshold: 9 } as const;
      store.updateProductThresholdConfig({ SHFE: { rb: { order_count: entry, cancel_count: entry } } });
      store.updateInstrumentThresholdCache('rb2610', 'order_count', '>', 1);
      client.checkOrderAhead('rb2610');
      const placing = client.placeOrder(open);
      const [set] = requestsOf('inforate.threshold.set');
      expect(set?.data).toMatchObject({ indicator: 'cancel_count', threshold: 9, enabled: true });
      emitter.emit('thresholdSetResponse', { reqId: set?.reqId ?? '', success: false, errorMsg: 'x' });
      await placing;
      expect(confirm).toHaveBeenCalledWith(
        expect.objectContaining({
          reason: 'threshold_auto_set_failed',
          failures: [{ indicator: 'cancel_count', message: 'x' }],
        }),
      );
      expect(requestsOf('inforate.threshold.set')).toHaveLength(1);
      // The check made ahead knew nothing of the new threshold.
      expect(requestsOf('order.inforate.check')).toHaveLength(1 + sent);
      expect(requestsOf('order.new')).toHaveLength(sent);
    },
  );

  it('ask whether an order is still wanted after the computer has slept', async () => {
    const { client, confirm, holdChecks, passCheck, requestsOf } = openClientDesk();
    confirm.mockResolvedValue(false);
    holdChecks();
    const placed = client.placeOrder(open);
    await settle();
    vi.setSystemTime(Date.now() + 3_600_000);
    passCheck(requestsOf('order.inforate.check')[0]!.reqId);
    expect(await placed).toBeNull();
    expect(confirm).toHaveBeenCalledWith(expect.objectContaining({ reason: 'threshold_check_failed' }));
    expect(requestsOf('order.new')).toEqual([]);
  });

  it('ask when they are not answered in time', async () => {
    const { client, confirm, holdChecks, requestsOf } = openClientDesk();
    holdChecks();
    const placing = client.placeOrder(open);
    await vi.advanceTimersByTimeAsync(8000);
    await placing;
    expect(confirm).toHaveBeenCalledWith(
      expect.objectContaining({
        message: '阈值预检查失败：阈值预检查超时（8000 ms）。交易网关未及时响应，委托可能延迟成交',
      }),
    );
    expect(requestsOf('order.new')).toHaveLength(1);
  });
});

describe('cancelling an order', () => {
  it("sends the exchange's id with its blanks, of the right exchange", async () => {
    const { client, store, requestsOf } = openClientDesk();
    store.upsertOrder(sampleOrder());
    store.upsertOrder(sampleOrder({ exchangeId: 'DCE', orderSysIdRaw: '101', orderRef: '8' }));
    await client.cancelOrder({ orderSysId: '101', exchangeId: 'SHFE' });
    expect(requestsOf('order.cancel')[0]?.data).toEqual({
      client_order_id: 'client-1',
      instrument_id: 'rb2610',
      exchange_id: 'SHFE',
      order_ref: '7',
      order_sys_id: '         101',
    });
    await expect(client.cancelOrder({ orderSysId: ' ' })).rejects.toThrow('缺少交易所订单号');
    // Numbers begin anew every day: this one was another contract's yesterday.
    const stale = client.cancelOrder({ orderSysId: '101', exchangeId: 'SHFE', instrumentId: 'cu2605' });
    await expect(stale).rejects.toThrow('上一交易日');
    expect(requestsOf('order.cancel')).toHaveLength(1);
  });

  it('names an order that nobody has reported, when its cancel is refused', async () => {
    const { client, store, emitter, acknowledge } = openClientDesk();
    const onError = vi.fn();
    emitter.on('orderError', onError);
    const order = sampleOrder({ orderSysId: '', orderSysIdRaw: '', isUnconfirmed: true, price: 3426 });
    store.upsertOrder(order);
    await client.cancelOrder({ orderSysId: '', orderId: order.orderId });
    acknowledge('order.cancel', { success: false, errorCode: 'ORDER_NOT_FOUND' });
    const orderDetail = expect.objectContaining({ price: 3426, volume: order.volume, direction: 'LONG' });
    expect(onError).toHaveBeenCalledWith(expect.objectContaining({ context: 'OrderAction', orderDetail }));
  });

  it.each([
    [{ accepted: false, errorMessage: '报单已全成交' }, '报单已全成交'],
    [{ success: false, errorCode: 'ORDER_NOT_FOUND', errorMessage: 'x' }, '目标委托不存在或已失效'],
    [{ success: false, cancelErrorCode: '26' }, '26'],
  ])('says to whoever waits for it that it was refused, and why: %j', async (answer, errorMessage) => {
    const { client, store, acknowledge } = openClientDesk({ isOrderAckWaitEnabled: () => true });
    store.upsertOrder(sampleOrder());
    const cancelling = client.cancelOrder({ orderSysId: '101' });
    acknowledge('order.cancel', answer);
    await expect(cancelling).resolves.toMatchObject({ success: false, errorMessage });
  });

  it('asks first when one more cancel reaches a threshold', async () => {
    const { client, store, confirm, requestsOf } = openClientDesk();
    store.upsertOrder(sampleOrder());
    store.updateInfoRateStats('rb2610', {
      instrumentId: 'rb2610',
      orderCount: 20,
      cancelCount: 9,
      tradeCount: 1,
      infoCount: 30,
      otr: 1,
      cancelOrderRatio: 0.45,
    });
    store.updateProductThresholdConfig({ SHFE: { rb: { cancel_count: { op: '>=', threshold: 10 } } } });
    confirm.mockResolvedValue(false);
    await expect(client.cancelOrder({ orderSysId: '101' })).resolves.toBeNull();
    expect(confirm).toHaveBeenCalledWith(
      expect.objectContaining({
        orderPayload: expect.objectContaining({ direction: '撤单', volume: 1 }),
        cancelled: sampleOrder(),
        items: [
          expect.objectContaining({ indicator: 'cancel_count', current_value: 9, predicted_value: 10 }),
        ],
      }),
    );
    expect(requestsOf('order.cancel')).toEqual([]);

    // The next day counts its orders from 1 again, and a yes of the day before would hit another one.
    confirm.mockImplementationOnce(async () => {
      store.updateTradingDay('20260106');
      return true;
    });
    await expect(client.cancelOrder({ orderSysId: '101' })).rejects.toThrow('上一交易日');
    expect(requestsOf('order.cancel')).toEqual([]);
  });

  it('of all takes the working ones', () => {
    const { client, store, requestsOf } = openClientDesk();
    for (const [index, status] of (['SUBMITTED', 'FILLED', 'PART_FILLED'] as const).entries()) {
      store.upsertOrder(sampleOrder({ orderSysId: String(index), orderSysIdRaw: ` ${index}`, status }));
    }
    client.cancelAll();
    expect(requestsOf('order.cancel').map(({ data }) => data.order_sys_id)).toEqual([' 2', ' 0']);
  });
});

describe('changing the price of an order', () => {
  const working = sampleOrder({ volume: 10, volumeTraded: 4, status: 'PART_FILLED' });
  const cancelInput = { orderSysId: '101' };
  beforeEach(() => vi.setSystemTime('2026-09-10T10:05:00+08:00'));

  it.each([
    [{ newPrice: 3500 }, '新价格与原价格相同'],
    [{ newPrice: 3500, newVolume: 6 }, '价格与数量均未变化'],
    [{ newPrice: 0 }, '新价格无效'],
    [{ newPrice: 3510.5 }, '最小变动价位'],
    [{ newPrice: 3510, newVolume: 1.5 }, '新单数量必须是正整数'],
    [{ newPrice: 3510, repriceIntentId: 'x' }, '必须成对提供'],
    [{ newPrice: 3510, cancelInput: { orderSysId: '9' } }, '找不到原委托'],
  ])('refuses %o', async (fields, message) => {
    const { client, store, sent } = openClientDesk();
    store.upsertOrder(working);
    await expect(client.repriceOrder({ cancelInput, ...fields })).rejects.toThrow(message);
    expect(sent).toEqual([]);
  });

  it.each<[string, RepriceOrderInput['newVolume'], Partial<TradingState>, boolean]>([
    ['all that is free', 5, {}, false],
    ['more than that', 6, {}, true],
    ['more, while nobody knows the positions', 6, { isInitializing: true }, false],
    ['no more than is left of it, though that is too much', 3, { positions: {} }, false],
  ])('to %s: refused before the cancel or not', async (_case, newVolume, fields, isRefused) => {
    const { client, store, requestsOf } = openClientDesk();
    // Of 7 earlier lots another order holds 2; today's can't be closed by it.
    const position = samplePosition({ position: 10, todayPosition: 3, ydPosition: 7 });
    const closing = { direction: 'SHORT', offset: 'CLOSEYESTERDAY' } as const;
    store.commitPositionsSnapshot({ 'rb2610-LONG-SPECULATION': position });
    store.upsertOrder(sampleOrder({ ...closing, volume: 3 }));
    const other = { orderId: '2', orderSysId: '2', clientOrderId: 'b', orderRef: '8' };
    store.upsertOrder(sampleOrder({ ...closing, ...other, volume: 2 }));
    store.upsertOrder(
      sampleOrder({
        ...closing,
        ...other,
        orderId: '3',
        orderSysId: '3',
        orderRef: '9',
        clientOrderId: 'c',
        offset: 'CLOSETODAY',
      }),
    );
    store.setState(fields);
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510, newVolume });
    if (isRefused) await expect(repricing).rejects.toThrow('可平数量不足');
    else await settle();
    expect(requestsOf('order.cancel')).toHaveLength(isRefused ? 0 : 1);
  });

  it.each([
    [undefined, undefined, 5],
    [8, undefined, 7],
    [12, undefined, 11],
    [8, 2, 5],
  ])(
    'asked for %s lots, with %s traded until then, places %i after a fill',
    async (newVolume, tradedVolume, volume) => {
      const { client, store } = openClientDesk();
      store.upsertOrder(working);
      const wanted = { ...(newVolume && { newVolume }), ...(tradedVolume && { tradedVolume }) };
      const repricing = client.repriceOrder({ cancelInput, newPrice: 3510, ...wanted });
      await settle();
      store.upsertOrder({ ...working, volumeTraded: 5, status: 'CANCELED' });
      await expect(repricing).resolves.toMatchObject({ status: 'submitted', volume });
    },
  );

  it('hears a refusal that comes in one go with the acknowledgement of the cancel', async () => {
    const { client, store, emitter, acknowledge } = openClientDesk({ isOrderAckWaitEnabled: () => true });
    store.upsertOrder(working);
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510 });
    await settle();
    acknowledge('order.cancel');
    const refuse = (message: string, order: object) => {
      const orderDetail = order as OrderFailure['orderDetail'];
      emitter.emit('orderError', { context: 'ErrRtnOrderAction', message, orderDetail });
    };
    refuse('about another one', { orderSysId: '102' });
    refuse('about another exchange’s', { orderSysId: '101', exchangeId: 'DCE' });
    refuse('撤单失败: x', { orderSysId: ' 101' });
    await expect(repricing).resolves.toEqual({ status: 'cancel-not-sent', errorMessage: '撤单失败: x' });
  });

  it('does not call a cancel refused whose answer never came', async () => {
    const { client, store } = openClientDesk({ isOrderAckWaitEnabled: () => true });
    store.upsertOrder(working);
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510 });
    await vi.advanceTimersByTimeAsync(1500);
    await expect(repricing).resolves.toEqual({ status: 'cancel-timeout' });
  });

  it('does not call an order refused whose answer never came', async () => {
    const { client, store } = openClientDesk({ isOrderAckWaitEnabled: () => false });
    store.upsertOrder({ ...working, offset: 'CLOSETODAY' });
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510 });
    await settle();
    store.upsertOrder({ ...working, offset: 'CLOSETODAY', status: 'CANCELED' });
    await vi.advanceTimersByTimeAsync(1500);
    await expect(repricing).resolves.toMatchObject({
      status: 'replacement-unknown',
      errorMessage: '订单提交状态未知，请先核对委托状态',
    });
  });

  it('places what is left once the order has ended', async () => {
    const { client, store, requestsOf } = openClientDesk();
    const hedging = { ...working, hedgeFlag: 'HEDGE' };
    store.upsertOrder(hedging);
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510 });
    await settle();
    await expect(client.repriceOrder({ cancelInput, newPrice: 3520 })).rejects.toThrow('该委托正在改价');
    expect(requestsOf('order.new')).toEqual([]);
    store.upsertOrder({ ...hedging, volumeTraded: 5, status: 'CANCELED' });
    await expect(repricing).resolves.toMatchObject({ status: 'submitted', volume: 5 });
    expect(requestsOf('order.new')[0]?.data).toMatchObject({
      price: 3510,
      volume: 5,
      hedge_flag: 'HEDGE',
      submission_source: 'REPRICE',
    });
  });

  it('tells of a rest that was cancelled when the order has got all that was wanted of the new one', async () => {
    const { client, store, requestsOf } = openClientDesk();
    store.upsertOrder(working);
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510, replacementVolume: 2 });
    await settle();
    store.upsertOrder({ ...working, volumeTraded: 7, status: 'CANCELED' });
    await expect(repricing).resolves.toEqual({ status: 'original-filled', cancelledVolume: 3 });
    expect(requestsOf('order.new')).toEqual([]);
  });

  it('may ask for a spread at 0 or below, as a new order may', async () => {
    const { client, store, requestsOf } = openClientDesk();
    const spread = sampleInstrument({ instrumentId: 'SP m2609&m2701', productClass: '3', priceTick: 1 });
    store.updateInstruments([spread]);
    const order = { ...working, instrumentId: spread.instrumentId };
    store.upsertOrder(order);
    const repricing = client.repriceOrder({ cancelInput, newPrice: -5 });
    await settle();
    store.upsertOrder({ ...order, status: 'CANCELED' });
    await expect(repricing).resolves.toMatchObject({ status: 'submitted' });
    expect(requestsOf('order.new')[0]?.data).toMatchObject({ price: -5 });
  });

  it('asks once, before the old order is touched, and leaves that alone after a no', async () => {
    const confirm = vi.fn(async (_request: RiskRequest) => false);
    const { client, store, sent } = openClientDesk();
    store.upsertOrder(working);
    const counts = {
      orderCount: 8,
      cancelCount: 3,
      tradeCount: 1,
      infoCount: 11,
      otr: 1,
      cancelOrderRatio: 0,
    };
    store.updateInfoRateStats('rb2610', { instrumentId: 'rb2610', ...counts });
    store.updateInstrumentThresholdCache('rb2610', 'cancel_count', '>=', 4);
    // Neither the cancel nor the new order alone reaches it.
    store.updateInstrumentThresholdCache('rb2610', 'info_count', '>=', 13);
    const result = await client.repriceOrder({ cancelInput, newPrice: 3510 }, confirm);
    expect(result).toEqual({ status: 'cancel-not-sent' });
    expect(sent.map(({ type }) => type)).toEqual(['order.inforate.check']);
    const asked = confirm.mock.calls.map(([{ message, items }]) => [message, items?.map((i) => i.indicator)]);
    expect(asked).toEqual([['改单将触发委托次数阈值告警', ['cancel_count', 'info_count']]]);
  });

  it.each<[string, string, boolean, string?]>([
    ['rb2610', '10:20', true],
    ['rb2610', '10:15', true],
    ['rb2610', '10:14', false],
    ['rb2610', '23:10', true],
    ['au2612', '23:10', false],
    ['lh2611', '21:30', true],
    ['SPD AP610&AP701', '21:30', true],
    ['IF2610', '13:10', false],
    ['IF2610', '15:05', true],
    ['T2612', '15:05', false],
    ['rb2610', '10:14', false, '20260910'],
    // The counter stands at another day already: this one is a holiday.
    ['rb2610', '10:14', true, '20260911'],
    ['rb2610', '21:10', false, '20260911'],
    // The next day is a holiday: there is no night session before it.
    ['rb2610', '21:10', true, '20260914'],
    ['rb2610', '21:10', true, '20260910'],
  ])(
    'asks before the cancel whether to amend %s at %s: %s',
    async (instrumentId, time, isAsked, day = '') => {
      vi.setSystemTime(`2026-09-10T${time}:30+08:00`);
      const confirm = vi.fn(async (_request: RiskRequest) => false);
      const { client, store, requestsOf } = openClientDesk();
      store.setState({ tradingDay: day });
      store.upsertOrder({ ...working, instrumentId });
      void client.repriceOrder({ cancelInput, newPrice: 3510 }, confirm);
      await settle();
      const asked = confirm.mock.calls.map(([{ message }]) => message);
      expect(asked).toEqual(isAsked ? ['当前可能不在交易时段，撤单后新委托可能被拒绝'] : []);
      expect(requestsOf('order.cancel')).toHaveLength(isAsked ? 0 : 1);
    },
  );

  it('ends with a cancel by the user: he wants no other order in its place', async () => {
    const { client, store, requestsOf } = openClientDesk();
    store.upsertOrder(working);
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510 });
    await settle();
    expect(client.isAmending(working)).toBe(true);
    await client.cancelOrder(cancelInput);
    expect(client.isAmending(working)).toBe(false);
    store.upsertOrder({ ...working, status: 'CANCELED' });
    await expect(repricing).resolves.toEqual({ status: 'order-cancelled' });
    expect(requestsOf('order.new')).toEqual([]);
  });

  it('ends with an order that is gone before the question is answered', async () => {
    const { client, store, sent } = openClientDesk();
    store.upsertOrder(working);
    store.updateInfoRateStats('rb2610', {
      instrumentId: 'rb2610',
      orderCount: 1,
      cancelCount: 1,
      tradeCount: 1,
      infoCount: 2,
      otr: 1,
      cancelOrderRatio: 1,
    });
    store.updateInstrumentThresholdCache('rb2610', 'cancel_count', '>=', 1);
    const confirm = async () => {
      store.upsertOrder({ ...working, status: 'CANCELED' });
      return true;
    };
    const result = await client.repriceOrder({ cancelInput, newPrice: 3510 }, confirm);
    expect(result).toEqual({ status: 'order-cancelled' });
    expect(sent.map(({ type }) => type)).toEqual(['order.inforate.check']);
  });

  it('does not wait for lots that another close order holds', async () => {
    const { client, store, requestsOf } = openClientDesk();
    const position = samplePosition({ shortFrozen: 8 });
    store.commitPositionsSnapshot({ 'rb2610-LONG-SPECULATION': position });
    const closing = { ...working, offset: 'CLOSETODAY', direction: 'SHORT' } as const;
    const other = {
      ...closing,
      orderId: '2',
      orderSysId: '2',
      clientOrderId: 'b',
      volume: 2,
      volumeTraded: 0,
    };
    store.upsertOrder(closing);
    store.upsertOrder({ ...other, status: 'SUBMITTED' });
    void client.repriceOrder({ cancelInput, newPrice: 3510 });
    await settle();
    store.upsertOrder({ ...closing, status: 'CANCELED' });
    await settle();
    expect(requestsOf('order.new')).toEqual([]);
    store.commitPositionsSnapshot({ 'rb2610-LONG-SPECULATION': { ...position, shortFrozen: 2 } });
    await settle();
    expect(requestsOf('order.new')).toHaveLength(1);
  });

  it('sends nothing when the computer has slept before the broker released the lots', async () => {
    const { client, store, requestsOf } = openClientDesk();
    store.commitPositionsSnapshot({ 'rb2610-LONG-SPECULATION': samplePosition({ shortFrozen: 6 }) });
    const closing = { ...working, offset: 'CLOSETODAY', direction: 'SHORT' } as const;
    store.upsertOrder(closing);
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510 });
    await settle();
    store.upsertOrder({ ...closing, status: 'CANCELED' });
    await settle();
    vi.setSystemTime(Date.now() + 3_600_000);
    await vi.advanceTimersByTimeAsync(5000);
    await expect(repricing).resolves.toMatchObject({ status: 'replacement-not-sent' });
    expect(requestsOf('order.new')).toEqual([]);
  });

  it('waits until the broker has released what a close order froze', async () => {
    const { client, store, queries, requestsOf, acknowledge } = openClientDesk();
    const position = samplePosition({ shortFrozen: 6 });
    store.commitPositionsSnapshot({ 'rb2610-LONG-SPECULATION': position });
    const closing = { ...working, offset: 'CLOSETODAY', direction: 'SHORT' } as const;
    store.upsertOrder(closing);
    const repricing = client.repriceOrder({ cancelInput, newPrice: 3510 });
    await settle();
    store.upsertOrder({ ...closing, status: 'CANCELED' });
    await settle();
    expect(queries.hasPending('query.positions')).toBe(true);
    expect(requestsOf('order.new')).toEqual([]);
    store.commitPositionsSnapshot({ 'rb2610-LONG-SPECULATION': { ...position, shortFrozen: 0 } });
    await settle();
    acknowledge('order.new');
    await expect(repricing).resolves.toMatchObject({ status: 'submitted', volume: 6 });
  });

  it.each<[string, (desk: ReturnType<typeof openClientDesk>) => unknown, object]>([
    [
      'the gateway refuses the cancel',
      ({ acknowledge }) => acknowledge('order.cancel', { success: false, errorCode: 'CANCEL_REJECTED' }),
      { status: 'cancel-not-sent', errorMessage: '撤单失败: 原平仓委托撤单被柜台拒绝' },
    ],
    [
      'nobody knows whether the cancel arrived',
      ({ emitter }) => {
        const orderDetail = { orderSysId: '101' } as OrderFailure['orderDetail'];
        const errorCode = 'ORDER_CANCEL_UNKNOWN';
        emitter.emit('orderError', { context: 'OrderAction', errorCode, message: 'x', orderDetail });
      },
      { status: 'cancel-timeout' },
    ],
    [
      'the order fills instead',
      ({ store }) => store.upsertOrder({ ...working, volumeTraded: 10, status: 'FILLED' }),
      { status: 'original-filled' },
    ],
    ['nothing is heard', () => vi.advanceTimersByTimeAsync(15_000), { status: 'cancel-timeout' }],
    [
      'the computer has slept meanwhile',
      ({ store }) => {
        vi.setSystemTime(Date.now() + 3_600_000);
        store.upsertOrder({ ...working, status: 'CANCELED' });
      },
      { status: 'cancel-timeout' },
    ],
    [
      'the session ends meanwhile',
      ({ emitter, store }) => {
        emitter.emit('sessionExpired');
        store.upsertOrder({ ...working, status: 'CANCELED' });
      },
      { status: 'replacement-not-sent', volume: 6, errorMessage: '交易会话已重置，请重新登录后重试' },
    ],
  ])('places nothing when %s', async (_case, act, expected) => {
    const desk = openClientDesk();
    desk.store.upsertOrder(working);
    const repricing = desk.client.repriceOrder({ cancelInput, newPrice: 3510 });
    await settle();
    await act(desk);
    await expect(repricing).resolves.toEqual(expected);
    expect(desk.requestsOf('order.new')).toEqual([]);
  });
});

describe('replacing close orders at the gateway', () => {
  const input = { cancelOrderIds: ['1', '2'], newOrder: close, replaceIntentId: 'intent' };
  const ack = {
    reqId: 'r1',
    replaceIntentId: '',
    phase: '',
    clientOrderId: '',
    cancelOrderIds: [],
    partialCancelSent: false,
    cancelRequestsSent: 0,
    errorCode: '',
    errorMessage: 'x',
  };
  const update = {
    reqId: '',
    replaceIntentId: 'intent',
    phase: 'SUBMITTED',
    accepted: true,
    clientOrderId: 'new',
    submitEvidence: '',
    recoveryState: '',
    errorCode: '',
    errorMessage: '',
  };

  it.each<[string, (desk: ReturnType<typeof openClientDesk>) => unknown, object]>([
    [
      'a refusal',
      ({ emitter }) => emitter.emit('orderReplaceAck', { ...ack, success: false }),
      { phase: 'ACK_REJECTED', errorCode: 'REPLACE_CANCEL_FAILED', cancelOrderIds: ['1', '2'] },
    ],
    [
      'an outcome',
      ({ emitter }) => {
        emitter.emit('orderReplaceAck', { ...ack, success: true });
        emitter.emit('orderReplaceUpdate', update);
      },
      { phase: 'SUBMITTED', accepted: true, clientOrderId: 'new', cancelRequestsSent: 2 },
    ],
    ['silence', () => vi.advanceTimersByTimeAsync(5000), { phase: 'ACK_TIMEOUT', recoveryState: 'UNKNOWN' }],
    [
      'no outcome',
      ({ emitter }) => {
        emitter.emit('orderReplaceAck', { ...ack, success: true });
        return vi.advanceTimersByTimeAsync(20_000);
      },
      { phase: 'RECOVERY_REQUIRED', errorCode: 'REPLACE_UPDATE_TIMEOUT' },
    ],
    [
      'a broken link',
      ({ emitter }) => emitter.emit('connectionChanged', { status: 'connecting', message: '' }),
      { phase: 'RECOVERY_REQUIRED', errorCode: 'client_connection_reset', errorMessage: '连接已断开' },
    ],
  ])('ends with %s', async (_case, act, expected) => {
    const desk = openClientDesk();
    const replacing = desk.client.replaceCloseOrders(input);
    await act(desk);
    await expect(replacing).resolves.toMatchObject(expected);
    expect(vi.getTimerCount()).toBe(0);
  });
});
