import { create } from 'zustand';

/** The instrument that a widget offers to the keys for buying and selling. */
export interface OrderShortcutTarget {
  readonly instrumentId: string;
  readonly exchangeId: string;
}

interface WidgetOrderShortcuts {
  /** The widget that was last pressed or chosen: the keys trade its instrument and no other. */
  readonly focusedWidgetId: string | null;
  readonly targets: Readonly<Record<string, OrderShortcutTarget>>;
  readonly focusWidget: (widgetId: string) => void;
  /** Only when that widget has the focus. */
  readonly clearFocus: (widgetId: string) => void;
  readonly setTarget: (widgetId: string, target: OrderShortcutTarget | null) => void;
}

export const useWidgetOrderShortcutStore = create<WidgetOrderShortcuts>()((set, get) => ({
  focusedWidgetId: null,
  targets: {},

  focusWidget: (widgetId) => {
    if (get().focusedWidgetId !== widgetId) set({ focusedWidgetId: widgetId });
  },

  clearFocus: (widgetId) => {
    if (get().focusedWidgetId === widgetId) set({ focusedWidgetId: null });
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
