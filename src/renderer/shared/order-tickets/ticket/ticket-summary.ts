import { labelOf, OFFSET_OPTIONS } from './order-options';
import type { OrderTicketDraft, TicketLeg } from './ticket-draft';
import type { LegOrder } from './ticket-orders';
import { formatLadderPrice } from './ticket-prices';

/** 买入开仓; 卖出自动 when the gateway chooses between opening and closing. */
export function sideLabel(
  { side }: Pick<TicketLeg, 'side'>,
  {
    openCloseMode,
    offset,
    closeOnlyOffsets,
  }: Pick<OrderTicketDraft, 'openCloseMode' | 'offset' | 'closeOnlyOffsets'>,
): string {
  const automatic = closeOnlyOffsets ? '平仓' : '自动';
  return (side === 'buy' ? '买入' : '卖出') + (openCloseMode ? automatic : labelOf(OFFSET_OPTIONS, offset));
}

/** What will be sent, in the words of the button that sends it: 买入开仓 2手 @ 75000 */
export function describeTicket(ticket: OrderTicketDraft): string {
  const [leg] = ticket.legs;
  if (!leg) return '';
  if (ticket.mode === 'strategy') return `提交 ${ticket.legs.length} 个合约 × ${ticket.quantity} 笔`;
  const volume = ticket.quantity * leg.ratioQuantity;
  return `${sideLabel(leg, ticket)} ${volume}手 @ ${formatLadderPrice(leg.price, leg.priceStep)}`;
}

/** Whether the orders take margin. The chart's own orders manage positions that are there. */
export function opensPosition(
  { closeOnlyOffsets, analyticsSource, openCloseMode }: OrderTicketDraft,
  orders: readonly LegOrder[],
): boolean {
  if (closeOnlyOffsets || (analyticsSource === 'kline' && openCloseMode)) return false;
  return orders.some(({ input }) => input.offset === 'OPEN');
}
