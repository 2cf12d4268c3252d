import { useEffect, useState } from 'react';

interface Marks<T> {
  readonly rows: readonly T[];
  readonly keys: ReadonlySet<string>;
  /** When each new row came into the list. */
  readonly since: ReadonlyMap<string, number>;
}

interface Options<T> {
  readonly keyOf: (row: T) => string;
  readonly durationMs: number;
}

function markNewRows<T>(known: Marks<T>, rows: readonly T[], { keyOf, durationMs }: Options<T>): Marks<T> {
  const keys = new Set(rows.map(keyOf));
  const now = performance.now();
  // The first list is no news.
  const news = known.rows.length === 0 ? [] : [...keys].filter((key) => !known.keys.has(key));
  const current = [...known.since].filter(([, time]) => now - time < durationMs);
  return { rows, keys, since: new Map([...current, ...news.map((key) => [key, now] as const)]) };
}

/**
 * Tells for a while which rows are new, however often they are drawn meanwhile. Give it all rows, not only those that
 * pass a filter: another filter brings no news.
 */
export function useNewRows<T>(rows: readonly T[], options: Options<T>): (key: string) => boolean {
  const [marks, setMarks] = useState<Marks<T>>({ rows: [], keys: new Set(), since: new Map() });
  if (marks.rows !== rows) setMarks(markNewRows(marks, rows, options));

  const { since } = marks;
  const { keyOf, durationMs } = options;
  useEffect(() => {
    const [first] = since.values();
    if (first === undefined) return;
    const timer = setTimeout(
      () => setMarks((current) => markNewRows(current, current.rows, { keyOf, durationMs })),
      first + durationMs - performance.now(),
    );
    return () => clearTimeout(timer);
  }, [since, keyOf, durationMs]);
  return (key) => since.has(key);
}
