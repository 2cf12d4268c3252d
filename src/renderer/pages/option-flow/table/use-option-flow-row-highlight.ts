/*
 * Remembers which row keys were in the last list and marks those that appear in the next one for
 * three seconds. New lists are compared during rendering, and a timer later drops the marks that
 * have run out. All of it lives in one state object, so keys and marks change together.
 */
import { useEffect, useState } from 'react';
import { SECOND_MS } from '@/shared-core/clock';
import { makeOptionFlowItemKey, type OptionFlowItem } from '../alerts/option-flow-item';

const NEW_ROW_HIGHLIGHT_DURATION_SECONDS = 3;

interface Marks {
  readonly items: readonly OptionFlowItem[];
  readonly keys: ReadonlySet<string>;
  /** When each new row came into the list. */
  readonly since: ReadonlyMap<string, number>;
}

const DURATION_MS = NEW_ROW_HIGHLIGHT_DURATION_SECONDS * SECOND_MS;

function markNewRows({ items: known, keys: knownKeys, since }: Marks, items: Marks['items']): Marks {
  const keys = new Set(items.map(makeOptionFlowItemKey));
  const now = performance.now();
  // The first list is no news.
  const news = known.length === 0 ? [] : [...keys].filter((key) => !knownKeys.has(key));
  // Marks still running are carried over with their old start time, so a new list does not prolong
  // them. They go in ahead of the new ones.
  const current = [...since].filter(([, time]) => now - time < DURATION_MS);
  return { items, keys, since: new Map([...current, ...news.map((key) => [key, now] as const)]) };
}

/** Tells for a few seconds which rows are new, however often they are drawn meanwhile. */
export function useOptionFlowRowHighlight(items: readonly OptionFlowItem[]): (key: string) => boolean {
  const [marks, setMarks] = useState<Marks>({ items: [], keys: new Set(), since: new Map() });
  // Setting state while rendering makes React render again at once, so new rows are marked before
  // they are painted. The comparison is by identity: callers must keep the same array between
  // changes, as a fresh one on each render would never settle.
  if (marks.items !== items) setMarks(markNewRows(marks, items));

  const { since } = marks;
  useEffect(() => {
    // A Map keeps the order of insertion, so the first entry is the one taken to run out next.
    const [first] = since.values();
    if (first === undefined) return;
    // Passing the current items again brings no new keys, it just drops old marks. The resulting
    // new Map runs this effect again for the next mark.
    const timer = setTimeout(
      () => setMarks((current) => markNewRows(current, current.items)),
      first + DURATION_MS - performance.now(),
    );
    return () => clearTimeout(timer);
  }, [since]);
  return (key) => since.has(key);
}
