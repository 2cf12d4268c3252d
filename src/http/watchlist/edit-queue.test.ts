import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { editWatchlist } from './edit-queue';
import { appendItem, removeSnapshotItem, reorderSnapshotItems, setItemId } from './snapshot-edits';
import type { WatchlistItem, WatchlistSnapshot } from './watchlist-contract';
import { watchlistKeys } from './watchlist-queries';

const item = (id: number, symbol: string): WatchlistItem => ({
  id,
  symbol,
  group_id: 1,
  exchange: '',
  name: symbol,
  sector: '',
  sort_order: id,
  created_at: '',
  updated_at: '',
});

/** A service that keeps a list, answers when told to, and refuses what it is told to. */
function openService(symbols: string[]) {
  const stored: WatchlistSnapshot = {
    group: { id: 1 },
    items: symbols.map((symbol, id) => item(id, symbol)),
  };
  const client = new QueryClient();
  const queryKey = watchlistKeys.snapshot('7');
  const load = vi.fn(async () => structuredClone(stored));
  const observer = new QueryObserver(client, {
    queryKey,
    queryFn: load,
    staleTime: Number.POSITIVE_INFINITY,
  });
  const stop = observer.subscribe(() => {});
  const shown = () =>
    client
      .getQueryData<WatchlistSnapshot>(queryKey)
      ?.items.map((one) => one.symbol)
      .join(' ');
  const requests: string[] = [];
  const answer = async (name: string, refuse: boolean, store: () => void) => {
    requests.push(name);
    await Promise.resolve();
    if (refuse) throw new Error('refused');
    store();
  };
  const add = (symbol: string, refuse = false) =>
    editWatchlist(client, '7', {
      apply: (snapshot) => appendItem(snapshot, 1, { symbol, exchange: '', sector: '' }),
      send: () => answer(`+${symbol}`, refuse, () => stored.items.push(item(100, symbol))),
      complete: (snapshot) => setItemId(snapshot, symbol, 100),
    });
  const remove = (symbol: string, refuse = false) =>
    editWatchlist(client, '7', {
      apply: (snapshot) => removeSnapshotItem(snapshot, symbol),
      send: () =>
        answer(`-${symbol}`, refuse, () => {
          stored.items = stored.items.filter((one) => one.symbol !== symbol);
        }),
    });
  return { client, queryKey, stored, load, shown, requests, add, remove, stop };
}

test('a refused edit leaves those after it on the screen, and the list is loaded anew', async () => {
  const service = openService(['M', 'CU']);
  await vi.waitFor(() => expect(service.shown()).toBe('M CU'));
  const failed = expect(service.add('A', true)).rejects.toThrow('refused');
  const others = [service.add('B'), service.remove('M')];
  expect(service.shown()).toBe('CU A B');
  await failed;
  expect(service.shown()).toBe('CU B');
  await Promise.all(others);
  await vi.waitFor(() => expect(service.load).toHaveBeenCalledTimes(2));
  expect(service.shown()).toBe(service.stored.items.map(({ symbol }) => symbol).join(' '));
  service.stop();
});

test('edits reach the service in their order, and a list without doubts is not loaded again', async () => {
  const service = openService(['M']);
  await vi.waitFor(() => expect(service.shown()).toBe('M'));
  await Promise.all([service.add('A'), service.remove('A'), service.add('A')]);
  expect(service.requests).toEqual(['+A', '-A', '+A']);
  expect(service.client.getQueryData<WatchlistSnapshot>(service.queryKey)?.items.at(-1)?.id).toBe(100);
  expect(service.load).toHaveBeenCalledTimes(1);
  service.stop();
});

test('what is loaded while an edit is under way does not take it off the screen', async () => {
  const service = openService(['M']);
  await vi.waitFor(() => expect(service.shown()).toBe('M'));
  const edit = service.add('A');
  // Another window has added one, and this list was read before ours had arrived.
  service.stored.items.push(item(5, 'ZN'));
  service.client.setQueryData(service.queryKey, structuredClone(service.stored));
  await edit;
  expect(service.shown()).toBe('M ZN A');
  await vi.waitFor(() => expect(service.load).toHaveBeenCalledTimes(2));
  service.stop();
});

test('reorders what is named and keeps the rest behind it', () => {
  const snapshot = { group: { id: 1 }, items: [item(1, 'A'), item(2, 'B'), item(3, 'C')] };
  const { items } = reorderSnapshotItems(snapshot, ['C', 'C', 'X', 'A']);
  expect(items.map(({ id, sort_order }) => [id, sort_order])).toEqual([
    [3, 0],
    [1, 1],
    [2, 2],
  ]);
});
