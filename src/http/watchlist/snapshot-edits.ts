import type { WatchlistItem, WatchlistSnapshot } from './watchlist-contract';
import type { NewWatchlistItem, WatchlistItemUpdates } from './watchlist-queries';

/*
 * What the service will make of an edit, worked out ahead of its answer. An item that is being added bears a
 * negative id until the service has given it one.
 */

export const isBeingAdded = ({ id }: Pick<WatchlistItem, 'id'>): boolean => id < 0;

const withItems = ({ group }: WatchlistSnapshot, items: WatchlistItem[]): WatchlistSnapshot => ({
  // Some services list the items with their group as well.
  group: group?.items ? { ...group, items } : group,
  items,
});

const mapItem = (
  snapshot: WatchlistSnapshot,
  symbol: string,
  change: (item: WatchlistItem) => WatchlistItem,
): WatchlistSnapshot =>
  withItems(
    snapshot,
    snapshot.items.map((item) => (item.symbol === symbol ? change(item) : item)),
  );

export function appendItem(
  snapshot: WatchlistSnapshot,
  groupId: number,
  item: Omit<NewWatchlistItem, 'name'> & { name?: string },
): WatchlistSnapshot {
  const { items } = snapshot;
  if (items.some(({ symbol }) => symbol === item.symbol)) return snapshot;
  const now = new Date();
  const added: WatchlistItem = {
    id: Math.min(-now.getTime(), ...items.map(({ id }) => id - 1)),
    group_id: groupId,
    symbol: item.symbol,
    exchange: item.exchange,
    sector: item.sector,
    name: item.name || item.symbol,
    sort_order: Math.max(-1, ...items.map(({ sort_order }) => sort_order)) + 1,
    created_at: now.toISOString(),
    updated_at: now.toISOString(),
  };
  return withItems(snapshot, [...items, added]);
}

export const setItemId = (snapshot: WatchlistSnapshot, symbol: string, itemId: number): WatchlistSnapshot =>
  mapItem(snapshot, symbol, (item) => ({ ...item, id: itemId }));

export const removeSnapshotItem = (snapshot: WatchlistSnapshot, symbol: string): WatchlistSnapshot =>
  withItems(
    snapshot,
    snapshot.items.filter((item) => item.symbol !== symbol),
  );

export const updateSnapshotItem = (
  snapshot: WatchlistSnapshot,
  symbol: string,
  updates: WatchlistItemUpdates,
): WatchlistSnapshot => mapItem(snapshot, symbol, (item) => ({ ...item, ...updates }));

/**
 * The named items first and in their order; those that nobody named keep theirs behind them. By their symbols: while one
 * is being added its id changes.
 */
export function reorderSnapshotItems(
  snapshot: WatchlistSnapshot,
  orderedSymbols: readonly string[],
): WatchlistSnapshot {
  const bySymbol = new Map(snapshot.items.map((item) => [item.symbol, item]));
  const named = new Set(orderedSymbols.flatMap((symbol) => bySymbol.get(symbol) ?? []));
  const ordered = [...named, ...snapshot.items.filter((item) => !named.has(item))];
  return withItems(
    snapshot,
    ordered.map((item, sort_order) => ({ ...item, sort_order })),
  );
}
