import { useCtpTradingState } from '../../trading/provider/hooks';
import {
  describeForcedOpening,
  describeTicketOpenings,
  describeTicketStops,
} from '../ticket/contended-ticket';
import type { OrderTicketDraft } from '../ticket/ticket-draft';

/** Says beforehand what waiting stops and orders mean for the lots that the order closes or opens. */
export function ContendedLotsNotes({ ticket }: { ticket: OrderTicketDraft }) {
  const opening = useCtpTradingState((state) => describeForcedOpening(ticket, state));
  const others = useCtpTradingState((state) => describeTicketOpenings(ticket, state));
  const stops = useCtpTradingState((state) => describeTicketStops(ticket, state));
  return [opening, others, stops].map(
    (text) =>
      text && (
        <p key={text} role="status" className="w-0 min-w-full text-2xs text-warning">
          {text}
        </p>
      ),
  );
}
