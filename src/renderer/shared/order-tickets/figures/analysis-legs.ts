import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { OptionLeg, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import type { SessionOptionLeg, SessionUnderlyingLeg } from '@/strategy-core/session/session-types';
import { type OrderTicketDraft, positiveInteger } from '../ticket/ticket-draft';

/** What a strategy's ticket was made of, for its analysis. */
export interface TicketAnalysisContext {
  readonly activeProfile: ProductProfile;
  /** YYYYMM */
  readonly activeExpiration: string;
  readonly optionLegs: readonly OptionLeg[];
  readonly underlyingLegs: readonly UnderlyingLeg[];
}

interface AnalysisLegs {
  readonly optionLegs: readonly SessionOptionLeg[];
  readonly underlyingLegs: readonly SessionUnderlyingLeg[];
}

/** The picked legs as the ticket would trade them now. A leg that has no price yet has no cost either. */
export function buildAnalysisLegsFromOrderTicket({
  ticket,
  optionLegs,
  underlyingLegs,
}: Pick<TicketAnalysisContext, 'optionLegs' | 'underlyingLegs'> & {
  readonly ticket: OrderTicketDraft | undefined;
}): AnalysisLegs {
  const bySource = new Map(ticket?.legs.map((leg) => [leg.sourceLegId, leg]));
  const asTraded = <Leg extends OptionLeg | UnderlyingLeg>(leg: Leg) => {
    const traded = bySource.get(leg.id);
    if (!ticket || !traded) return [];
    const quantity = positiveInteger(traded.ratioQuantity) * positiveInteger(ticket.quantity);
    return [{ ...leg, price: traded.price > 0 ? traded.price : null, quantity }];
  };
  return { optionLegs: optionLegs.flatMap(asTraded), underlyingLegs: underlyingLegs.flatMap(asTraded) };
}

/** The month whose future a strategy's prices are prices of, whichever the page shows: its earliest with options. */
export function findPricedMonth({ optionLegs, underlyingLegs }: AnalysisLegs): string | undefined {
  const earliest = (legs: readonly (SessionOptionLeg | SessionUnderlyingLeg)[]) =>
    legs.flatMap(({ expiration }) => expiration || []).sort()[0];
  return earliest(optionLegs) ?? earliest(underlyingLegs);
}
