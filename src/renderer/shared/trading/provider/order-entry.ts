import { trackOrderSubmitSuccess } from '@/analytics/product-events';
import type { CtpOrderRuntime, OrderBatchItem } from '@/ctp-trading/orders/ctp-order-runtime';
import type { MarginPreviewLeg } from '@/ctp-trading/requests/margin-preview';
import type { OrderSubmissionResult, PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { TradingStore } from '@/ctp-trading/state/trading-store';

export type CtpOrderEntry = ReturnType<typeof createOrderEntry>;

/** The order runtime as tickets use it: always checked against the latest state. */
export function createOrderEntry(store: TradingStore, runtime: CtpOrderRuntime) {
  return {
    async submit(input: PlaceOrderInput): Promise<OrderSubmissionResult> {
      const result = await runtime.submit(store.getState(), input);
      trackOrderSubmitSuccess(1);
      return result;
    },
    async submitMany<Item extends OrderBatchItem>(items: readonly Item[]) {
      const outcome = await runtime.submitMany(store.getState(), items);
      if (outcome.status !== 'failed') trackOrderSubmitSuccess(items.length);
      return outcome;
    },
    previewMargin: (legs: readonly MarginPreviewLeg[]) => runtime.previewMargin(store.getState(), legs),
  };
}
