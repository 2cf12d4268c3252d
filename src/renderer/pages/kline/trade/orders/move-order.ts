import type { Order } from '@/ctp-trading/records/order';
import type { RepriceOrderInput } from '@/ctp-trading/requests/change-order';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import { toCancelOrderInput } from '../../../../shared/order-tickets/sending/cancel-order';

/** Takes what is left of a working order to another price. */
export const createMove = (order: Order, newPrice: number): RepriceOrderInput => ({
  cancelInput: toCancelOrderInput(order),
  newPrice,
  repriceIntentId: generateSubmissionClientOrderId(),
  replacementClientOrderId: generateSubmissionClientOrderId(),
});
