import { useCtpTradingState } from '../../trading/provider/hooks';
import { describeLotsLeftOut } from '../ticket/added-lots';
import {
  describeForcedOpening,
  describeTicketOpenings,
  describeUntouchedLots,
} from '../ticket/contended-ticket';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import { describeStarvedStops, describeTicketStops } from '../ticket/ticket-stops';
import { TicketWarnings } from './TicketWarnings';

/** Says beforehand what waiting stops and orders mean for the lots that the order closes or opens. */
export function ContendedLotsNotes({ ticket }: { ticket: OrderTicketDraft }) {
  const opening = useCtpTradingState((state) => describeForcedOpening(ticket, state));
  const others = useCtpTradingState((state) => describeTicketOpenings(ticket, state));
  const added = useCtpTradingState((state) => describeLotsLeftOut(ticket, state));
  const untouched = useCtpTradingState((state) => describeUntouchedLots(ticket, state));
  const starved = useCtpTradingState((state) => describeStarvedStops(ticket, state));
  const stops = useCtpTradingState((state) => describeTicketStops(ticket, state));
  // That a stop outlives its position matters once the order is filled, and is told again then.
  return <TicketWarnings texts={[opening, untouched, others, added, starved ?? stops]} />;
}
