import { useEffect } from 'react';
import { useWaitingLegs } from '../../../shared/order-tickets/chain-order/chain-orders';
import { useOpenQuestions } from '../../../shared/order-tickets/questions/open-questions';
import { useOpenStopOrder } from '../../../shared/order-tickets/stop-orders/open-stop-orders';
import { useWorkspaceOrderTicketStore } from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import { noteUnsentOrders } from './unsent-orders';

/** Keeps the main window informed of what is open on a detached tab. */
export function NoteUnsentOrders({ tabId }: { tabId: string }) {
  const hasTicket = useWorkspaceOrderTicketStore(({ ticketByTabId }) => tabId in ticketByTabId);
  const hasQuestion = useOpenQuestions(({ questions }) => questions.length > 0);
  const hasStopOrder = useOpenStopOrder() !== undefined;
  const hasLegs = useWaitingLegs().length > 0;
  const areThere = hasTicket || hasQuestion || hasStopOrder || hasLegs;
  useEffect(() => noteUnsentOrders(tabId, areThere), [tabId, areThere]);
  return null;
}
