import { useCallback, useEffect } from 'react';
import { create } from 'zustand';
import { getWorkspaceMembers } from './widget-members';
import { useWorkspaceStore } from './workspace-store';

interface Remembered<Value> {
  /** The contract or product that it was meant for. */
  readonly of: string;
  readonly value: Value;
}

/** Forget what every widget remembers, or only those that are gone. */
const forgetters: ((isGone?: (widgetId: string) => boolean) => void)[] = [];

/** A place for one thing that widgets remember; see `useWidgetMemory`. */
export function createWidgetMemory<Value>(initial: Value) {
  const useEntries = create<Readonly<Record<string, Remembered<Value>>>>()(() => ({}));
  const forget = (isGone: (widgetId: string) => boolean = () => true) => {
    const entries = Object.entries(useEntries.getState());
    const kept = entries.filter(([widgetId]) => !isGone(widgetId));
    if (kept.length < entries.length) useEntries.setState(Object.fromEntries(kept), true);
  };
  forgetters.push(forget);
  return { useEntries, forget, initial };
}

/**
 * For what the user has typed or picked in a widget and its layout does not keep. It outlives the widget's view, which
 * goes at a short break of the link, with a look at another tab, and when widgets are joined or split. It ends with
 * the widget, and with the contract or product that it was meant for, even when that comes back.
 */
export function useWidgetMemory<Value>(
  { useEntries, forget, initial }: ReturnType<typeof createWidgetMemory<Value>>,
  widgetId: string,
  of = '',
): readonly [Value, (value: Value) => void] {
  const entry = useEntries((entries) => entries[widgetId]);
  const isOthers = entry !== undefined && entry.of !== of;
  useEffect(() => {
    // As long as nobody knows what the widget will show, it is about nothing else.
    if (isOthers && of !== '') forget((id) => id === widgetId);
  }, [isOthers, of, widgetId, forget]);
  const remember = useCallback(
    (value: Value) => useEntries.setState({ [widgetId]: { of, value } }),
    [useEntries, widgetId, of],
  );
  return [entry && !isOthers ? entry.value : initial, remember];
}

/** With the account and the trading day ends whatever was meant for them. */
export const endWidgetMemories = (): void => {
  for (const forget of forgetters) forget();
};

useWorkspaceStore.subscribe(({ openTabs }, previous) => {
  if (openTabs === previous.openTabs) return;
  const ids = new Set(openTabs.flatMap(({ widgets }) => getWorkspaceMembers(widgets).map(({ id }) => id)));
  for (const forget of forgetters) forget((widgetId) => !ids.has(widgetId));
});
