/*
 * Fills in a stop order's form, submits it as the dialog would and records what should come of it.
 * A form that would be refused is dropped before anything is sent.
 */
import { findClosableLots } from '@/ctp-trading/orders/closable-lots';
import {
  createStopOrderForm,
  findStopOrderRefusal,
  toConditionalOrderInput,
} from '@/renderer/shared/order-tickets/stop-orders/stop-order-form';
import type { StopOrderRequest } from '@/renderer/shared/order-tickets/stop-orders/stop-order-request';
import { submitStopOrder } from '@/renderer/shared/order-tickets/stop-orders/submit-stop-order';
import type { DeskWindow } from '../desk-window';
import type { Trader } from '../trader';
import { termsOf } from './stop-acts';

/** Confirms the dialog of a stop order as it opens, for more lots than any other order has. */
export function confirmStopOrder(
  trader: Trader,
  window: DeskWindow,
  request: StopOrderRequest,
  closes = false,
): void {
  const { instrumentId, side, triggerPrice } = request;
  const opened = createStopOrderForm(request);
  // A form that opens with 2 lots is confirmed with 8.
  const form = { ...opened, volume: opened.volume + 6 };
  if (findStopOrderRefusal(form, request)) return;
  const lots = findClosableLots(window.state, instrumentId, side, form.hedgeFlag);
  const input = toConditionalOrderInput(form, request, lots);
  const clientConditionalId = `stop-${trader.records.length}`;
  // The client id is added on the way out, so that the order matches the key below. Changing an
  // order is rejected, since this path creates new ones.
  const told = submitStopOrder(input, undefined, {
    createConditionalOrder: (order) =>
      window.invoke({ type: 'create-conditional-order', input: { ...order, clientConditionalId } }),
    updateConditionalOrder: () => Promise.reject(new Error('A new one changes none')),
  }).then(({ tone, title, description }) => {
    if (tone !== 'success') throw new Error(`${title} ${description}`);
  });
  // Whatever the dialog has made of it.
  const offset = closes && input.offset === 'OPEN' ? 'CLOSE' : input.offset;
  const terms = termsOf({ ...input, triggerPrice, offset });
  trader.want({ key: `stop order ${clientConditionalId}`, terms }, told);
}
