import type { OrderTicketDraft } from '@/renderer/shared/order-tickets/ticket/ticket-draft';
import { formatLadderPrice } from '@/renderer/shared/order-tickets/ticket/ticket-prices';
import type { Evidence, OrderInput } from '../wishes/order-wish';

/** What somebody wants who reads the ticket and nothing else. */
export function readWishes(ticket: OrderTicketDraft, idOf: (index: number) => string): OrderInput[] {
  const { openCloseMode, offset, quantity, priceType, timeInForce, hedgeFlag } = ticket;
  return ticket.legs.map((leg, index) => ({
    clientOrderId: idOf(index),
    instrumentId: leg.instrumentId,
    exchangeId: leg.exchangeId ?? '',
    direction: leg.side === 'buy' ? 'LONG' : 'SHORT',
    priceType,
    timeInForce,
    hedgeFlag,
    ...(!openCloseMode && { offset }),
    price: Number(formatLadderPrice(leg.price, leg.priceStep)),
    volume: quantity * leg.ratioQuantity,
  }));
}

/** The parts of an automatic order add up to the ticket's lots, or the user knows of one that was refused. */
export const findLostParts =
  ({ clientOrderId, volume }: OrderInput) =>
  ({ orders, notices }: Evidence): string | undefined => {
    const parts = orders.filter(
      (order) => order.clientOrderId === clientOrderId || order.clientOrderId.startsWith(`${clientOrderId}-`),
    );
    const sum = parts.reduce((lots, part) => lots + part.volume, 0);
    const isTold = notices.some(({ tone }) => tone === 'error');
    if (sum === volume || (sum < volume && isTold)) return undefined;
    return `The parts of ${clientOrderId} add up to ${sum} lots, not ${volume}`;
  };

/** Whoever closes a position opens none, and closes no more of it than the ticket said. */
export const findOpenedLots =
  ({ id, quantity }: OrderTicketDraft) =>
  ({ orders }: Evidence): string | undefined => {
    const parts = orders.filter(({ clientOrderId }) => clientOrderId.startsWith(`ticket-${id}-`));
    const lots = parts.reduce((sum, { volume }) => sum + volume, 0);
    if (lots <= quantity && parts.every(({ offset }) => offset !== 'OPEN')) return undefined;
    return `Wanted to close ${quantity} lots, but got ${JSON.stringify(parts)}`;
  };

/** Old and new order together get what the ticket asked for when it was sent, however much traded meanwhile. */
export function findDoubledLots(
  ticket: Pick<OrderTicketDraft, 'replaceCancelInput' | 'quantity' | 'replacedTradedVolume'>,
  { clientOrderId }: OrderInput,
) {
  const { replaceCancelInput, quantity, replacedTradedVolume = 0 } = ticket;
  const wanted = quantity + replacedTradedVolume;
  return ({ orders }: Evidence): string | undefined => {
    const replacement = orders.find((order) => order.clientOrderId === clientOrderId);
    const original = orders.find(
      ({ sysId, exchange }) =>
        sysId.trim() === replaceCancelInput?.orderSysId.trim() && exchange === replaceCancelInput.exchangeId,
    );
    if (!replacement || !original || replacement.volume + original.traded === wanted) return undefined;
    return `Wanted ${wanted} lots, but ${original.traded} traded and ${replacement.volume} were asked for again`;
  };
}
