/*
 * Changes orders that already stand: cancels them, amends them or replaces a closing order with a
 * new one. Cancelling and amending go through the trader's own methods, while replacing sends its
 * request here and turns the phase of the result into an answer.
 */
import type { ReplaceCloseOrdersResult } from '@/ctp-trading/requests/change-order';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { DeskWindow } from '../desk-window';
import type { Acts, Trader } from '../trader';
import type { Answer } from '../wishes/order-wish';

export const CHANGE_ACTS: Acts = [
  ['cancel', cancel],
  ['cancel', cancel],
  ['cancel all', (trader, window) => trader.cancelAll(window)],
  ['amend', amend],
  ['amend', amend],
  ['replace', replace],
];

function cancel(trader: Trader, window: DeskWindow): void {
  const order = trader.pickOrder(window);
  if (order) trader.cancel(window, order);
}

function amend(trader: Trader, window: DeskWindow): void {
  const order = trader.pickOrder(window);
  // Only the untraded rest is ordered anew: of 5 lots with 2 traded, 3 remain.
  const input = order && trader.order(window, { ...order, volume: order.volume - order.volumeTraded });
  if (input) trader.amend(window, order, { ...input, hedgeFlag: order.hedgeFlag });
}

function replace(trader: Trader, window: DeskWindow): void {
  const order = trader.pick(
    window.state.orders.filter((known) => isWorkingOrderStatus(known.status) && known.offset !== 'OPEN'),
  );
  const terms = order && trader.order(window, { ...order, volume: order.volume - order.volumeTraded });
  if (!terms) return;
  // The hedge flag and, below, the offset come from the old order, so that the replacement closes
  // the same holding.
  const input = { ...terms, hedgeFlag: order.hedgeFlag };
  const result = window.invoke({
    type: 'replace-close-orders',
    input: {
      cancelOrderIds: [order.orderSysId],
      newOrder: { ...input, offset: order.offset },
      replacementClientOrderId: input.clientOrderId,
    },
  });
  trader.follow(result.then(readReplaceAnswer), trader.wish(input, 'replacement'));
}

function readReplaceAnswer({ phase, errorMessage }: ReplaceCloseOrdersResult): [Answer, string] {
  if (phase === 'SUBMITTED') return ['sent', ''];
  // In these two phases the outcome is open; counting them as refused would claim too much.
  const isUnknown = phase === 'ACK_TIMEOUT' || phase === 'RECOVERY_REQUIRED';
  return [isUnknown ? 'unknown' : 'refused', `${phase} ${errorMessage}`];
}
