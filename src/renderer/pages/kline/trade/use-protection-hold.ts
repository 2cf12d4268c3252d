import { useState } from 'react';
import type { StopOrderRequest } from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { useWorkspaceOrderTicketStore } from '../../../shared/order-tickets/ticket/workspace-order-ticket';

/** What a protecting price was pulled out for: it stays in sight as long as that is open. */
type Hold =
  | { readonly source: 'ticket'; readonly ticketId: string }
  | { readonly source: 'conditional'; readonly requestId: string };

export function useProtectionHold(stopOrder: StopOrderRequest | undefined) {
  const [hold, setHold] = useState<Hold | null>(null);
  const isTicketOpen = useWorkspaceOrderTicketStore(
    ({ ticketByTabId }) =>
      hold?.source === 'ticket' && Object.values(ticketByTabId).some(({ id }) => id === hold.ticketId),
  );
  const isOpen = hold?.source === 'conditional' ? stopOrder?.id === hold.requestId : isTicketOpen;
  return { isOpen, setHold };
}
