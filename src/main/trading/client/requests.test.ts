import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import type { BankTransferInflight } from '@/ctp-trading/requests/bank-transfer';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import type { ExecOrderOutcome, PlaceExecOrderInput } from '@/ctp-trading/requests/exec-order';
import { mapAccountDetail, mapBankTransferSerial } from '../mapping/map-bank-transfer';
import { openClientDesk } from '../testing/client-desk';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe('the session', () => {
  it('starts market data only when not told otherwise', () => {
    const { client, store, sent } = openClientDesk();
    store.updateLoginStatus(false, false);
    const login = { siteId: '1', userId: 'u', password: 'p' };
    client.login(login);
    client.login({ ...login, startMd: false });
    expect(sent.map(({ data }) => data)).toEqual([
      { site_id: '1', user_id: 'u', password: 'p' },
      { site_id: '1', user_id: 'u', password: 'p', start_md: false },
    ]);
    expect(store.getState()).toMatchObject({ wsStatus: 'connecting', statusMessage: '正在登录...' });
  });

  it('probes the same sites once at a time', async () => {
    const { client, emitter, sent } = openClientDesk();
    const probes = [
      client.probeSites(['1', '2']),
      client.probeSites(['1', '2']),
      client.probeSites(['2', '1']),
    ];
    expect(sent).toHaveLength(2);
    const result = { success: true, sites: [], errorCode: '', errorMessage: '' };
    emitter.emit('siteProbeReceived', { reqId: 'r1', result });
    emitter.emit('sessionExpired');
    await vi.advanceTimersByTimeAsync(30_000);
    expect((await Promise.all(probes)).map(({ errorCode }) => errorCode)).toEqual(['', '', 'TIMEOUT']);
    void client.probeSites(['1', '2']);
    expect(sent).toHaveLength(3);
  });

  it('leaves nobody waiting when it ends', async () => {
    const { client, emitter } = openClientDesk();
    const waiting = [
      client.querySettlementHistory('day', '20260105'),
      client.prepareQueryTrader(),
      client.probeSites(['1']),
      client.queryContractBanks(),
      client.queryBankBalance({
        bankId: '1',
        bankAccount: '2',
        currencyId: 'CNY',
        fundPassword: 'f',
        bankPassword: 'b',
      }),
    ];
    emitter.emit('connectionChanged', { status: 'connecting', message: '' });
    await expect(Promise.all(waiting)).resolves.toEqual([
      { success: false, content: '', errorMessage: '连接已断开' },
      { success: false, errorMsg: '连接已断开', timedOut: false },
      { success: false, sites: [], errorCode: 'DISCONNECTED', errorMessage: '连接已断开' },
      { items: [], errorCode: '', errorMsg: '连接已断开' },
      { success: false, reqId: 'r5', errorCode: '', errorMessage: '连接已断开' },
    ]);
    expect(vi.getTimerCount()).toBe(0);
  });
});

describe('conditional orders', () => {
  const input: ConditionalOrderInput = {
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    side: 'BUY_STP',
    triggerPrice: 3600,
    priceMode: 'mid',
    limitPrice: 1,
    volume: 1,
    offset: 'OPEN',
    timeInForce: 'GFD',
  };
  const ack = {
    reqId: 'r1',
    operation: 'create',
    success: true,
    conditionalOrderId: '',
    errorMsg: '',
  } as const;

  it.each([
    [{ exchangeId: ' ' }, '条件单缺少合约或交易所'],
    [{ side: 'BUY' as 'BUY_STP' }, '条件单方向无效'],
    [{ triggerPrice: 0 }, '触发价必须为正数'],
    [{ volume: 1.5 }, '条件单数量必须为正整数'],
    [{ priceMode: 'best' as 'mid', limitPrice: undefined }, '限价单价格必须为正数'],
  ])('with %o are refused', async (fields, message) => {
    const { client, sent } = openClientDesk();
    await expect(client.createConditionalOrder({ ...input, ...fields })).rejects.toThrow(message);
    expect(sent).toEqual([]);
  });

  it('follow the market or have a limit, never both', async () => {
    const { client, emitter, sent } = openClientDesk();
    const creating = client.createConditionalOrder(input);
    expect(sent[0]?.data).toMatchObject({ price_mode: 'mid', hedge_flag: 'SPECULATION' });
    expect(sent[0]?.data).not.toHaveProperty('limit_price');
    emitter.emit('conditionalOrderAck', ack);
    await expect(creating).resolves.toEqual({ status: 'sent' });
  });

  it.each([
    [{ success: false }, 'refused', '条件单预埋失败'],
    [{ success: false, errorMsg: '超过上限' }, 'refused', '超过上限'],
    [{ operation: 'delete' as const }, 'unknown', '条件单确认操作类型不匹配'],
  ])('answered with %o are %s', async (fields, status, reason) => {
    const { client, emitter } = openClientDesk();
    const creating = client.createConditionalOrder(input);
    emitter.emit('conditionalOrderAck', { ...ack, ...fields });
    await expect(creating).resolves.toEqual({ status, reason: expect.stringContaining(reason) });
  });

  it('are in doubt without an answer, and the list is asked for', async () => {
    const { client, sent } = openClientDesk();
    const creating = client.createConditionalOrder(input);
    await vi.advanceTimersByTimeAsync(8000);
    await expect(creating).resolves.toMatchObject({ status: 'unknown' });
    expect(sent.at(-1)?.type).toBe('conditional_order.query');
  });

  it('are asked for again when their list comes later than a change', () => {
    const { client, emitter, requestsOf } = openClientDesk();
    const answer = () =>
      emitter.emit('conditionalOrdersSnapshotReceived', { conditionalOrders: [], recoveryRecheck: false });
    client.refreshConditionalOrders();
    emitter.emit('conditionalOrderAck', ack);
    answer();
    expect(requestsOf('conditional_order.query')).toHaveLength(2);
    answer();
    expect(requestsOf('conditional_order.query')).toHaveLength(2);
  });

  it('are asked for again when an old list comes after the present one', () => {
    const { client, emitter, store, requestsOf } = openClientDesk();
    const answer = (conditionalOrders: readonly ConditionalOrder[]) => {
      store.replaceConditionalOrders(conditionalOrders);
      emitter.emit('conditionalOrdersSnapshotReceived', { conditionalOrders, recoveryRecheck: false });
    };
    client.refreshConditionalOrders();
    client.refreshConditionalOrders();
    for (const list of [[], []]) answer(list);
    expect(requestsOf('conditional_order.query')).toHaveLength(2);
    answer([{ conditionalId: 'deleted' } as ConditionalOrder]);
    expect(requestsOf('conditional_order.query')).toHaveLength(3);
    answer([]);
    expect(requestsOf('conditional_order.query')).toHaveLength(3);
  });
});

describe('exercise orders', () => {
  const input: PlaceExecOrderInput = {
    clientExecOrderId: 'x',
    instrumentId: 'm2609-C-3000',
    exchangeId: 'DCE',
    volume: 1,
    offset: 'CLOSE',
    actionType: 'EXEC',
    posiDirection: 'LONG',
    reservePositionFlag: 'UNRESERVE',
    closeFlag: 'AUTO_CLOSE',
  };
  const execOrder = { clientExecOrderId: 'x', execOrderSysId: '5', execOrderSysIdRaw: '  5' } as ExecOrder;
  const refusal = { context: 'ErrRtnExecOrderInsert', message: '', execOrderDetail: execOrder };

  it.each<[string, (desk: ReturnType<typeof openClientDesk>) => unknown, ExecOrderOutcome]>([
    [
      'reported first',
      ({ emitter }) => emitter.emit('execOrderUpdated', { execOrder, eventSource: 'realtime' }),
      { status: 'sent' },
    ],
    [
      'refused first',
      ({ emitter }) => emitter.emit('orderError', refusal as never),
      { status: 'refused', reason: '' },
    ],
    ['not heard of', () => vi.advanceTimersByTimeAsync(1200), { status: 'sent' }],
  ])('%s', async (_case, act, result) => {
    const desk = openClientDesk();
    const placing = desk.client.placeExecOrder(input);
    const ack = {
      reqId: 'r1',
      operation: 'insert',
      success: true,
      clientExecOrderId: 'x',
      errorMsg: '',
    } as const;
    desk.emitter.emit('execOrderAck', ack);
    await act(desk);
    await expect(placing).resolves.toEqual(result);
  });

  it.each([
    ['ACCEPTED', 'sent'],
    ['INSERT_REJECTED', 'refused'],
  ])('are known by a report with %s, though the acknowledgement is late', async (submitStatus, status) => {
    const { client, emitter } = openClientDesk();
    const placing = client.placeExecOrder(input);
    emitter.emit('execOrderUpdated', { execOrder: { ...execOrder, submitStatus }, eventSource: 'realtime' });
    await expect(placing).resolves.toMatchObject({ status });
  });

  it('are in doubt without an answer, and refused only by one', async () => {
    const { client, emitter } = openClientDesk();
    const refused = client.placeExecOrder(input);
    const fields = { reqId: 'r1', operation: 'insert', clientExecOrderId: 'x' } as const;
    emitter.emit('execOrderAck', { ...fields, success: false, errorMsg: '持仓不足' });
    await expect(refused).resolves.toEqual({ status: 'refused', reason: '持仓不足' });

    const unanswered = [client.placeExecOrder(input), client.cancelExecOrder({ execOrderSysId: '5' })];
    await vi.advanceTimersByTimeAsync(8000);
    for (const result of unanswered) await expect(result).resolves.toMatchObject({ status: 'unknown' });
  });

  it('go out once for a position until there is an answer', async () => {
    const { client, emitter, sent } = openClientDesk();
    const first = client.placeExecOrder(input);
    const again = { ...input, clientExecOrderId: 'y' };
    await expect(client.placeExecOrder(again)).resolves.toMatchObject({ status: 'refused' });
    void client.placeExecOrder({ ...again, instrumentId: 'another' });
    expect(sent).toHaveLength(2);
    emitter.emit('execOrderUpdated', { execOrder, eventSource: 'realtime' });
    await first;
    void client.placeExecOrder(again);
    expect(sent).toHaveLength(3);
  });

  it("are withdrawn by the exchange's id as it was written", async () => {
    const { client, store, sent } = openClientDesk();
    store.upsertExecOrder(execOrder);
    void client.cancelExecOrder({ execOrderSysId: '5' });
    expect(sent[0]?.data).toMatchObject({ exec_order_sys_id: '  5', client_exec_order_id: 'x' });
    await expect(client.cancelExecOrder({ execOrderSysId: '' })).rejects.toThrow('缺少执行宣告标识');
  });
});

describe('bank transfers', () => {
  it('gather rows until the last frame and keep an error beside them', async () => {
    const { client, emitter } = openClientDesk();
    const serials = client.queryTransferSerials('CNY');
    const serial = mapBankTransferSerial({ amount: 5, error_msg: 'its own' });
    const frame = { reqId: 'r1', isLast: false, errorMsg: '' };
    emitter.emit('bankTransferSerial', { ...frame, serial });
    emitter.emit('bankTransferSerial', { ...frame, serial: null, errorMsg: '查询受限', isLast: true });
    await expect(serials).resolves.toEqual({ items: [serial], errorCode: '', errorMsg: '查询受限' });

    const details = client.queryAccountDetail();
    const rows = [{ currency_id: 'CNY' }, {}, { currency_id: 'USD', error_id: 5, error_msg: 'x' }].map(
      mapAccountDetail,
    );
    for (const [index, row] of rows.entries()) {
      emitter.emit('accountDetailRow', { reqId: 'r2', row, isLast: index === 2 });
    }
    await expect(details).resolves.toEqual({ items: [rows[0], rows[2]], errorCode: '5', errorMsg: 'x' });
  });

  it('remember the one whose end is still to come', () => {
    const { client, emitter } = openClientDesk();
    const stage = { reqId: 'a', direction: 'deposit', stage: 'accepted', errorMsg: '' } as const;
    emitter.emit('bankTransferStage', stage);
    emitter.emit('bankTransferStage', { ...stage, reqId: 'b', stage: 'succeeded' });
    emitter.emit('bankTransferStage', { ...stage, stage: 'unknown' });
    expect(client.queryBankTransferInflight()).toEqual({
      stage: 'unknown',
      reqId: 'a',
      direction: 'deposit',
    });
    emitter.emit('bankTransferStage', { ...stage, stage: 'failed' });
    expect(client.queryBankTransferInflight()).toEqual({ stage: null });
  });

  const CARD = { bankId: '1', bankAccount: '62', currencyId: 'CNY', fundPassword: 'f', bankPassword: 'b' };
  const RECORD = { plate_serial: 7, future_serial: 0, trade_code: '202001', bank_account: '62', amount: 5 };
  const frameOf = (reqId: string, row: object | null, errorMsg = '') => ({
    reqId,
    serial: row && mapBankTransferSerial({ ...RECORD, ...row }),
    isLast: true,
    errorMsg,
  });

  it.each<[string, object | null, object, BankTransferInflight['stage'], string[]]>([
    ['a new record of it', { plate_serial: 6 }, {}, null, ['unknown', 'succeeded']],
    ['one that was refused', { plate_serial: 6 }, { error_id: 1 }, null, ['unknown', 'failed']],
    [
      'only one that was there before, whatever its time',
      {},
      { trade_time: '23:59:59' },
      'unknown',
      ['unknown'],
    ],
    ['one of another amount', { plate_serial: 6 }, { amount: 6 }, 'unknown', ['unknown']],
    [
      'one that it may still confirm',
      { plate_serial: 6 },
      { availability: 'invalid' },
      'unknown',
      ['unknown'],
    ],
    // Which of them is its own the user alone can say.
    ['records, but nobody knows the earlier ones', null, {}, null, ['unknown']],
  ])('end when the bank shows %s, though it never answered', async (_case, before, after, expected, told) => {
    const { client, emitter, sent } = openClientDesk();
    const stages: string[] = [];
    emitter.on('bankTransferStage', ({ stage }) => stages.push(stage));
    void client.deposit({ ...CARD, amount: 5 });
    expect(sent.map(({ type }) => type)).toEqual(['bank_transfer.serials.query']);
    if (before) emitter.emit('bankTransferSerial', frameOf('r1', before));
    await vi.advanceTimersByTimeAsync(before ? 0 : 2000);
    expect(sent.at(-1)?.type).toBe('bank_transfer.deposit');
    emitter.emit('bankTransferStage', { reqId: 'r2', direction: 'deposit', stage: 'unknown', errorMsg: '' });
    void client.queryTransferSerials('');
    emitter.emit('bankTransferSerial', frameOf('r3', after));
    await vi.advanceTimersByTimeAsync(0);
    expect([client.queryBankTransferInflight().stage, stages]).toEqual([expected, told]);
  });

  it('are not sent into another session than that in which they were asked for', async () => {
    const { client, sent } = openClientDesk();
    const transfer = client.withdraw({ ...CARD, amount: 5 });
    client.dispose();
    await expect(transfer).rejects.toThrow('转账没有发出');
    expect(sent).toHaveLength(1);
  });
});

describe('thresholds and margins', () => {
  it('keep a template only when every change was taken', async () => {
    const { client, store, emitter } = openClientDesk();
    const templateConfig = { SHFE: { rb: { order_count: { op: '>', threshold: 1 } } } } as const;
    const ref = { instrumentId: 'rb2610', indicator: 'order_count' } as const;
    const saving = client.saveInfoRateThresholds({
      set: [{ ...ref, op: '>', threshold: 1 }],
      remove: [ref],
      templateConfig,
    });
    emitter.emit('thresholdSetResponse', { reqId: 'r1', success: true, errorMsg: '' });
    await vi.advanceTimersByTimeAsync(5000);
    await expect(saving).resolves.toEqual({
      success: false,
      templateOnly: false,
      failures: [{ ...ref, kind: 'remove', message: '保存超时' }],
      timedOut: true,
    });
    expect(store.getState().productThresholdConfig).toEqual({});
    await client.saveInfoRateThresholds({ set: [], remove: [], templateConfig });
    expect(store.getState().productThresholdConfig).toEqual(templateConfig);
  });

  it('say that no margin is known instead of failing', async () => {
    const { client, sent } = openClientDesk();
    const input = {
      instrumentId: 'rb2610',
      exchangeId: 'SHFE',
      direction: 'LONG',
      price: 1,
      volume: 1,
    } as const;
    await expect(
      client.queryOrderMarginPreview([{ legId: 'a', input: { ...input, instrumentId: ' ' } }]),
    ).resolves.toMatchObject({ available: false, note: 'empty legs', legs: [] });
    expect(sent).toEqual([]);
    const preview = client.queryOrderMarginPreview([{ legId: 'a', input, underlyingPrice: Number.NaN }]);
    expect(sent[0]?.data.legs).toEqual([
      expect.not.objectContaining({ underlying_price: expect.anything() }),
    ]);
    await vi.advanceTimersByTimeAsync(15_000);
    await expect(preview).resolves.toMatchObject({ note: '保证金预估超时', legs: [{ legId: 'a' }] });
  });
});
