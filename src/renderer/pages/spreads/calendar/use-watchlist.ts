import { useMemo, useState } from 'react';

/** The spreads that the user has marked, for as long as the page is open. */
export function useWatchlist() {
  const [watch, setWatch] = useState<readonly string[]>([]);
  const [watchOnly, setWatchOnly] = useState(false);
  const watchSet = useMemo<ReadonlySet<string>>(() => new Set(watch), [watch]);
  const toggleWatch = (id: string) =>
    setWatch((last) => (last.includes(id) ? last.filter((other) => other !== id) : [...last, id]));
  return { watch, watchOnly, setWatchOnly, watchSet, toggleWatch };
}

export type Watchlist = ReturnType<typeof useWatchlist>;
