import { describe, expect, it, vi } from 'vitest';
import type { OrderSubmissionResult, PlaceOrderInput } from '../requests/place-order';
import { DEFAULT_TRADING_STATE } from '../state/trading-state';
import { sampleInstrument } from '../testing/sample-records';
import { CtpOrderRuntime, type OrderTransport } from './ctp-order-runtime';

const state = {
  ...DEFAULT_TRADING_STATE,
  wsStatus: 'connected',
  isLoggedIn: true,
  instruments: [sampleInstrument()],
} as const;

const leg = (clientOrderId: string, fields: Partial<PlaceOrderInput> = {}) => ({
  legId: clientOrderId,
  input: {
    clientOrderId,
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    direction: 'LONG',
    offset: 'OPEN',
    priceType: 'LIMIT',
    price: 3500,
    volume: 1,
    ...fields,
  } satisfies PlaceOrderInput,
});

function answer(input: PlaceOrderInput, fields: Partial<OrderSubmissionResult> = {}): OrderSubmissionResult {
  return {
    success: true,
    clientOrderId: input.clientOrderId ?? '',
    errorCode: '',
    errorMessage: '',
    errorSource: 'gateway',
    replayed: false,
    recoveryState: '',
    ...fields,
  };
}

function createTransport(answers: Record<string, Partial<OrderSubmissionResult>> = {}) {
  return {
    placeOrder: vi.fn<OrderTransport['placeOrder']>(async (input) =>
      answer(input, answers[input.clientOrderId ?? '']),
    ),
    placeOrders: vi.fn<NonNullable<OrderTransport['placeOrders']>>(async (inputs) =>
      inputs.map((input) => answer(input, answers[input.clientOrderId ?? ''])),
    ),
    queryOrderMarginPreview: vi.fn(),
    getOrderSubmissionMode: vi.fn<NonNullable<OrderTransport['getOrderSubmissionMode']>>(() => 'ack-wait'),
    beginStrategyBatch: vi.fn(),
    endStrategyBatch: vi.fn(),
  };
}

const unknown = { success: false, errorCode: 'ORDER_SUBMISSION_UNKNOWN', errorMessage: '?' };

describe('one order', () => {
  it.each([
    [null, 'order-declined', '订单未提交'],
    [{ success: true, accepted: false, errorCode: 'X', errorMessage: 'y' }, 'X', 'y'],
    [{ success: false }, 'order-rejected', 'CTP 未接受订单'],
  ])('answered with %o is a failure', async (reply, code, message) => {
    const transport = createTransport();
    transport.placeOrder.mockImplementation(async (input) => reply && answer(input, reply));
    const runtime = new CtpOrderRuntime(transport);
    await expect(runtime.submit(state, leg('a').input)).rejects.toMatchObject({
      code,
      message,
      retryable: false,
    });
    expect(runtime.isSubmitting).toBe(false);
  });

  it('keeps a second submission out until it is done', async () => {
    const transport = createTransport();
    const runtime = new CtpOrderRuntime(transport);
    const first = runtime.submit(state, leg('a').input);
    await expect(runtime.submitMany(state, [leg('b')])).rejects.toMatchObject({
      message: '订单正在提交，请勿重复操作',
    });
    await expect(first).resolves.toMatchObject({ clientOrderId: 'a' });
    await expect(runtime.submit(state, leg('c').input)).resolves.toMatchObject({ clientOrderId: 'c' });
    expect(transport.placeOrder).toHaveBeenCalledTimes(2);
  });
});

describe('a batch', () => {
  it('stops after an order whose fate is unknown when it goes in order', async () => {
    const transport = createTransport({ a: unknown });
    const batch = await new CtpOrderRuntime(transport).submitMany(state, [
      leg('a'),
      leg('b', { volume: 0 }),
      leg('c'),
    ]);
    expect(batch).toMatchObject({ status: 'failed', submitted: 0, failed: 3 });
    expect(batch.items.map((item) => [item.legId, item.clientOrderId, item.error?.code])).toEqual([
      ['a', null, 'ORDER_SUBMISSION_UNKNOWN'],
      ['b', null, 'NOT_ATTEMPTED_AFTER_UNKNOWN'],
      ['c', null, 'NOT_ATTEMPTED_AFTER_UNKNOWN'],
    ]);
    expect(transport.placeOrder).toHaveBeenCalledTimes(1);
    const batchId = transport.beginStrategyBatch.mock.calls[0]?.[0];
    expect(batchId).toMatch(/^strategy-batch-/);
    expect(transport.endStrategyBatch).toHaveBeenCalledWith(batchId);
  });

  it('sends everything at once when nobody waits for acknowledgements', async () => {
    const transport = createTransport({ a: unknown, c: { submissionPersistence: 'volatile' } });
    transport.getOrderSubmissionMode.mockReturnValue('fire-and-forget');
    transport.placeOrder.mockImplementationOnce(async () => {
      throw new Error('WebSocket 未连接');
    });
    const batch = await new CtpOrderRuntime(transport).submitMany(state, [
      leg('a'),
      leg('b', { price: 0 }),
      leg('c'),
    ]);
    expect(batch).toMatchObject({
      status: 'partial-success',
      submitted: 1,
      failed: 2,
      items: [
        { error: { code: 'unknown', message: 'WebSocket 未连接' } },
        { error: { code: 'invalid-price' } },
        { clientOrderId: 'c', error: null, submissionPersistence: 'volatile' },
      ],
    });
  });

  it('of nothing succeeds without a bracket', async () => {
    const transport = createTransport();
    await expect(new CtpOrderRuntime(transport).submitMany(state, [])).resolves.toEqual({
      status: 'success',
      submitted: 0,
      failed: 0,
      items: [],
    });
    expect(transport.beginStrategyBatch).not.toHaveBeenCalled();
  });
});

describe('a ticket of several contracts', () => {
  const instruments = [sampleInstrument(), sampleInstrument({ instrumentId: 'rb2701' })];
  const submit = (transport: OrderTransport, fields: Partial<PlaceOrderInput> = {}) =>
    new CtpOrderRuntime(transport).submitTicket({ ...state, instruments }, [
      leg('sold'),
      leg('bought', { instrumentId: 'rb2701', ...fields }),
    ]);

  it('goes out as a whole, and each leg has its own answer', async () => {
    const transport = createTransport({ sold: unknown });
    expect(await submit(transport)).toMatchObject({
      status: 'partial-success',
      items: [{ error: { code: 'ORDER_SUBMISSION_UNKNOWN' } }, { clientOrderId: 'bought', error: null }],
    });
    expect(transport.placeOrder).not.toHaveBeenCalled();
  });

  it('stays whole when a leg is not valid, or a question about it is answered with no', async () => {
    const transport = createTransport();
    expect(await submit(transport, { volume: 0 })).toMatchObject({
      status: 'failed',
      items: [{ error: { message: '其他合约未通过检查，未提交' } }, { error: { code: 'invalid-quantity' } }],
    });
    expect(transport.placeOrders).not.toHaveBeenCalled();
    transport.placeOrders.mockResolvedValue(null);
    const declined = { error: { code: 'order-declined' } };
    expect(await submit(transport)).toMatchObject({ status: 'failed', items: [declined, declined] });
  });
});

it('previews the margin only for those logged in', async () => {
  const transport = createTransport();
  transport.queryOrderMarginPreview.mockRejectedValue(new Error('x'));
  const runtime = new CtpOrderRuntime(transport);
  await expect(runtime.previewMargin(DEFAULT_TRADING_STATE, [])).rejects.toMatchObject({
    code: 'not-connected',
    retryable: true,
  });
  await expect(runtime.previewMargin(state, [])).rejects.toMatchObject({
    code: 'margin-preview-failed',
    retryable: true,
  });
});
