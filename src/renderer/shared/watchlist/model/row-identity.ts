import type { WatchlistRow } from './watchlist-row';

export function watchlistRowsEqual(left: WatchlistRow, right: WatchlistRow): boolean {
  if (left === right) return true;
  const { positionSummary: a, ...leftFields } = left;
  const { positionSummary: b, ...rightFields } = right;
  const isSameSummary = a?.longPosition === b?.longPosition && a?.shortPosition === b?.shortPosition;
  const names = Object.keys(leftFields) as (keyof typeof leftFields)[];
  return isSameSummary && names.every((name) => Object.is(leftFields[name], rightFields[name]));
}

/** The new rows with the records of old ones that say the same; the very list when nothing has changed. */
export function reconcileWatchlistRows(
  previous: readonly WatchlistRow[] | null,
  next: readonly WatchlistRow[],
): readonly WatchlistRow[] {
  if (!previous) return next;
  const known = new Map(previous.map((row) => [row.id, row]));
  const rows = next.map((row) => {
    const old = known.get(row.id);
    return old && watchlistRowsEqual(old, row) ? old : row;
  });
  const isSame = rows.length === previous.length && rows.every((row, index) => row === previous[index]);
  return isSame ? previous : rows;
}
