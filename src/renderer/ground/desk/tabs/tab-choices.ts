import { Listeners } from '@/shared-core/listeners';

/** They hear the widget in which the user has chosen; null: the strip of watched products. */
const listeners = new Listeners<string | null>();

/**
 * Hears of everything that the user picks for the linked widgets of the tab, the same contract once more included:
 * the tab's link does not change with that, but a widget that shows something of its own goes along again.
 */
export const onTabChoice = (listener: (originWidgetId: string | null) => void): (() => void) =>
  listeners.add(listener);

export const tellTabChoice = (originWidgetId: string | null): void => listeners.notify(originWidgetId);
