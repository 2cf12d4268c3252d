import type { OptionLeg, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import { type OrderTicketDraft, positiveInteger } from '../ticket/ticket-draft';

interface PickedLegs {
  readonly optionLegs: readonly OptionLeg[];
  readonly underlyingLegs: readonly UnderlyingLeg[];
}

/** The picked legs as the ticket would trade them now. */
export function buildAnalysisLegsFromOrderTicket({
  ticket,
  optionLegs,
  underlyingLegs,
}: PickedLegs & { readonly ticket: OrderTicketDraft | undefined }): PickedLegs {
  const bySource = new Map(ticket?.legs.map((leg) => [leg.sourceLegId, leg]));
  const asTraded = <Leg extends OptionLeg | UnderlyingLeg>(leg: Leg): Leg[] => {
    const traded = bySource.get(leg.id);
    if (!ticket || !traded) return [];
    const quantity = positiveInteger(traded.ratioQuantity) * positiveInteger(ticket.quantity);
    return [{ ...leg, price: traded.price, quantity }];
  };
  return { optionLegs: optionLegs.flatMap(asTraded), underlyingLegs: underlyingLegs.flatMap(asTraded) };
}
