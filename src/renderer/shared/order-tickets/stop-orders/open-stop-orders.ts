import { create } from 'zustand';
import { onOpenTabsChanged } from '../../../ground/desk/tabs/open-tabs';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { StopOrderForm } from './stop-order-form';
import type { StopOrderRequest } from './stop-order-request';

interface OpenStopOrder {
  readonly request: StopOrderRequest;
  /** What the user has changed so far. */
  readonly edits: Partial<StopOrderForm>;
}

/** The stop order that is being written on each tab. Like a ticket it outlives the view of the widget it came from. */
const useStore = create<{ readonly byTabId: Readonly<Record<string, OpenStopOrder>> }>()(() => ({
  byTabId: {},
}));

/** In place of one that is being written there. */
export function openStopOrder(request: StopOrderRequest): void {
  const { activeTabId } = useWorkspaceStore.getState();
  if (!activeTabId) return;
  useStore.setState(({ byTabId }) => ({ byTabId: { ...byTabId, [activeTabId]: { request, edits: {} } } }));
}

export const editStopOrder = (requestId: string, patch: Partial<StopOrderForm>): void =>
  useStore.setState(({ byTabId }) => ({
    byTabId: Object.fromEntries(
      Object.entries(byTabId).map(([tabId, open]) => [
        tabId,
        open.request.id === requestId ? { ...open, edits: { ...open.edits, ...patch } } : open,
      ]),
    ),
  }));

function drop(isGone: (tabId: string, open: OpenStopOrder) => boolean): boolean {
  const entries = Object.entries(useStore.getState().byTabId);
  const kept = entries.filter(([tabId, open]) => !isGone(tabId, open));
  if (kept.length < entries.length) useStore.setState({ byTabId: Object.fromEntries(kept) });
  return kept.length < entries.length;
}

export const closeStopOrder = (requestId: string): boolean =>
  drop((_tabId, { request }) => request.id === requestId);

/** Yields whether there were any on these tabs. */
export const endStopOrders = (isEnded: (tabId: string) => boolean): boolean =>
  drop((tabId) => isEnded(tabId));

onOpenTabsChanged((isOpen) => drop((tabId) => !isOpen(tabId)));

/** Of the active tab. */
export function useOpenStopOrder(): OpenStopOrder | undefined {
  const tabId = useWorkspaceStore((state) => state.activeTabId);
  return useStore(({ byTabId }) => (tabId ? byTabId[tabId] : undefined));
}

export const useIsStopOrderOpen = (requestId: string | undefined): boolean =>
  useStore(({ byTabId }) => Object.values(byTabId).some(({ request }) => request.id === requestId));
