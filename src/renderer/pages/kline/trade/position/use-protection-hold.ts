import { useState } from 'react';
import { useIsStopOrderOpen } from '../../../../shared/order-tickets/stop-orders/open-stop-orders';
import { useWorkspaceOrderTicketStore } from '../../../../shared/order-tickets/ticket/workspace-order-ticket';

/** What a protecting price was pulled out for: it stays in sight as long as that is open. */
type Hold =
  | { readonly source: 'ticket'; readonly ticketId: string }
  | { readonly source: 'conditional'; readonly requestId: string };

export function useProtectionHold() {
  const [hold, setHold] = useState<Hold | null>(null);
  const isTicketOpen = useWorkspaceOrderTicketStore(
    ({ ticketByTabId }) =>
      hold?.source === 'ticket' && Object.values(ticketByTabId).some(({ id }) => id === hold.ticketId),
  );
  const isStopOrderOpen = useIsStopOrderOpen(hold?.source === 'conditional' ? hold.requestId : undefined);
  const isOpen = isTicketOpen || isStopOrderOpen;
  return { isOpen, setHold };
}
