import { useCallback } from 'react';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { CtpOrderConfirmHost } from '../../../shared/order-tickets/hosts/CtpOrderConfirmHost';
import type { OrderTicketDraft } from '../../../shared/order-tickets/ticket/ticket-draft';
import {
  useActiveOrderTicket,
  useOrderPanelOffset,
  useWorkspaceOrderTicketStore,
} from '../../../shared/order-tickets/ticket/workspace-order-ticket';

/** The ticket of the active tab. */
export function WorkspaceOrderTicket() {
  const tabId = useWorkspaceStore((state) => state.activeTabId);
  const ticket = useActiveOrderTicket();
  const { offset, onOffsetChange } = useOrderPanelOffset('center');
  const dismiss = useCallback(
    (ticketId: string) => {
      const { ticketByTabId, dismissTicket } = useWorkspaceOrderTicketStore.getState();
      if (tabId && ticketByTabId[tabId]?.id === ticketId) dismissTicket(tabId);
    },
    [tabId],
  );
  const keep = (edited: OrderTicketDraft) => {
    if (tabId) useWorkspaceOrderTicketStore.getState().keepTicket(tabId, edited);
  };
  return (
    <CtpOrderConfirmHost
      key={tabId}
      ownerId={`workspace-order:${tabId ?? 'none'}`}
      ticket={ticket}
      onDismiss={dismiss}
      onKeep={keep}
      initialOffset={offset}
      onOffsetChange={onOffsetChange}
    />
  );
}
