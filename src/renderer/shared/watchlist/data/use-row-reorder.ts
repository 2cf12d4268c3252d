import { useCallback, useState } from 'react';
import type { WatchlistRow } from '../model/watchlist-row';
import { useWatchlistMutations } from './use-watchlist-mutations';

type Rows = readonly WatchlistRow[];

/** The rows as the user drops them: at once, and from then on as the list has them. */
export function useRowReorder(given: Rows) {
  const { reorderItems } = useWatchlistMutations();
  const [dropped, setDropped] = useState<{ readonly from: Rows; readonly rows: Rows }>();
  const rows = dropped?.from === given ? dropped.rows : given;
  const reorder = useCallback(
    (sourceIndex: number, destIndex: number) => {
      const moved = rows[sourceIndex];
      if (!moved) return;
      const next = rows.toSpliced(sourceIndex, 1).toSpliced(destIndex, 0, moved);
      setDropped({ from: given, rows: next });
      const forget = () => setDropped((current) => (current?.rows === next ? undefined : current));
      void reorderItems(next).then(forget);
    },
    [given, rows, reorderItems],
  );
  return { rows, reorder };
}
