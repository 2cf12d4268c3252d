import { useCtpTradingState } from '../../trading/provider/hooks';
import { describeTicketStops } from '../ticket/contended-lots';
import type { OrderTicketDraft } from '../ticket/ticket-draft';

/** Says beforehand what a waiting stop means for the lots that the order closes or opens. */
export function EndangeredStopNote({ ticket }: { ticket: OrderTicketDraft }) {
  const text = useCtpTradingState((state) => describeTicketStops(ticket, state));
  return (
    text && (
      <p role="status" className="w-0 min-w-full text-2xs text-warning">
        {text}
      </p>
    )
  );
}
