import type { MarginPreviewLeg, OrderMarginPreview } from '../requests/margin-preview';
import {
  ORDER_SUBMISSION_UNKNOWN,
  type OrderSubmissionMode,
  type OrderSubmissionResult,
  type PlaceOrderInput,
} from '../requests/place-order';
import { generateClientOrderId } from '../vocabulary/client-order-id';
import { type CtpError, ctpError, toCtpError } from '../vocabulary/errors';
import {
  findSessionError,
  type OrderCheckState,
  type SessionState,
  validatePlaceOrder,
} from './validate-place-order';

type Eventually<T> = T | Promise<T>;

/** Whoever carries orders: the bridge in a window, the trading client in the main process. */
export interface OrderTransport {
  /** Yields nothing when the order was not sent. */
  placeOrder(input: PlaceOrderInput): Promise<OrderSubmissionResult | null | undefined>;
  /** The same for the orders of a ticket, with all questions before the first one is sent; whoever has tickets has it. */
  placeOrders?(inputs: readonly PlaceOrderInput[]): Promise<readonly (OrderSubmissionResult | null)[] | null>;
  queryOrderMarginPreview(inputs: readonly MarginPreviewLeg[]): Promise<OrderMarginPreview>;
  getOrderSubmissionMode?(): Eventually<OrderSubmissionMode>;
  /** Between the two, account and position queries wait for the end of the batch. */
  beginStrategyBatch?(batchId: string): Eventually<unknown>;
  endStrategyBatch?(batchId: string): Eventually<unknown>;
}

export interface OrderBatchItem {
  readonly input: PlaceOrderInput;
}

type OrderBatchItemResult<Item extends OrderBatchItem> = Item & {
  /** Null when the order was not submitted. */
  readonly clientOrderId: string | null;
  readonly error: CtpError | null;
  readonly submissionPersistence?: string;
};

export interface OrderBatchResult<Item extends OrderBatchItem> {
  readonly status: 'success' | 'partial-success' | 'failed';
  readonly submitted: number;
  readonly failed: number;
  readonly items: readonly OrderBatchItemResult<Item>[];
}

/** Nothing was tried: an earlier submission is still on its way. */
export const ORDER_SUBMISSION_BUSY = 'order-submission-busy';

/** The user has said no to a question about the order. */
export const ORDER_DECLINED = 'order-declined';

const HELD_BACK = ctpError('order-held-back', '其他合约未通过检查，未提交');

/** Submits orders, one submission (an order or a batch) at a time, and says how each ended. */
export class CtpOrderRuntime {
  readonly #transport: OrderTransport;
  #submitting = false;

  constructor(transport: OrderTransport) {
    this.#transport = transport;
  }

  get isSubmitting(): boolean {
    return this.#submitting;
  }

  /** Throws an error record when the order was not taken. */
  async submit(state: OrderCheckState, input: PlaceOrderInput): Promise<OrderSubmissionResult> {
    this.#refuseWhenBusy();
    const validation = validatePlaceOrder(state, input);
    if (!validation.ok) throw validation.error;
    return this.#whileBusy(async () => {
      const result = await this.#transport.placeOrder(input);
      const error = findSubmissionError(result);
      if (error) throw error;
      return result!;
    });
  }

  async submitMany<Item extends OrderBatchItem>(
    state: OrderCheckState,
    items: readonly Item[],
  ): Promise<OrderBatchResult<Item>> {
    this.#refuseWhenBusy();
    return this.#whileBusy(async () => {
      const batchId = items.length > 1 ? generateClientOrderId('strategy-batch') : undefined;
      const mode = (await this.#transport.getOrderSubmissionMode?.()) ?? 'fire-and-forget';
      const submitAll = mode === 'fire-and-forget' ? submitTogether : submitInOrder;
      return this.#withinBatch(batchId, async () =>
        summarizeBatch(await submitAll(this.#ofBatch(batchId), state, items)),
      );
    });
  }

  /**
   * The orders of one ticket. Those of several contracts belong together, and one of them alone is a risk that nobody
   * wanted: one that isn't valid, or a no to the question about one, keeps all of them back.
   */
  async submitTicket<Item extends OrderBatchItem>(
    state: OrderCheckState,
    items: readonly Item[],
  ): Promise<OrderBatchResult<Item>> {
    const { placeOrders } = this.#transport;
    const isOfSeveral = new Set(items.map(({ input }) => input.instrumentId)).size > 1;
    if (!placeOrders || !isOfSeveral) return this.submitMany(state, items);
    this.#refuseWhenBusy();
    const validations = items.map(({ input }) => validatePlaceOrder(state, input));
    if (!validations.every(({ ok }) => ok)) {
      const refusals = validations.map((validation) => (validation.ok ? HELD_BACK : validation.error));
      return summarizeBatch(items.map((item, index) => notSubmitted(item, refusals[index]!)));
    }
    return this.#whileBusy(() => {
      const batchId = generateClientOrderId('strategy-batch');
      return this.#withinBatch(batchId, async () => {
        const results = await placeOrders(items.map(({ input }) => ({ ...input, batchId })));
        return summarizeBatch(items.map((item, index) => readResult(item, results?.[index])));
      });
    });
  }

  async previewMargin(state: SessionState, inputs: readonly MarginPreviewLeg[]): Promise<OrderMarginPreview> {
    const sessionError = findSessionError(state);
    if (sessionError) throw sessionError;
    try {
      return await this.#transport.queryOrderMarginPreview(inputs);
    } catch (cause) {
      throw ctpError('margin-preview-failed', '保证金预览失败', { cause, retryable: true });
    }
  }

  /** Whoever stops a batch means its orders alone. */
  #ofBatch(batchId: string | undefined): Pick<OrderTransport, 'placeOrder'> {
    if (!batchId || !this.#transport.beginStrategyBatch) return this.#transport;
    return { placeOrder: (input) => this.#transport.placeOrder({ ...input, batchId }) };
  }

  #refuseWhenBusy(): void {
    if (this.#submitting) throw ctpError(ORDER_SUBMISSION_BUSY, '订单正在提交，请勿重复操作');
  }

  async #whileBusy<T>(work: () => Promise<T>): Promise<T> {
    this.#submitting = true;
    try {
      return await work();
    } finally {
      this.#submitting = false;
    }
  }

  async #withinBatch<T>(batchId: string | undefined, work: () => Promise<T>): Promise<T> {
    if (!batchId || !this.#transport.beginStrategyBatch) return work();
    try {
      await this.#transport.beginStrategyBatch(batchId);
      return await work();
    } finally {
      await this.#transport.endStrategyBatch?.(batchId);
    }
  }
}

/** Submits one order of a batch; never fails, but says in the result how it went. */
export async function submitBatchItem<Item extends OrderBatchItem>(
  transport: Pick<OrderTransport, 'placeOrder'>,
  item: Item,
  input: PlaceOrderInput,
): Promise<OrderBatchItemResult<Item>> {
  try {
    return readResult(item, await transport.placeOrder(input));
  } catch (error) {
    return notSubmitted(item, toCtpError(error, '下单失败'));
  }
}

function readResult<Item extends OrderBatchItem>(
  item: Item,
  result: OrderSubmissionResult | null | undefined,
): OrderBatchItemResult<Item> {
  const error = findSubmissionError(result);
  if (error) return notSubmitted(item, error);
  const { clientOrderId, submissionPersistence } = result!;
  const submitted = { ...item, clientOrderId, error: null };
  return submissionPersistence === undefined ? submitted : { ...submitted, submissionPersistence };
}

async function submitTogether<Item extends OrderBatchItem>(
  transport: Pick<OrderTransport, 'placeOrder'>,
  state: OrderCheckState,
  items: readonly Item[],
): Promise<OrderBatchItemResult<Item>[]> {
  return Promise.all(
    items.map((item) => {
      const validation = validatePlaceOrder(state, item.input);
      return validation.ok
        ? submitBatchItem(transport, item, item.input)
        : notSubmitted(item, validation.error);
    }),
  );
}

/** After an order whose fate is unknown nothing more is sent: the counter may hold it already. */
async function submitInOrder<Item extends OrderBatchItem>(
  transport: Pick<OrderTransport, 'placeOrder'>,
  state: OrderCheckState,
  items: readonly Item[],
): Promise<OrderBatchItemResult<Item>[]> {
  const validations = items.map((item) => validatePlaceOrder(state, item.input));
  const results: OrderBatchItemResult<Item>[] = [];
  let fateUnknown = false;
  for (const [index, item] of items.entries()) {
    const validation = validations[index]!;
    if (fateUnknown) {
      results.push(
        notSubmitted(item, ctpError('NOT_ATTEMPTED_AFTER_UNKNOWN', '前序订单提交状态未知，未尝试提交')),
      );
    } else if (!validation.ok) {
      results.push(notSubmitted(item, validation.error));
    } else {
      const result = await submitBatchItem(transport, item, item.input);
      fateUnknown = result.error?.code === ORDER_SUBMISSION_UNKNOWN;
      results.push(result);
    }
  }
  return results;
}

export function findSubmissionError(result: OrderSubmissionResult | null | undefined): CtpError | undefined {
  if (!result) return ctpError(ORDER_DECLINED, '订单未提交');
  if (result.success && result.accepted !== false) return undefined;
  return ctpError(result.errorCode || 'order-rejected', result.errorMessage || 'CTP 未接受订单', {
    cause: result,
  });
}

function notSubmitted<Item extends OrderBatchItem>(item: Item, error: CtpError): OrderBatchItemResult<Item> {
  return { ...item, clientOrderId: null, error };
}

function summarizeBatch<Item extends OrderBatchItem>(
  items: readonly OrderBatchItemResult<Item>[],
): OrderBatchResult<Item> {
  const submitted = items.filter((item) => item.clientOrderId !== null).length;
  const failed = items.length - submitted;
  const status = failed === 0 ? 'success' : submitted > 0 ? 'partial-success' : 'failed';
  return { status, submitted, failed, items };
}
