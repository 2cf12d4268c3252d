import { create } from 'zustand';
import { findWidgetMember } from '../../../ground/desk/tabs/widget-members';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';

/** The instrument that a widget offers to the keys for buying and selling. */
interface OrderShortcutTarget {
  readonly instrumentId: string;
  readonly exchangeId: string;
}

interface WidgetOrderShortcuts {
  /** The widget that was last pressed or chosen: the keys trade its instrument and no other. */
  readonly focusedWidgetId: string | null;
  readonly targets: Readonly<Record<string, OrderShortcutTarget>>;
  readonly focusWidget: (widgetId: string) => void;
  readonly setTarget: (widgetId: string, target: OrderShortcutTarget | null) => void;
}

export const useWidgetOrderShortcutStore = create<WidgetOrderShortcuts>()((set, get) => ({
  focusedWidgetId: null,
  targets: {},

  focusWidget: (widgetId) => {
    if (get().focusedWidgetId !== widgetId) set({ focusedWidgetId: widgetId });
  },

  setTarget: (widgetId, target) => {
    const { [widgetId]: current, ...others } = get().targets;
    if (!target) {
      if (current) set({ targets: others });
      return;
    }
    const isSame = current?.instrumentId === target.instrumentId && current.exchangeId === target.exchangeId;
    if (!isSame) set({ targets: { ...others, [widgetId]: target } });
  },
}));

/** The focused widget of every tab that has been left. */
const focusByTabId = new Map<string, string | null>();

useWorkspaceStore.subscribe(({ activeTabId, openTabs }, previous) => {
  const { focusedWidgetId } = useWidgetOrderShortcutStore.getState();
  if (activeTabId !== previous.activeTabId) {
    if (previous.activeTabId) focusByTabId.set(previous.activeTabId, focusedWidgetId);
    const focused = (activeTabId && focusByTabId.get(activeTabId)) || null;
    useWidgetOrderShortcutStore.setState({ focusedWidgetId: focused });
  } else if (openTabs !== previous.openTabs && focusedWidgetId !== null) {
    const has = (tabs: typeof openTabs) =>
      tabs.some(({ widgets }) => findWidgetMember(widgets, focusedWidgetId));
    if (has(previous.openTabs) && !has(openTabs))
      useWidgetOrderShortcutStore.setState({ focusedWidgetId: null });
  }
});
