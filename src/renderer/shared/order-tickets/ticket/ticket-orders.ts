import { isPriceAlignedToTick } from '@/ctp-trading/orders/price-tick';
import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { isUsablePrice } from '../../trading/quotes/usable-price';
import type { OrderTicketDraft, TicketLeg } from './ticket-draft';

export interface LegOrder {
  readonly legId: string;
  readonly kind: TicketLeg['kind'];
  readonly sourceLegId?: string;
  readonly input: PlaceOrderInput;
}

export type TicketOrders =
  | { readonly ok: true; readonly orders: readonly LegOrder[] }
  | {
      readonly ok: false;
      readonly reason:
        | 'no-legs'
        | 'invalid-volume'
        | 'invalid-price'
        | 'invalid-price-tick'
        | 'missing-exchange';
      /** The leg that failed. */
      readonly instrumentId?: string;
    };

const isVolume = (value: number) => Number.isInteger(value) && value > 0;

/** The orders that a ticket sends, one a leg; a single leg at fault keeps all of them back. */
export function buildPlaceOrderInputsFromOrderTicket(
  ticket: OrderTicketDraft,
  { resolveExchangeId }: { resolveExchangeId?: (instrumentId: string) => string | undefined } = {},
): TicketOrders {
  if (ticket.legs.length === 0) return { ok: false, reason: 'no-legs' };
  if (!isVolume(ticket.quantity)) return { ok: false, reason: 'invalid-volume' };

  const orders: LegOrder[] = [];
  for (const { id: legId, kind, sourceLegId, ...leg } of ticket.legs) {
    const instrumentId = leg.instrumentId.trim();
    const volume = ticket.quantity * leg.ratioQuantity;
    const fail = (reason: Extract<TicketOrders, { ok: false }>['reason']): TicketOrders => ({
      ok: false,
      reason,
      instrumentId,
    });
    if (!instrumentId || !isVolume(volume)) return fail('invalid-volume');
    if (!isUsablePrice(leg.price, leg.productClass === PRODUCT_CLASS.combination))
      return fail('invalid-price');
    if (!isPriceAlignedToTick(leg.price, leg.priceStep ?? 0)) return fail('invalid-price-tick');
    const exchangeId = leg.exchangeId || resolveExchangeId?.(instrumentId);
    if (!exchangeId) return fail('missing-exchange');
    const input: PlaceOrderInput = {
      instrumentId,
      exchangeId,
      direction: leg.side === 'buy' ? 'LONG' : 'SHORT',
      offset: ticket.offset,
      ...(ticket.openCloseMode && { openCloseMode: ticket.openCloseMode, parentIntentId: ticket.id }),
      priceType: ticket.priceType,
      price: leg.price,
      volume,
      hedgeFlag: ticket.hedgeFlag,
      timeInForce: ticket.timeInForce,
      ...ticket.submissionContext,
    };
    orders.push({ legId, kind, sourceLegId, input });
  }
  return { ok: true, orders };
}
