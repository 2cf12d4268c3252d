import type { QueryClient } from '@tanstack/react-query';
import type { WatchlistSnapshot } from './watchlist-contract';
import { watchlistKeys } from './watchlist-queries';

export interface WatchlistEdit<Answer> {
  /** What the list will be, shown at once. */
  readonly apply: (snapshot: WatchlistSnapshot) => WatchlistSnapshot;
  /** Gets the list as it is to be stored. */
  readonly send: (snapshot: WatchlistSnapshot) => Promise<Answer>;
  /** What only the answer tells. */
  readonly complete?: (snapshot: WatchlistSnapshot, answer: Answer) => WatchlistSnapshot;
}

interface Run {
  /** What the service holds as far as it has answered. */
  stored: WatchlistSnapshot;
  /** What we last put on the screen. */
  shown: WatchlistSnapshot;
  /** Edits without an answer, in their order. */
  readonly pending: WatchlistEdit<never>['apply'][];
  isDoubtful: boolean;
  last: Promise<unknown>;
}

const runs = new WeakMap<QueryClient, Map<string, Run>>();

/**
 * Shows an edit at once and sends it after those before it: a month added and removed in a hurry must reach the
 * service in this order. An edit that fails leaves the screen alone, the others stay. When the last of them has
 * ended and anything was doubtful, the list is loaded anew; `onAllEnded` is called in any case.
 */
export async function editWatchlist<Answer>(
  client: QueryClient,
  userId: string,
  edit: WatchlistEdit<Answer>,
  onAllEnded?: (userId: string) => void,
): Promise<Answer> {
  const queryKey = watchlistKeys.snapshot(userId);
  const read = () => client.getQueryData<WatchlistSnapshot>(queryKey);
  const known = read();
  if (!known) throw new Error('自选列表尚未就绪');

  const ofClient = runs.get(client) ?? new Map<string, Run>();
  runs.set(client, ofClient);
  const run: Run = ofClient.get(userId) ?? {
    stored: known,
    shown: known,
    pending: [],
    isDoubtful: false,
    last: Promise.resolve(),
  };
  ofClient.set(userId, run);

  /** Somebody else has loaded the list in between; it may or may not hold what is on its way. */
  const adoptOthers = () => {
    const current = read();
    if (!current || current === run.shown) return;
    run.stored = current;
    run.isDoubtful = true;
  };
  const show = () => {
    // Signed out meanwhile: nothing to show any more.
    if (!read()) return;
    client.setQueryData(
      queryKey,
      run.pending.reduce((snapshot, apply) => apply(snapshot), run.stored),
    );
    run.shown = read() ?? run.shown;
  };

  adoptOthers();
  run.pending.push(edit.apply);
  if (client.isFetching({ queryKey, exact: true }) > 0) {
    // Its answer would take the edit off the screen again.
    run.isDoubtful = true;
    void client.cancelQueries({ queryKey, exact: true });
  }
  show();

  const answer = run.last.then(() => edit.send(edit.apply(run.stored)));
  const settle = (next: (snapshot: WatchlistSnapshot) => WatchlistSnapshot) => {
    adoptOthers();
    run.pending.splice(run.pending.indexOf(edit.apply), 1);
    run.stored = next(run.stored);
    show();
    if (run.pending.length > 0) return;
    ofClient.delete(userId);
    onAllEnded?.(userId);
    if (run.isDoubtful) void client.invalidateQueries({ queryKey, exact: true });
  };
  run.last = answer.then(
    (result) =>
      settle((stored) => {
        const applied = edit.apply(stored);
        return edit.complete?.(applied, result) ?? applied;
      }),
    () => {
      run.isDoubtful = true;
      settle((stored) => stored);
    },
  );
  await run.last;
  return answer;
}
