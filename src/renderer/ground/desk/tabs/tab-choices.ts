/** The widget in which the user has chosen; null: the strip of watched products. */
type ChoiceListener = (originWidgetId: string | null) => void;

const listeners = new Set<ChoiceListener>();

/**
 * Hears of everything that the user picks for the linked widgets of the tab, the same contract once more included:
 * the tab's link does not change with that, but a widget that shows something of its own goes along again.
 */
export function onTabChoice(listener: ChoiceListener): () => void {
  const registration: ChoiceListener = (origin) => listener(origin);
  listeners.add(registration);
  return () => void listeners.delete(registration);
}

export function tellTabChoice(originWidgetId: string | null): void {
  for (const listener of [...listeners]) listener(originWidgetId);
}
