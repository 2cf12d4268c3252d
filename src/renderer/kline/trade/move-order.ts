/*
 * Takes a working order to a new price by cancelling it and sending a replacement, both through
 * `sendAmendment`. The line that describes the move is built here too, and is handed over as a
 * function because the volume comes from `sendAmendment`.
 */
import type { Order } from '@/ctp-trading/records/order';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import { cancelInputOf } from '../../order-tickets/cancel-order';
import { orderRemainingVolume } from '../../order-tickets/replaced-order';
import { type AmendmentPort, sendAmendment } from '../../order-tickets/submit-amendment';
import type { TicketEnd } from '../../order-tickets/ticket-end';
import { formatLadderPrice } from '../../order-tickets/ticket-prices';

/**
 * Without a volume the text speaks of what is left of the order; `moveOrder` passes the one it is
 * given instead.
 */
export const describeMove = (
  order: Order,
  price: number,
  priceStep: number,
  volume = orderRemainingVolume(order),
): string => `${order.instrumentId} ${volume}手 @ ${formatLadderPrice(price, priceStep)}`;

/** Takes what is left of a working order to another price. */
export const moveOrder = (
  order: Order,
  price: number,
  priceStep: number,
  port: AmendmentPort,
): Promise<TicketEnd> =>
  sendAmendment(
    {
      ...{ cancelInput: cancelInputOf(order), newPrice: price },
      repriceIntentId: generateSubmissionClientOrderId(),
      replacementClientOrderId: generateSubmissionClientOrderId(),
    },
    (volume) => describeMove(order, price, priceStep, volume),
    port,
  );
