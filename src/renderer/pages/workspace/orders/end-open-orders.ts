import { onTabsBack } from '../../../ground/desk/tabs/open-tabs';
import { findWidgetMember } from '../../../ground/desk/tabs/widget-members';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { endChainOrders } from '../../../shared/order-tickets/chain-order/chain-orders';
import { endQuestions } from '../../../shared/order-tickets/questions/open-questions';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import { isUnderWay } from '../../../shared/order-tickets/sending/ticket-progress';
import { endStopOrders } from '../../../shared/order-tickets/stop-orders/open-stop-orders';
import { useWorkspaceOrderTicketStore } from '../../../shared/order-tickets/ticket/workspace-order-ticket';
import { takeLostElsewhere } from '../windows/unsent-orders';

const everywhere = () => true;

function endTickets(isEnded: (tabId: string) => boolean): boolean {
  const { ticketByTabId, dismissTicket } = useWorkspaceOrderTicketStore.getState();
  const ended = Object.entries(ticketByTabId).filter(([tabId]) => isEnded(tabId));
  for (const [tabId] of ended) dismissTicket(tabId);
  return ended.some(([, { id }]) => !isUnderWay(id));
}

/** Picked legs belong to a widget and its product, all else to a tab alone. */
type IsEnded = (tabId: string, widgetId?: string, productUnd?: string) => boolean;

/** Closes what was begun and not sent. Yields whether there was any. */
export const endOpenOrders = (isEnded: IsEnded = everywhere): boolean =>
  [endTickets(isEnded), endChainOrders(isEnded), endStopOrders(isEnded), endQuestions(isEnded)].includes(
    true,
  );

export const endOpenTickets = (): boolean =>
  [endTickets(everywhere), endStopOrders(everywhere), endQuestions(everywhere)].includes(true);

// A tab in a window of its own has nothing of them, and would find them at old prices when it comes back.
useWorkspaceStore.subscribe(({ detachedTabIds }, previous) => {
  if (detachedTabIds === previous.detachedTabIds) return;
  const moved = detachedTabIds.filter((tabId) => !previous.detachedTabIds.includes(tabId));
  if (moved.length === 0 || !endOpenOrders((tabId) => moved.includes(tabId))) return;
  const description = '标签页已移至独立窗口，未发出的委托已关闭';
  showOrderNotice({ tone: 'info', title: '委托面板已关闭', description });
});

/** Whether another terminal has taken away the tab, or the widget or product of picked legs. */
function isLost(tab: WorkspaceTab | undefined, widgetId?: string, productUnd?: string): boolean {
  if (!tab || widgetId === undefined) return !tab;
  const widget = findWidgetMember(tab.widgets, widgetId);
  return !widget || (widget.config.productUnd ?? productUnd) !== productUnd;
}

/** Closes what has lost its place on a tab; `latest` is the tab as another terminal has left it, if it has. */
export const endLostOrders = (tabId: string, latest: WorkspaceTab | undefined): boolean =>
  endOpenOrders((id, ...place) => id === tabId && isLost(latest, ...place));

// They may have changed while their user was signed out here.
onTabsBack((tabs) => {
  const findTab = (tabId: string) => tabs.find(({ id }) => id === tabId);
  const wereElsewhere = takeLostElsewhere();
  if (!endOpenOrders((tabId, ...place) => isLost(findTab(tabId), ...place)) && !wereElsewhere) return;
  const reason = wereElsewhere ? '独立窗口已关闭' : '标签页或组件已变更';
  const description = `登录中断期间${reason}，未发出的委托已关闭`;
  showOrderNotice({ tone: 'info', title: '委托面板已关闭', description });
});
