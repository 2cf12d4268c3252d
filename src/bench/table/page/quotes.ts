/** Prices that change by themselves; each cell listens to its own. */
const values = new Map<string, number>();
const listeners = new Map<string, Set<() => void>>();

export const counts = { changes: 0, cellRenders: 0, rowRenders: 0 };

export const readQuote = (key: string) => values.get(key) ?? 0;

export function subscribeQuote(key: string, listener: () => void): () => void {
  const own = listeners.get(key) ?? new Set();
  listeners.set(key, own.add(listener));
  return () => {
    own.delete(listener);
    if (own.size === 0) listeners.delete(key);
  };
}

/** Changes up to `count` of the quotes on the screen. */
export function tick(count: number): void {
  const shown = [...listeners.keys()];
  const step = Math.max(1, Math.floor(shown.length / count));
  for (let index = 0; index < shown.length && index < count * step; index += step) {
    const key = shown[index]!;
    values.set(key, readQuote(key) + 1);
    counts.changes++;
    for (const listener of listeners.get(key) ?? []) listener();
  }
}
