import { useLayoutEffect } from 'react';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { useCtpSession, useCtpTradingState } from '../../trading/provider/hooks';
import { clearChainOrders } from '../chain-order/chain-orders';
import { hasSessionEnded } from '../ticket/use-session-end';
import { useWorkspaceOrderTicketStore } from '../ticket/workspace-order-ticket';

/** A practice account may have the number of the real one: only the site tells them apart. */
interface AccountAtSite {
  readonly accountId: string;
  readonly siteId: string;
}

const NOT_KNOWN: AccountAtSite = { accountId: '', siteId: '' };

/** What the open tickets are for, and what the legs in the chains were picked for. */
let ofTickets = NOT_KNOWN;
let ofLegs = NOT_KNOWN;

const differs = (known: string, next: string) => known !== '' && next !== '' && known !== next;
const isOther = (known: AccountAtSite, next: AccountAtSite) =>
  differs(known.accountId, next.accountId) || differs(known.siteId, next.siteId);

function endTickets(): void {
  const { ticketByTabId, dismissTicket } = useWorkspaceOrderTicketStore.getState();
  for (const tabId of Object.keys(ticketByTabId)) dismissTicket(tabId);
}

const selectSiteId = ({ currentSiteId }: TradingState) => currentSiteId;

/**
 * A ticket names the account that it was opened for. One on a tab that nobody looks at must not live on into another
 * account's session, also when the workspace was not on the screen at the change.
 */
export function useTicketsEndWithAccount(): void {
  const session = useCtpSession();
  const siteId = useCtpTradingState(selectSiteId);
  const hasEnded = hasSessionEnded(session);
  // The account's record comes a moment after the login.
  const accountId = session.status === 'ready' && session.accountId !== '-' ? session.accountId : '';
  useLayoutEffect(() => {
    if (hasEnded) {
      endTickets();
      ofTickets = NOT_KNOWN;
    }
    if (accountId === '') return;
    const account = { accountId, siteId: siteId || ofLegs.siteId };
    if (isOther(ofTickets, account)) endTickets();
    if (isOther(ofLegs, account)) clearChainOrders();
    ofTickets = account;
    ofLegs = account;
  }, [hasEnded, accountId, siteId]);
}
