import { useLayoutEffect } from 'react';
import { useCtpSession } from '../trading/provider/hooks';
import { hasSessionEnded } from './use-session-end';
import { useWorkspaceOrderTicketStore } from './workspace-order-ticket';

/** The trading account that the open tickets are for; empty while nobody knows. */
let ticketsAccountId = '';

function endTickets(): void {
  const { ticketByTabId, dismissTicket } = useWorkspaceOrderTicketStore.getState();
  for (const tabId of Object.keys(ticketByTabId)) dismissTicket(tabId);
}

/**
 * A ticket names the account that it was opened for. One on a tab that nobody looks at must not live on into another
 * account's session, also when the workspace was not on the screen at the change.
 */
export function useTicketsEndWithAccount(): void {
  const session = useCtpSession();
  const hasEnded = hasSessionEnded(session);
  // The account's record comes a moment after the login.
  const accountId = session.status === 'ready' && session.accountId !== '-' ? session.accountId : '';
  useLayoutEffect(() => {
    const isOther = accountId !== '' && ticketsAccountId !== '' && accountId !== ticketsAccountId;
    if (hasEnded || isOther) endTickets();
    if (hasEnded || accountId !== '') ticketsAccountId = accountId;
  }, [hasEnded, accountId]);
}
