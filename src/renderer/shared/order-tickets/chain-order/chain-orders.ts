import { useEffect, useMemo } from 'react';
import { create } from 'zustand';
import { onOpenTabsChanged } from '../../../ground/desk/tabs/open-tabs';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import {
  type ChainOrder,
  hasLegs,
  NO_LEGS,
  NO_ORDER,
  type PickedLegs,
  withLegs,
  withoutLegs,
} from './picked-legs';

interface ChainOrders {
  /** By tab, then by widget. They outlive the widget's view, which goes when another tab is looked at. */
  readonly byTabId: Readonly<Record<string, Readonly<Record<string, ChainOrder>>>>;
}

const useChainOrders = create<ChainOrders>()(() => ({ byTabId: {} }));

onOpenTabsChanged((isOpen) => {
  const kept = Object.entries(useChainOrders.getState().byTabId).filter(([tabId]) => isOpen(tabId));
  useChainOrders.setState({ byTabId: Object.fromEntries(kept) });
});

/** Yields whether any legs were picked on these tabs. */
export function endChainOrders(isEnded: (tabId: string) => boolean): boolean {
  const entries = Object.entries(useChainOrders.getState().byTabId);
  useChainOrders.setState({ byTabId: Object.fromEntries(entries.filter(([tabId]) => !isEnded(tabId))) });
  return entries.some(([tabId, orders]) => isEnded(tabId) && Object.values(orders).some(hasLegs));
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
      setLegs: (legs: PickedLegs) => change((current) => withLegs(current, productUnd, legs)),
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
