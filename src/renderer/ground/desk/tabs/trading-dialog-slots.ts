import { create } from 'zustand';
import { onOpenTabsChanged } from './open-tabs';

interface TradingDialog {
  readonly dialogId: string;
  /** Closes the dialog. */
  readonly dismiss: () => void;
}

interface TradingDialogSlots {
  /** The one trading dialog that each tab has open. */
  readonly byTabId: Readonly<Record<string, TradingDialog>>;
  /** Makes this the tab's dialog; another one that it had is dismissed. */
  readonly claim: (tabId: string, dialogId: string, dismiss: () => void) => void;
  /** Frees the tab's slot; given a dialog, only while that one holds it. */
  readonly clear: (tabId: string | null, dialogId?: string) => void;
  /** Closes the tab's dialog, if it has one. */
  readonly dismiss: (tabId: string) => void;
}

/** The confirmation of a single order, whoever opened it. */
export const SINGLE_ORDER_CONFIRM_DIALOG_ID = 'single-order-confirm';

export const workspaceOrderDialogStore = create<TradingDialogSlots>()((set, get) => ({
  byTabId: {},
  claim: (tabId, dialogId, dismiss) => {
    if (!tabId || !dialogId) return;
    const previous = get().byTabId[tabId];
    if (previous?.dialogId === dialogId && previous.dismiss === dismiss) return;
    set(({ byTabId }) => ({ byTabId: { ...byTabId, [tabId]: { dialogId, dismiss } } }));
    // Only now: cleaning up after itself, the old dialog must not free the slot of the new one.
    if (previous && previous.dialogId !== dialogId) previous.dismiss();
  },
  clear: (tabId, dialogId) => {
    const holder = tabId ? get().byTabId[tabId] : undefined;
    if (!tabId || !holder || (dialogId !== undefined && holder.dialogId !== dialogId)) return;
    set(({ byTabId: { [tabId]: _freed, ...others } }) => ({ byTabId: others }));
  },
  dismiss: (tabId) => {
    const holder = get().byTabId[tabId];
    get().clear(tabId);
    holder?.dismiss();
  },
}));

onOpenTabsChanged((isOpen) => {
  const { byTabId } = workspaceOrderDialogStore.getState();
  const kept = Object.entries(byTabId).filter(([tabId]) => isOpen(tabId));
  if (kept.length < Object.keys(byTabId).length) {
    workspaceOrderDialogStore.setState({ byTabId: Object.fromEntries(kept) });
  }
});
