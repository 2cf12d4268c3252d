import { createLogger, type Logger } from '@/analytics/client-logger';
import { findSubmissionError, type OrderTransport } from '@/ctp-trading/orders/ctp-order-runtime';
import type { OrderSubmissionResult, PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { type CtpError, ctpError, toCtpError } from '@/ctp-trading/vocabulary/errors';
import { invoke, requireCtpElectronApi, send } from './ctp-bridge';

interface OrderTransportOptions {
  /** Hears of every order that went out, and of those that were refused or had no answer why. */
  readonly onPlaced?: (input: PlaceOrderInput, error?: CtpError) => void;
}

/** Carries orders, and logs how long each leg of a batch took. */
export function createCtpElectronOrderTransport({
  onPlaced,
}: OrderTransportOptions = {}): Required<OrderTransport> {
  const legs = new LegTimer(createOrderLogger());
  const follow = async (input: PlaceOrderInput, sending: Promise<OrderSubmissionResult | null>) => {
    const leg = legs.begin(input);
    try {
      const result = await sending;
      leg.complete(result?.success === true);
      if (result) {
        // Some refusals have a code alone.
        const errorMessage = result.errorMessage || result.errorCode;
        onPlaced?.(input, findSubmissionError({ ...result, errorMessage }));
      }
      return result;
    } catch (error) {
      leg.fail(error);
      const failure = normalizeTransportError(error, 'CTP 订单提交失败');
      onPlaced?.(input, failure);
      throw failure;
    }
  };
  return {
    getOrderSubmissionMode: () => requireCtpElectronApi().getCtpRuntimeEndpoint().orderSubmissionMode,
    beginStrategyBatch(batchId) {
      legs.beginBatch(batchId);
      send({ type: 'begin-strategy-batch', batchId });
    },
    endStrategyBatch(batchId) {
      send({ type: 'end-strategy-batch', batchId });
      legs.endBatch(batchId);
    },
    async placeOrder(input) {
      // On its way before anything is noted down: writing the log takes longer than sending.
      const sending = invoke({ type: 'place-order', input });
      return follow(input, sending);
    },
    async placeOrders(inputs) {
      const sending = invoke({ type: 'place-orders', inputs: [...inputs] });
      return Promise.all(
        inputs.map((input, index) =>
          follow(
            input,
            sending.then((results) => results?.[index] ?? null),
          ),
        ),
      );
    },
    async queryOrderMarginPreview(inputs) {
      try {
        return await invoke({ type: 'query-order-margin-preview', inputs: [...inputs] });
      } catch (error) {
        throw normalizeTransportError(error, '保证金预览失败');
      }
    },
  };
}

function normalizeTransportError(error: unknown, fallback: string): CtpError {
  const failure = toCtpError(error, fallback);
  return failure.message ? failure : ctpError(failure.code, fallback, { cause: error });
}

const createOrderLogger = () =>
  typeof window !== 'undefined' && window.location ? createLogger('ctp-order-transport') : undefined;

/** Numbers the orders of a batch and measures them. */
class LegTimer {
  readonly #logger: Pick<Logger, 'info' | 'warn'> | undefined;
  #batchId: string | null = null;
  #lastSequence = 0;
  #previousCompletedAt: number | null = null;

  constructor(logger: Pick<Logger, 'info' | 'warn'> | undefined) {
    this.#logger = logger;
  }

  beginBatch(batchId: string): void {
    this.#batchId = batchId;
    this.#lastSequence = 0;
    this.#previousCompletedAt = null;
  }

  endBatch(batchId: string): void {
    if (batchId !== this.#batchId) return;
    this.#batchId = null;
    this.#previousCompletedAt = null;
  }

  begin({ instrumentId, clientOrderId }: PlaceOrderInput) {
    const startedAt = performance.now();
    this.#lastSequence += 1;
    const leg = { sequence: this.#lastSequence, instrumentId, clientOrderId };
    const gap = this.#previousCompletedAt === null ? null : Math.round(startedAt - this.#previousCompletedAt);
    this.#logger?.info('renderer placeOrder IPC start', {
      action: 'order.batch.leg.start',
      context: { batchId: this.#batchId, ...leg, gapSincePreviousCompleteMs: gap },
    });
    const end = () => {
      const endedAt = performance.now();
      this.#previousCompletedAt = endedAt;
      return { batchId: this.#batchId, ...leg, elapsedMs: Math.round(endedAt - startedAt) };
    };
    return {
      complete: (success: boolean) =>
        this.#logger?.info('renderer placeOrder IPC complete', {
          action: 'order.batch.leg.complete',
          context: { ...end(), success },
        }),
      fail: (error: unknown) =>
        this.#logger?.warn('renderer placeOrder IPC failed', {
          action: 'order.batch.leg.failed',
          context: end(),
          error,
        }),
    };
  }
}
