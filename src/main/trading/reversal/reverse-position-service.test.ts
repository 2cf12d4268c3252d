import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { buildReversePositionPlan } from '@/ctp-trading/orders/reverse-position-plan';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { Order } from '@/ctp-trading/records/order';
import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import type { OrderSubmissionResult, PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { StartReversePositionInput } from '@/ctp-trading/requests/reverse-position';
import type { ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleInstrument, sampleOrder, samplePosition } from '@/ctp-trading/testing/sample-records';
import { openClientDesk } from '../testing/client-desk';
import {
  ORDER_WAIT_TIMEOUT_MS,
  POSITION_REFRESH_TIMEOUT_MS,
  type ReversePositionClient,
  ReversePositionService,
} from './reverse-position-service';

const WINDOW = 3;
const long = samplePosition();

function setUp(written: readonly ReversePositionTask[] = []) {
  const store = new TradingStore({
    initialState: {
      wsStatus: 'connected',
      isLoggedIn: true,
      instruments: [sampleInstrument()],
      positions: { long },
    },
  });
  const sent: PlaceOrderInput[] = [];
  const answer = vi.fn(async (input: PlaceOrderInput) => {
    const result = { success: true, clientOrderId: input.clientOrderId, errorCode: '', errorMessage: '' };
    return result as OrderSubmissionResult;
  });
  const client = {
    getOrderSubmissionMode: () => 'ack-wait' as const,
    placeOrder: vi.fn<ReversePositionClient['placeOrder']>((input) => {
      sent.push(input);
      return answer(input);
    }),
    queryOrderMarginPreview: vi.fn(),
    refreshPositions: vi.fn(),
  };
  const quote = { bidPrice1: 3500, askPrice1: 3503, lastPrice: 3501 };
  const storage = {
    readReversePositionTasks: () => written,
    saveReversePositionTasks: vi.fn<(tasks: readonly ReversePositionTask[]) => void>(),
  };
  const options = {
    store,
    storage,
    logger: { debug: vi.fn(), info: vi.fn(), warn: vi.fn(), error: vi.fn() },
    getClient: () => client,
    getMarketData: vi.fn((): MarketTick | undefined => quote as MarketTick),
    requestRisk: vi.fn(async () => true),
    publishFeedback: vi.fn(),
  };
  const service = new ReversePositionService(options);

  const plan = buildReversePositionPlan({
    positions: { long },
    orders: [],
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    sourceDirection: 'LONG',
    maxVolume: 500,
  });
  if (!plan.ok) throw new Error(plan.reason);
  const input: StartReversePositionInput = {
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    hedgeFlag: 'SPECULATION',
    sourceDirection: 'LONG',
    priceMode: 'opponent',
    expectedPlan: plan.plan,
  };

  /** Lets the counter report one of the orders that were sent. */
  const report = (order: PlaceOrderInput | undefined, fields: Partial<Order> = {}) => {
    const { clientOrderId = '', volume = 0, direction, offset } = order!;
    store.upsertOrder(
      sampleOrder({
        orderSysId: clientOrderId,
        clientOrderId,
        volume,
        volumeTraded: volume,
        direction,
        offset,
        status: 'FILLED',
        ...fields,
      }),
    );
  };
  const task = () => store.getState().reversePositionTasks.at(-1)!;
  const descriptions = () => options.publishFeedback.mock.calls.map(([{ description }]) => description);
  return { ...options, service, client, quote, sent, answer, input, report, task, descriptions };
}

/** Lets pending promise steps run; no time passes. */
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe('a reversal', () => {
  it('closes, waits for the positions, then opens at the price of that moment', async () => {
    const { service, store, sent, quote, client, input, report, task, descriptions } = setUp();
    await expect(service.start(WINDOW, input)).resolves.toBe(task().taskId);
    expect(sent).toMatchObject([
      { offset: 'CLOSETODAY', volume: 3, price: 3500, submissionSource: 'REVERSE' },
      { offset: 'CLOSEYESTERDAY', volume: 4, price: 3500, submissionOwnerId: task().taskId },
    ]);

    report(sent[0], { volumeTraded: 1, status: 'PART_FILLED' });
    expect(task()).toMatchObject({ status: 'waiting_close_fills', closeFilledVolume: 1 });
    report(sent[0]);
    report(sent[1]);
    await settle();
    expect(task()).toMatchObject({ status: 'validating_post_close_position', closeFilledVolume: 7 });
    expect(client.refreshPositions).toHaveBeenCalledTimes(1);
    expect(sent).toHaveLength(2);

    quote.bidPrice1 = 3490;
    store.commitPositionsSnapshot({});
    await settle();
    expect(sent[2]).toMatchObject({ offset: 'OPEN', direction: 'SHORT', volume: 7, price: 3490 });
    expect(task().status).toBe('waiting_open_updates');

    report(sent[2], { volumeTraded: 0, status: 'SUBMITTED' });
    expect(task().status).toBe('waiting_open_fills');
    report(sent[2]);
    expect(task()).toMatchObject({ status: 'completed', openFilledVolume: 7 });
    expect(descriptions()).toEqual(['rb2610：反手完成']);
    await vi.advanceTimersByTimeAsync(ORDER_WAIT_TIMEOUT_MS);
    expect(task().status).toBe('completed');
  });

  it('sends nothing when the computer has slept before its first order', async () => {
    const { service: _, store, input, task, ...options } = setUp();
    const desk = openClientDesk({ tradingStore: store });
    const service = new ReversePositionService({ ...options, store, getClient: () => desk.client });
    desk.holdChecks();
    const starting = service.start(WINDOW, input);
    await settle();
    // The timers stood still, and the market went on.
    vi.setSystemTime(Date.now() + 6000);
    for (const { reqId } of desk.requestsOf('order.inforate.check')) desk.passCheck(reqId);
    await settle();
    expect(desk.requestsOf('order.new')).toEqual([]);
    expect(task().status).toBe('failed_close');
    expect(await starting).toBeNull();
  });

  it('does not wait for the question of another one', async () => {
    const { service, store, sent, answer, input, task } = setUp();
    const hedge = samplePosition({ hedgeFlag: 'HEDGE' });
    store.commitPositionsSnapshot({ long, hedge });
    answer.mockReturnValueOnce(new Promise(() => {}));
    void service.start(WINDOW, input);
    const expectedPlan = { ...input.expectedPlan, hedgeFlag: 'HEDGE' };
    await service.start(WINDOW, { ...input, hedgeFlag: 'HEDGE', expectedPlan });
    expect(sent.map(({ hedgeFlag }) => hedgeFlag)).toEqual(['SPECULATION', 'HEDGE', 'HEDGE']);
    expect(task().status).toBe('waiting_close_fills');
  });

  it('sends nothing when its checks take too long, the time for its own question aside', async () => {
    const { service, client, requestRisk, input, task, sent } = setUp();
    const question = { reason: 'threshold_triggered', message: '', orderPayload: {} } as const;
    let reply = (_yes: boolean) => {};
    requestRisk.mockReturnValueOnce(new Promise((resolve) => (reply = resolve)));
    const mayGo = vi.fn();
    client.placeOrder.mockImplementationOnce(async (_input, confirm, mayStillGo) => {
      mayGo(await confirm(question));
      await new Promise((resolve) => setTimeout(resolve, 6000));
      mayGo(mayStillGo());
      return null;
    });
    const started = service.start(WINDOW, input);
    await vi.advanceTimersByTimeAsync(60_000);
    expect(task().status).toBe('submitting_close_batch');
    reply(true);
    await vi.advanceTimersByTimeAsync(5000);
    expect(task()).toMatchObject({
      status: 'failed_close',
      statusMessage: expect.stringContaining('未发送'),
    });
    await vi.advanceTimersByTimeAsync(1000);
    expect([await started, mayGo.mock.calls, sent]).toEqual([null, [[true], [false]], []]);
  });

  it('asks the window that started it', async () => {
    const { service, client, requestRisk, input } = setUp();
    await service.start(WINDOW, input);
    const confirm = client.placeOrder.mock.calls[0]![1];
    const question = { reason: 'threshold_triggered', message: '', orderPayload: {} } as const;
    await confirm(question);
    expect(requestRisk).toHaveBeenCalledWith(WINDOW, question);
  });

  it.each([
    ['another one of the contract runs', { sourceDirection: 'SHORT' as const }, '该合约正在执行反手任务'],
    ['the contract is unknown', { instrumentId: 'xx' }, '合约当前不可交易'],
    ['nothing is held under the hedge flag', { hedgeFlag: 'HEDGE' }, '当前方向没有可反手持仓'],
  ])('is refused when %s', async (_case, fields, message) => {
    const { service, input } = setUp();
    const first = service.start(WINDOW, input);
    await expect(service.start(WINDOW, { ...input, ...fields })).rejects.toThrow(message);
    await first;
  });

  it('is refused when the positions are no longer those confirmed, or without a quote', async () => {
    const { service, store, input, getMarketData, sent } = setUp();
    getMarketData.mockReturnValueOnce(undefined);
    await expect(service.start(WINDOW, input)).rejects.toThrow('无法获取有效的反手平仓价格');
    store.commitPositionsSnapshot({ long: { ...long, position: 6, ydPosition: 3 } });
    await expect(service.start(WINDOW, input)).rejects.toThrow('确认反手前持仓或委托计划已变化');
    expect(sent).toEqual([]);
    expect(store.getState().reversePositionTasks).toEqual([]);
  });
});

describe('a reversal stops', () => {
  it.each<[string, (set: ReturnType<typeof setUp>) => unknown, string, string]>([
    [
      'when a close order is cancelled',
      ({ report, sent }) => report(sent[1], { status: 'CANCELED', statusMsg: '已撤单' }),
      'failed_close',
      '已撤单',
    ],
    [
      'when a close order is refused by an error alone',
      ({ service, sent }) => service.noteInsertRejected(sent[0]?.clientOrderId ?? '', ' '),
      'failed_close',
      '委托被柜台拒绝',
    ],
    [
      'when the close orders do not fill in time',
      () => vi.advanceTimersByTimeAsync(ORDER_WAIT_TIMEOUT_MS),
      'failed_close',
      '等待反手平仓成交超时',
    ],
    [
      'when they fill after the computer has slept',
      ({ report, sent, store }) => {
        vi.setSystemTime(Date.now() + ORDER_WAIT_TIMEOUT_MS + 1);
        for (const order of [...sent]) report(order);
        store.commitPositionsSnapshot({});
        return settle();
      },
      'interrupted',
      '平仓已成交，但已超过等待时间，未反向开仓',
    ],
    [
      'when the positions follow after the computer has slept',
      async ({ report, sent, store }) => {
        for (const order of [...sent]) report(order);
        await settle();
        vi.setSystemTime(Date.now() + POSITION_REFRESH_TIMEOUT_MS + 1);
        store.commitPositionsSnapshot({});
        await settle();
      },
      'interrupted',
      '平仓后持仓与预期不一致，已停止自动开仓',
    ],
    [
      'when the positions do not follow',
      ({ report, sent }) => {
        for (const order of [...sent]) report(order);
        return vi.advanceTimersByTimeAsync(POSITION_REFRESH_TIMEOUT_MS);
      },
      'interrupted',
      '平仓后持仓与预期不一致，已停止自动开仓',
    ],
    [
      'when there is no price to open at',
      ({ report, sent, store, getMarketData }) => {
        getMarketData.mockReturnValue(undefined);
        for (const order of [...sent]) report(order);
        store.commitPositionsSnapshot({});
        return settle();
      },
      'failed_open',
      '无法获取有效的反向开仓价格',
    ],
    [
      'when the session is lost',
      ({ store }) => store.resetTradingSession(),
      'interrupted',
      '交易会话已重置，反手任务已停止，请人工核对持仓和委托',
    ],
    [
      'when the user cancels all orders, though the close fills all the same',
      ({ service, report, sent, store }) => {
        service.stopAll();
        for (const order of [...sent]) report(order);
        store.commitPositionsSnapshot({});
        return settle();
      },
      'interrupted',
      '已全部撤单，反手任务已停止，请人工核对持仓和委托',
    ],
  ])('%s', async (_case, act, status, statusMessage) => {
    const set = setUp();
    await set.service.start(WINDOW, set.input);
    await act(set);
    expect(set.task()).toMatchObject({ status, statusMessage });
    expect(set.publishFeedback).toHaveBeenCalledTimes(1);
    expect(set.sent).toHaveLength(2);
    expect(set.storage.saveReversePositionTasks).toHaveBeenLastCalledWith([set.task()]);
    await vi.advanceTimersByTimeAsync(ORDER_WAIT_TIMEOUT_MS);
    expect(set.task().status).toBe(status);
  });

  it('and says first what was closed, where only the opening half has failed', async () => {
    const { service, input, report, sent, store, getMarketData, descriptions } = setUp();
    await service.start(WINDOW, input);
    getMarketData.mockReturnValue(undefined);
    for (const order of [...sent]) report(order);
    store.commitPositionsSnapshot({});
    await settle();
    expect(descriptions()).toEqual(['rb2610：已平仓 7 手，反向开仓未完成：无法获取有效的反向开仓价格']);
  });

  it('and names the close orders that go on working until they end, with a way to cancel them', async () => {
    const { service, store, input, report, sent, publishFeedback } = setUp();
    await service.start(WINDOW, input);
    const reportRest = (index: number, fields: Partial<Order> = {}) =>
      report(sent[index], { orderSysId: `${index}`, volumeTraded: 1, status: 'PART_FILLED', ...fields });
    for (const index of [1, 0]) reportRest(index);
    await vi.advanceTimersByTimeAsync(ORDER_WAIT_TIMEOUT_MS);
    reportRest(0, { status: 'CANCELED' });
    reportRest(0, { status: 'CANCELED', statusMsg: '已撤单' });
    // A break of the session says nothing about them.
    const { orders } = store.getState();
    for (const listed of [[], orders]) store.setState({ orders: listed });
    for (const statusMsg of ['', '全部成交']) {
      reportRest(1, { volumeTraded: 4, status: 'FILLED', statusMsg });
    }
    const notices = publishFeedback.mock.calls.map(([{ description, action, corrects }]) => [
      description,
      action?.commands.map((command: { input: CancelOrderInput }) => command.input.orderSysId),
      corrects,
    ]);
    const stopped = 'rb2610：等待反手平仓成交超时\n平仓委托';
    const ended = `${stopped} 0 已结束，2 手未成交，请核对持仓\n平仓委托`;
    expect(notices).toEqual([
      [`${stopped} 0 仍有 2 手未成交\n平仓委托 1 仍有 3 手未成交`, ['0', '1'], undefined],
      [`${ended} 1 仍有 3 手未成交`, ['1'], true],
      [`${ended} 1 已全部成交`, undefined, true],
    ]);
  });

  it('and names also one that is reported only after the refusal of the other', async () => {
    const { service, input, report, sent, descriptions } = setUp();
    await service.start(WINDOW, input);
    service.noteInsertRejected(sent[0]!.clientOrderId!, '资金不足');
    for (const volumeTraded of [1, 4]) {
      const status = volumeTraded === 4 ? 'FILLED' : 'PART_FILLED';
      report(sent[1], { orderSysId: '1', volumeTraded, status });
    }
    const stopped = 'rb2610：资金不足';
    expect(descriptions()).toEqual([
      stopped,
      `${stopped}\n平仓委托 1 仍有 3 手未成交`,
      `${stopped}\n平仓委托 1 已全部成交`,
    ]);
  });

  it('in the middle of a batch, and sends no more of it', async () => {
    const { service, answer, sent, input, task } = setUp();
    answer.mockImplementationOnce(async ({ clientOrderId }) => {
      service.stopAll();
      return { success: true, clientOrderId } as OrderSubmissionResult;
    });
    expect(await service.start(WINDOW, input)).toBeNull();
    expect([sent.length, task().status]).toEqual([1, 'interrupted']);
  });

  it('when the counter refuses a close order, with its words or those for its code', async () => {
    const { service, answer, input, task } = setUp();
    answer.mockResolvedValueOnce({
      success: false,
      errorCode: 'INSUFFICIENT_CLOSE_AVAILABLE',
      errorMessage: 'INSUFFICIENT_CLOSE_AVAILABLE',
    } as OrderSubmissionResult);
    expect(await service.start(WINDOW, input)).toBeNull();
    expect(task()).toMatchObject({
      status: 'failed_close',
      statusMessage: '可平数量不足，已有平仓委托可能占用了可用仓位',
    });
  });
});

describe('the journal', () => {
  const diskFull = () => {
    throw new Error('disk full');
  };

  it('that cannot be written keeps the orders back and the contract free', async () => {
    const { service, storage, sent, input, task } = setUp();
    storage.saveReversePositionTasks.mockImplementationOnce(diskFull);
    await expect(service.start(WINDOW, input)).rejects.toThrow('反手任务保存失败，未提交委托');
    expect(sent).toEqual([]);
    expect(task().status).toBe('failed_close');
    await service.start(WINDOW, input);
    expect(sent).toHaveLength(2);
  });

  it('that fails once the orders are out stops nothing', async () => {
    const { service, storage, store, logger, sent, input, report, task } = setUp();
    await service.start(WINDOW, input);
    storage.saveReversePositionTasks.mockImplementation(diskFull);
    for (const order of [...sent]) report(order);
    store.commitPositionsSnapshot({});
    await settle();
    report(sent[2]);
    expect(task().status).toBe('completed');
    expect(logger.error).toHaveBeenCalled();
  });

  it('shows a task cut short by a restart as interrupted and leaves ended ones alone', async () => {
    const before = setUp();
    await before.service.start(WINDOW, before.input);
    before.service.dispose();
    for (const order of [...before.sent]) before.report(order);
    await vi.advanceTimersByTimeAsync(ORDER_WAIT_TIMEOUT_MS);
    const running = before.task();
    expect(running.status).toBe('waiting_close_fills');

    const ended = { ...running, taskId: 'ended', status: 'completed' } as const;
    const after = setUp([ended, running]);
    expect(after.store.getState().reversePositionTasks).toEqual([
      ended,
      {
        ...running,
        status: 'interrupted',
        statusMessage: '客户端重启后任务状态不确定，已停止自动续单，请人工核对持仓和委托',
        isUntold: true,
        updatedAt: expect.any(Number),
      },
    ]);
    after.store.reset();
    expect(after.store.getState().reversePositionTasks).toHaveLength(2);
    expect(after.publishFeedback).not.toHaveBeenCalled();

    // Whose it was is told of it at his next login, once.
    const logIn = (accountId: string) => {
      after.store.updateLoginStatus(false, false);
      after.store.updateAccount({ accountId });
      after.store.updateLoginStatus(true, false);
    };
    const told = ['another', running.accountId, running.accountId].map((accountId) => {
      logIn(accountId);
      return after.descriptions().length;
    });
    expect(told).toEqual([0, 1, 1]);
    expect(after.descriptions()).toEqual([`rb2610：${after.task().statusMessage}`]);
    expect(after.storage.saveReversePositionTasks.mock.lastCall?.[0].at(-1)).toMatchObject({
      isUntold: false,
    });
  });
});
