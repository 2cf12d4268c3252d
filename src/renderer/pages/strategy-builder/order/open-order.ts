import { create } from 'zustand';
import { isUnderWay } from '../../../shared/order-tickets/sending/ticket-progress';
import { onPageOrdersEnd } from '../../../shared/order-tickets/ticket/page-orders';
import type { OrderTicketDraft } from '../../../shared/order-tickets/ticket/ticket-draft';
import type { StrategyOrder } from './create-order-draft';

interface OpenOrder extends StrategyOrder {
  /** What the strategy was when the ticket was made, and where. */
  readonly contracts: string;
  readonly place: string;
  /** The entry in the window's history. */
  readonly locationKey: string;
}

/** The ticket of the builder. It outlives the page, which goes when another one is looked at. */
export const useOpenOrder = create<{ readonly order?: OpenOrder }>(() => ({}));

export const openOrder = (order: OpenOrder): void => useOpenOrder.setState({ order });

function change(ticketId: string, next: (order: OpenOrder) => OpenOrder | undefined): void {
  const { order } = useOpenOrder.getState();
  if (order?.ticket.id === ticketId) useOpenOrder.setState({ order: next(order) });
}

/** Closes that very ticket, and none that has taken its place. */
export const dismissOrder = (ticketId: string): void => change(ticketId, () => undefined);

/** Takes over what the user has edited. */
export const keepOrder = (ticket: OrderTicketDraft): void =>
  change(ticket.id, (order) => ({ ...order, ticket }));

/** Closes the ticket unless it is wanted still; yields whether there was one that had not been sent. */
export function endOrder(isWanted: (order: OpenOrder) => boolean = () => false): boolean {
  const { order } = useOpenOrder.getState();
  if (!order || isWanted(order)) return false;
  useOpenOrder.setState({ order: undefined });
  return !isUnderWay(order.ticket.id);
}

onPageOrdersEnd(endOrder);
