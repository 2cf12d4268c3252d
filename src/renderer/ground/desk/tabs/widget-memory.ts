import { useCallback, useEffect } from 'react';
import { create } from 'zustand';
import { Listeners } from '@/shared-core/listeners';
import { getWorkspaceMembers } from './widget-members';
import { useWorkspaceStore } from './workspace-store';

interface WidgetMemory<Value> {
  readonly name: string;
  readonly initial: Value;
  readonly takeLook: ((value: Value) => Value) | undefined;
}

/**
 * A place for one thing that widgets remember. What the user has typed, selected or picked stays on its tab and in its
 * window; what makes up a widget's look, which `takeLook` yields, also goes into copies of the tab and other windows.
 */
export const createWidgetMemory = <Value>(
  name: string,
  initial: Value,
  takeLook?: (value: Value) => Value,
): WidgetMemory<Value> => ({ name, initial, takeLook });

interface Remembered {
  /** The contract or product that it was meant for. */
  readonly of: string;
  readonly value: unknown;
  readonly look?: unknown;
}

/** What one widget remembers, by the names of the memories. */
type Memories = Readonly<Record<string, Remembered>>;

/** By tab and widget: copies of a tab hold widgets with the same ids. */
const useMemories = create<Readonly<Record<string, Memories>>>()(() => ({}));

const keyOf = (tabId: string, widgetId: string) => `${tabId}/${widgetId}`;

/** A page's own, which lasts as long as the window. */
export const pageKey = (page: string): string => keyOf('', page);

export const useWidgetKey = (widgetId: string): string =>
  useWorkspaceStore(({ activeTabId }) => keyOf(activeTabId ?? '', widgetId));

const valueIn = <Value>(memories: Memories | undefined, { name, initial }: WidgetMemory<Value>) =>
  (memories?.[name] ? memories[name].value : initial) as Value;

export const useRemembered = <Value>(memory: WidgetMemory<Value>, key: string): Value =>
  useMemories((all) => valueIn(all[key], memory));

export const readRemembered = <Value>(memory: WidgetMemory<Value>, key: string): Value =>
  valueIn(useMemories.getState()[key], memory);

export function remember<Value>(memory: WidgetMemory<Value>, key: string, value: Value, of = ''): void {
  const { name, takeLook } = memory;
  const entry: Remembered = { of, value, ...(takeLook && { look: takeLook(value) }) };
  useMemories.setState((all) => ({ [key]: { ...all[key], [name]: entry } }));
}

const NOTHING: Memories = {};

/** Leaves to each widget what `keep` yields. */
function revise(keep: (key: string, memories: Memories) => Memories): void {
  const entries = Object.entries(useMemories.getState());
  const revised = entries.map(([key, memories]) => [key, keep(key, memories)] as const);
  if (revised.every(([, memories], index) => memories === entries[index]?.[1])) return;
  useMemories.setState(Object.fromEntries(revised.filter(([, memories]) => memories !== NOTHING)), true);
}

function without(memories: Memories, isGone: (name: string, entry: Remembered) => boolean): Memories {
  const entries = Object.entries(memories);
  const kept = entries.filter(([name, entry]) => !isGone(name, entry));
  return kept.length === entries.length ? memories : Object.fromEntries(kept);
}

/**
 * For what the user has typed or picked in a widget and its layout does not keep. It outlives the widget's view, which
 * goes at a short break of the link, with a look at another tab, and when widgets are joined or split. It ends with
 * the widget, and with the contract or product that it was meant for, even when that comes back.
 */
export function useWidgetMemory<Value>(
  memory: WidgetMemory<Value>,
  widgetId: string,
  of = '',
): readonly [Value, (value: Value) => void] {
  const key = useWidgetKey(widgetId);
  const entry = useMemories((all) => all[key]?.[memory.name]);
  const isOthers = entry !== undefined && entry.of !== of;
  useEffect(() => {
    // As long as nobody knows what the widget will show, it is about nothing else.
    if (!isOthers || of === '') return;
    revise((owner, memories) =>
      owner === key ? without(memories, (name, entry) => name === memory.name && entry.of !== of) : memories,
    );
  }, [isOthers, of, key, memory]);
  const keep = useCallback((value: Value) => remember(memory, key, value, of), [memory, key, of]);
  return [entry && !isOthers ? (entry.value as Value) : memory.initial, keep];
}

/** With the account and the trading day ends whatever was meant for them. */
export const endWidgetMemories = (): void =>
  revise((_key, memories) => without(memories, (_name, { look }) => look === undefined));

const lookWanted = new Listeners<true>();

/** Hears when a tab's look is about to be taken, for what is else remembered only when the widget's view goes. */
export const onLookWanted = (listener: () => void): (() => void) => lookWanted.add(listener);

/** How a tab's widgets look, by their ids. Plain JSON. */
export type TabLook = Readonly<Record<string, Memories>>;

const onlyLook = (memories: Memories): Memories =>
  Object.fromEntries(
    Object.entries(memories).flatMap(([name, { of, look }]) =>
      look === undefined ? [] : [[name, { of, value: look, look }]],
    ),
  );

export function takeTabLook(tabId: string): TabLook {
  lookWanted.notify(true);
  const start = keyOf(tabId, '');
  return Object.fromEntries(
    Object.entries(useMemories.getState()).flatMap(([key, memories]) =>
      key.startsWith(start) ? [[key.slice(start.length), onlyLook(memories)]] : [],
    ),
  );
}

/** Gives the look to the widgets of a tab, in place of all that they remember. */
export const giveTabLook = (tabId: string, look: TabLook): void =>
  useMemories.setState(
    Object.fromEntries(
      Object.entries(look).map(([widgetId, memories]) => [keyOf(tabId, widgetId), memories]),
    ),
  );

useWorkspaceStore.subscribe(({ openTabs, tabsHydrated, detachedTabIds }, previous) => {
  if (detachedTabIds !== previous.detachedTabIds) {
    const moved = detachedTabIds.filter((tabId) => !previous.detachedTabIds.includes(tabId));
    // The other window goes on with them.
    revise((key, memories) =>
      moved.some((tabId) => key.startsWith(keyOf(tabId, ''))) ? onlyLook(memories) : memories,
    );
  }
  // Until the tabs have come, or come back, nobody knows which widgets are gone.
  if (!tabsHydrated || (openTabs === previous.openTabs && previous.tabsHydrated)) return;
  const keys = new Set(
    openTabs.flatMap(({ id, widgets }) => getWorkspaceMembers(widgets).map((member) => keyOf(id, member.id))),
  );
  revise((key, memories) => (key.startsWith(pageKey('')) || keys.has(key) ? memories : NOTHING));
});
