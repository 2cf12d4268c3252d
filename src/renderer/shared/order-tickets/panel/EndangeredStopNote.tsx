import { useCtpTradingState } from '../../trading/provider/hooks';
import { describeEndangeredStop } from '../ticket/contended-lots';
import type { OrderTicketDraft } from '../ticket/ticket-draft';

/** Says beforehand what the order would do to a stop of the same position. */
export function EndangeredStopNote({ ticket }: { ticket: OrderTicketDraft }) {
  const text = useCtpTradingState(({ conditionalOrders }) =>
    describeEndangeredStop(ticket, conditionalOrders),
  );
  return (
    text && (
      <p role="status" className="w-0 min-w-full text-2xs text-warning">
        {text}
      </p>
    )
  );
}
