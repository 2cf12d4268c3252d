/** Adds an entry and drops the oldest ones beyond the limit. */
export function keepRecent<K, V>(cache: Map<K, V>, key: K, value: V, limit: number): void {
  cache.set(key, value);
  if (cache.size <= limit) return;
  for (const oldest of cache.keys()) {
    cache.delete(oldest);
    if (cache.size <= limit) return;
  }
}
