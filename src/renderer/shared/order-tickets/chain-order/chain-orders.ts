import { useEffect, useLayoutEffect, useMemo } from 'react';
import { create } from 'zustand';
import { onOpenTabsChanged } from '../../../ground/desk/tabs/open-tabs';
import { workspaceOrderDialogStore } from '../../../ground/desk/tabs/trading-dialog-slots';
import { findWidgetMember } from '../../../ground/desk/tabs/widget-members';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { isUnderWay } from '../sending/ticket-progress';
import {
  type ChainOrder,
  hasLegs,
  NO_LEGS,
  NO_ORDER,
  type PickedLegs,
  withLegs,
  withoutLegs,
} from './picked-legs';

type OrdersByWidget = Readonly<Record<string, ChainOrder>>;

interface ChainOrders {
  /** By tab, then by widget. They outlive the widget's view, which goes when another tab is looked at. */
  readonly byTabId: Readonly<Record<string, OrdersByWidget>>;
  /** The widgets on the screen. Each shows the ticket of its own legs. */
  readonly shownWidgetIds: readonly string[];
}

const useChainOrders = create<ChainOrders>()(() => ({ byTabId: {}, shownWidgetIds: [] }));

onOpenTabsChanged((isOpen) => {
  const kept = Object.entries(useChainOrders.getState().byTabId).filter(([tabId]) => isOpen(tabId));
  useChainOrders.setState({ byTabId: Object.fromEntries(kept) });
});

// Nobody could see or drop them once their widget is gone.
useWorkspaceStore.subscribe(({ openTabs }, previous) => {
  if (openTabs === previous.openTabs) return;
  for (const { id: tabId, widgets } of openTabs) {
    for (const widgetId of Object.keys(useChainOrders.getState().byTabId[tabId] ?? {})) {
      if (!findWidgetMember(widgets, widgetId)) changeOrder(tabId, widgetId, withoutLegs);
    }
  }
});

/** Yields whether any legs were picked there, and not sent. */
export function endChainOrders(
  isEnded: (tabId: string, widgetId: string, productUnd: string) => boolean,
): boolean {
  let hadLegs = false;
  const byTabId = Object.entries(useChainOrders.getState().byTabId).map(([tabId, orders]) => {
    const kept = Object.entries(orders).filter(([widgetId, order]) => {
      const hasEnded = isEnded(tabId, widgetId, order.productUnd);
      hadLegs ||= hasEnded && hasLegs(order) && !isUnderWay(order.ticketId);
      return !hasEnded;
    });
    return [tabId, Object.fromEntries(kept)];
  });
  useChainOrders.setState({ byTabId: Object.fromEntries(byTabId) });
  return hadLegs;
}

function changeOrder(tabId: string, widgetId: string, change: (order: ChainOrder) => ChainOrder): void {
  const { byTabId } = useChainOrders.getState();
  const orders = byTabId[tabId];
  const order = orders?.[widgetId] ?? NO_ORDER;
  const next = change(order);
  if (next !== order)
    useChainOrders.setState({ byTabId: { ...byTabId, [tabId]: { ...orders, [widgetId]: next } } });
}

/** The next order of a chain in the active tab. Another product begins with no legs. */
export function useChainOrder(widgetId: string, productUnd: string) {
  const tabId = useWorkspaceStore((state) => state.activeTabId) ?? '';
  const order = useChainOrders(({ byTabId }) => byTabId[tabId]?.[widgetId]) ?? NO_ORDER;
  const actions = useMemo(() => {
    const change = (next: (order: ChainOrder) => ChainOrder) => changeOrder(tabId, widgetId, next);
    return {
      /** Changes this very order, and none that has taken its place. */
      changeTicket: (ticketId: string, next: (order: ChainOrder) => ChainOrder) =>
        change((current) => (current.ticketId === ticketId ? next(current) : current)),
      /** What the user picks is what he wants to see: its ticket takes the place of any other trading dialog. */
      setLegs: (legs: PickedLegs) => {
        change((current) => withLegs(current, productUnd, legs));
        if (hasLegs(legs)) workspaceOrderDialogStore.getState().dismiss(tabId);
      },
      clear: () => change(withoutLegs),
    };
  }, [tabId, widgetId, productUnd]);
  const isOther = order.productUnd !== productUnd;
  const isReplaced = isOther && productUnd !== '';
  useEffect(() => {
    if (isReplaced) actions.clear();
  }, [isReplaced, actions]);
  const shown = useMemo(() => (isOther ? { ...order, ...NO_LEGS } : order), [order, isOther]);
  return { tabId, order: shown, ...actions };
}

/** Of the widgets on the screen, the one whose legs were picked last. */
function findLatestChain({ byTabId, shownWidgetIds }: ChainOrders, tabId: string): string | undefined {
  const orders = Object.entries(byTabId[tabId] ?? {});
  const waiting = orders.filter(([widgetId, order]) => shownWidgetIds.includes(widgetId) && hasLegs(order));
  return waiting.toSorted(([, one], [, other]) => other.pickedAt - one.pickedAt)[0]?.[0];
}

/**
 * Whether the ticket of this chain is the one that its tab shows. All others wait: those of earlier picks until it has
 * been sent or dropped, and it, too, while any other trading dialog is open.
 */
export function useTicketTurn(tabId: string, widgetId: string): boolean {
  useLayoutEffect(() => {
    useChainOrders.setState(({ shownWidgetIds }) => ({ shownWidgetIds: [...shownWidgetIds, widgetId] }));
    return () =>
      useChainOrders.setState(({ shownWidgetIds }) => ({
        shownWidgetIds: shownWidgetIds.filter((id) => id !== widgetId),
      }));
  }, [widgetId]);
  const isFree = workspaceOrderDialogStore(({ byTabId }) => byTabId[tabId] === undefined);
  const isLatest = useChainOrders((state) => findLatestChain(state, tabId) === widgetId);
  return isFree && isLatest;
}

const NO_ORDERS: OrdersByWidget = {};

/** All legs that wait for their order in the active tab, those of tickets that are not shown, too. */
export function useWaitingLegs(exceptWidgetId?: string) {
  const tabId = useWorkspaceStore((state) => state.activeTabId) ?? '';
  const orders = useChainOrders(({ byTabId }) => byTabId[tabId]) ?? NO_ORDERS;
  return useMemo(
    () =>
      Object.entries(orders).flatMap(([widgetId, { ticketId, productUnd, underlyingLegs, optionLegs }]) =>
        widgetId === exceptWidgetId
          ? []
          : [...underlyingLegs, ...optionLegs].map((leg) => ({ ...leg, productUnd, ticketId })),
      ),
    [orders, exceptWidgetId],
  );
}
