import { useCallback } from 'react';
import { create } from 'zustand';
import { createJSONStorage, persist } from 'zustand/middleware';
import { onOpenTabsChanged } from '../../../ground/desk/tabs/open-tabs';
import {
  SINGLE_ORDER_CONFIRM_DIALOG_ID,
  workspaceOrderDialogStore,
} from '../../../ground/desk/tabs/trading-dialog-slots';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useCtpTradingSnapshot } from '../../trading/provider/hooks';
import type { OrderTicketDraft } from './ticket-draft';

/** How far the user has moved an order panel, in pixels. */
export interface OrderPanelOffset {
  readonly x: number;
  readonly y: number;
}

interface WorkspaceOrderTickets {
  /** The ticket that each tab shows. */
  readonly ticketByTabId: Readonly<Record<string, OrderTicketDraft>>;
  readonly offsetByKey: Readonly<Record<string, OrderPanelOffset>>;
  /** Shows the ticket on the active tab, in place of any other order dialog there. */
  readonly openTicket: (ticket: OrderTicketDraft) => void;
  /** On the given tab, or else on the active one. */
  readonly dismissTicket: (tabId?: string) => void;
  /** What the user has edited, for when the tab is shown again; nothing when its ticket has changed since. */
  readonly keepTicket: (tabId: string, ticket: OrderTicketDraft) => void;
  readonly setOffset: (tabId: string, placement: string, offset: OrderPanelOffset) => void;
  /** Forgets everything about a tab that is gone. */
  readonly clearTab: (tabId: string) => void;
}

const NOT_MOVED: OrderPanelOffset = { x: 0, y: 0 };

/** `ownerId` is a tab or a panel that is remembered by itself. */
export const orderPanelOffsetKey = (ownerId: string, placement: string): string => `${ownerId}:${placement}`;

/** Opening a ticket changes nothing that is kept, and must not wait for the disk. */
function createChangeStorage() {
  let written: string | undefined;
  return {
    getItem: (name: string) => localStorage.getItem(name),
    removeItem: (name: string) => localStorage.removeItem(name),
    setItem(name: string, text: string) {
      if (text !== written) localStorage.setItem(name, text);
      written = text;
    },
  };
}

const getActiveTabId = () => useWorkspaceStore.getState().activeTabId;

const omit = <Value>(record: Readonly<Record<string, Value>>, isGone: (key: string) => boolean) => {
  const kept = Object.entries(record).filter(([key]) => !isGone(key));
  return kept.length === Object.keys(record).length ? record : Object.fromEntries(kept);
};

export const useWorkspaceOrderTicketStore = create<WorkspaceOrderTickets>()(
  persist(
    (set, get) => ({
      ticketByTabId: {},
      offsetByKey: {},

      openTicket: (ticket) => {
        const tabId = getActiveTabId();
        if (!tabId) return;
        const { claim } = workspaceOrderDialogStore.getState();
        claim(tabId, SINGLE_ORDER_CONFIRM_DIALOG_ID, () => get().dismissTicket(tabId));
        set(({ ticketByTabId }) => ({ ticketByTabId: { ...ticketByTabId, [tabId]: ticket } }));
      },

      dismissTicket: (tabId = getActiveTabId() ?? undefined) => {
        if (!tabId) return;
        workspaceOrderDialogStore.getState().clear(tabId, SINGLE_ORDER_CONFIRM_DIALOG_ID);
        if (!get().ticketByTabId[tabId]) return;
        set(({ ticketByTabId }) => ({ ticketByTabId: omit(ticketByTabId, (key) => key === tabId) }));
      },

      keepTicket: (tabId, ticket) =>
        set(({ ticketByTabId }) =>
          ticketByTabId[tabId]?.id === ticket.id
            ? { ticketByTabId: { ...ticketByTabId, [tabId]: ticket } }
            : { ticketByTabId },
        ),

      setOffset: (tabId, placement, offset) =>
        set(({ offsetByKey }) => ({
          offsetByKey: { ...offsetByKey, [orderPanelOffsetKey(tabId, placement)]: offset },
        })),

      clearTab: (tabId) => {
        workspaceOrderDialogStore.getState().clear(tabId);
        set(({ ticketByTabId, offsetByKey }) => ({
          ticketByTabId: omit(ticketByTabId, (key) => key === tabId),
          offsetByKey: omit(offsetByKey, (key) => key.startsWith(`${tabId}:`)),
        }));
      },
    }),
    {
      name: 'workspace-order-ticket',
      version: 3,
      partialize: ({ offsetByKey }) => ({ offsetByKey }),
      storage: createJSONStorage(createChangeStorage),
      // Earlier versions kept parts of the window's size instead of pixels.
      migrate: () => ({ offsetByKey: {} }),
    },
  ),
);

// A ticket must never outlive its tab, whoever closed it; where its panel stood is kept for the tab's return.
onOpenTabsChanged((isOpen) => {
  const { ticketByTabId } = useWorkspaceOrderTicketStore.getState();
  const open = omit(ticketByTabId, (tabId) => !isOpen(tabId));
  if (open !== ticketByTabId) useWorkspaceOrderTicketStore.setState({ ticketByTabId: open });
});

/** Every ticket of a desk is opened by this, and remembers what was held then. */
export function useOpenOrderTicket(): (ticket: OrderTicketDraft) => void {
  const readState = useCtpTradingSnapshot();
  return useCallback(
    (ticket) => {
      const opened = { positions: readState().positions, quantity: ticket.quantity };
      useWorkspaceOrderTicketStore.getState().openTicket({ ...ticket, opened });
    },
    [readState],
  );
}

export function useActiveOrderTicket(): OrderTicketDraft | null {
  const tabId = useWorkspaceStore((state) => state.activeTabId);
  return useWorkspaceOrderTicketStore((state) => (tabId ? state.ticketByTabId[tabId] : undefined) ?? null);
}

/** Where the user has moved an order panel: that of the active tab, or one that is remembered by itself. */
export function useOrderPanelOffset(placement: string, panelId?: string) {
  const tabId = useWorkspaceStore((state) => state.activeTabId);
  const ownerId = panelId ?? tabId;
  const offset = useWorkspaceOrderTicketStore(
    (state) =>
      (ownerId ? state.offsetByKey[orderPanelOffsetKey(ownerId, placement)] : undefined) ?? NOT_MOVED,
  );
  const onOffsetChange = useCallback(
    (next: OrderPanelOffset) => {
      if (ownerId) useWorkspaceOrderTicketStore.getState().setOffset(ownerId, placement, next);
    },
    [ownerId, placement],
  );
  return { offset, onOffsetChange };
}
