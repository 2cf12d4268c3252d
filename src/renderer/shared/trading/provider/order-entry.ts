import { trackOrderSubmitSuccess } from '@/analytics/product-events';
import type {
  CtpOrderRuntime,
  OrderBatchItem,
  OrderBatchResult,
} from '@/ctp-trading/orders/ctp-order-runtime';
import type { MarginPreviewLeg } from '@/ctp-trading/requests/margin-preview';
import type { OrderSubmissionResult, PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { TradingStore } from '@/ctp-trading/state/trading-store';

export type CtpOrderEntry = ReturnType<typeof createOrderEntry>;

async function track<Item extends OrderBatchItem>(submission: Promise<OrderBatchResult<Item>>) {
  const outcome = await submission;
  if (outcome.status !== 'failed') trackOrderSubmitSuccess(outcome.items.length);
  return outcome;
}

/** The order runtime as tickets use it: always checked against the latest state. */
export function createOrderEntry(store: TradingStore, runtime: CtpOrderRuntime) {
  return {
    async submit(input: PlaceOrderInput): Promise<OrderSubmissionResult> {
      const result = await runtime.submit(store.getState(), input);
      trackOrderSubmitSuccess(1);
      return result;
    },
    submitMany: <Item extends OrderBatchItem>(items: readonly Item[]) =>
      track(runtime.submitMany(store.getState(), items)),
    submitTicket: <Item extends OrderBatchItem>(items: readonly Item[]) =>
      track(runtime.submitTicket(store.getState(), items)),
    previewMargin: (legs: readonly MarginPreviewLeg[]) => runtime.previewMargin(store.getState(), legs),
  };
}
