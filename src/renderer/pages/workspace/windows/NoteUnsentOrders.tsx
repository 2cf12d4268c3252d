import { useEffect } from 'react';
import { useWaitingLegs } from '../../../shared/order-tickets/chain-order/chain-orders';
import { useOpenQuestions } from '../../../shared/order-tickets/questions/open-questions';
import { useUnderWay } from '../../../shared/order-tickets/sending/ticket-progress';
import { useOpenStopOrder } from '../../../shared/order-tickets/stop-orders/open-stop-orders';
import { useWorkspaceOrderTicketStore } from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import { noteUnsentOrders } from './unsent-orders';

/** Keeps the main window informed of what is open on a detached tab, and not on its way yet. */
export function NoteUnsentOrders({ tabId }: { tabId: string }) {
  const isUnderWay = useUnderWay();
  const ticketId = useWorkspaceOrderTicketStore(({ ticketByTabId }) => ticketByTabId[tabId]?.id);
  const hasTicket = ticketId !== undefined && !isUnderWay(ticketId);
  const hasQuestion = useOpenQuestions(({ questions }) => questions.some(({ isAnswered }) => !isAnswered));
  const hasStopOrder = useOpenStopOrder() !== undefined;
  const hasLegs = useWaitingLegs().some((leg) => !isUnderWay(leg.ticketId));
  const areThere = hasTicket || hasQuestion || hasStopOrder || hasLegs;
  useEffect(() => noteUnsentOrders(tabId, areThere), [tabId, areThere]);
  return null;
}
