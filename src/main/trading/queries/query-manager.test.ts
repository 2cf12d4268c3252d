/*
 * Checks the order and the timing in which the query manager sends queries, all on a fake clock. A
 * test puts queries in, reports outcomes as the gateway would, moves the clock and then compares
 * the log of what was sent and when. One query is under way at a time, so the next one goes out
 * only after an answer, a final failure, a block that is lifted or a timeout.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QueryManager } from './query-manager';

const quiet = { debug: vi.fn(), info: vi.fn(), warn: vi.fn(), error: vi.fn() };

describe('paced queries', () => {
  let queries: QueryManager;
  /** What was sent, with the time since the start in milliseconds. */
  let sent: string[];

  // The fake clock has to be in place before the manager is built and used. Each entry is the type
  // without 'query.' and the time since the start, so 'orders 5000' went out after five seconds.
  beforeEach(() => {
    vi.useFakeTimers({ now: 1_000_000 });
    sent = [];
    queries = new QueryManager({ logger: quiet });
    queries.setSendFunction((type) => sent.push(`${type.slice(6)} ${Date.now() - 1_000_000}`));
  });
  afterEach(() => vi.useRealTimers());

  it('go out one by one, the distance counted from the last one sent', () => {
    queries.enqueue({ type: 'query.account' });
    queries.enqueue({ type: 'query.orders' });
    vi.advanceTimersByTime(5000);
    // Five seconds are more than the distance needs, yet the orders wait because the account query
    // has no answer.
    expect(sent).toEqual(['account 0']);
    queries.onQueryDone('query.account');
    expect(sent).toEqual(['account 0', 'orders 5000']);
    queries.enqueue({ type: 'query.trades' });
    vi.advanceTimersByTime(100);
    queries.onQueryDone('query.orders');
    // The orders went out at 5000 and were answered at 5100. With 1100 ms between two sendings,
    // the trades have to wait another 1000 ms, until 6100.
    expect(queries.getStatus()).toMatchObject({ state: 'COOLDOWN', queueTypes: ['query.trades'] });
    vi.advanceTimersByTime(1000);
    expect(sent[2]).toBe('trades 6100');
    expect(queries.getLastSendTime('query.trades')).toBe(1_006_100);
  });

  it('wait by priority, a newer request in place of an older one', () => {
    // Goes out at once, as nothing is under way, and so is missing from the queue below.
    queries.enqueue({ type: 'query.instrument' });
    queries.enqueue({ type: 'query.account', priority: 3 });
    queries.enqueue({ type: 'query.positions', priority: 5 });
    queries.enqueue({ type: 'query.orders', priority: 4 });
    queries.enqueue({ type: 'query.trades', priority: 5 });
    expect(queries.getStatus().queueTypes).toEqual([
      'query.positions',
      'query.trades',
      'query.orders',
      'query.account',
    ]);
    // The newer request counts even with a lower priority: positions drop from 5 to 4 and line up
    // behind the orders, which had 4 before them.
    queries.enqueue({ type: 'query.positions', priority: 4 });
    expect(queries.getStatus().queueTypes).toEqual([
      'query.trades',
      'query.orders',
      'query.positions',
      'query.account',
    ]);
  });

  it('are repeated under flow control, ever more slowly, three times', () => {
    queries.enqueue({ type: 'query.account' });
    queries.enqueue({ type: 'query.orders', priority: 5 });
    // Failures come at 0, 3000, 6000 and 9000 ms. The repeats follow after 1600, 2100 and 2600 ms,
    // hence 1600, 5100 and 8600. The code counts as text too.
    const outcomes = [-3, '-2', -3, -3].map((errorId) => {
      const outcome = queries.onQueryFailed('query.account', errorId);
      vi.advanceTimersByTime(3000);
      return outcome;
    });
    expect(outcomes).toEqual(['retrying', 'retrying', 'retrying', 'failed']);
    // The orders have the higher priority but still wait until the account query is given up, and
    // then go out 2600 ms after its last sending.
    expect(sent).toEqual(['account 0', 'account 1600', 'account 5100', 'account 8600', 'orders 11200']);
  });

  it('fail at once for any other reason, and only when waited for', () => {
    queries.enqueue({ type: 'query.account' });
    // The orders are not under way, so their failure must not end the account query.
    expect(queries.onQueryFailed('query.orders', -3)).toBe('ignored');
    expect(queries.onQueryFailed('query.account', -1)).toBe('failed');
    expect(queries.getStatus().state).toBe('IDLE');
  });

  it('rest while the gateway holds the front', () => {
    queries.enqueue({ type: 'query.account' });
    queries.enqueue({ type: 'query.orders' });
    // Only the query under way can be blocked.
    expect(queries.onQueryBlocked('query.trades')).toBe(false);
    expect(queries.onQueryBlocked('query.account')).toBe(true);
    vi.advanceTimersByTime(20_000);
    expect(queries.getStatus().state).toBe('BLOCKED');
    queries.resume();
    // The blocked account query is not sent again; the next in the queue goes out at once, its
    // distance long past.
    expect(sent).toEqual(['account 0', 'orders 20000']);
  });

  it('are satisfied by an answer that comes before they are sent, without a second one going out', () => {
    queries.enqueue({ type: 'query.account' });
    queries.enqueue({ type: 'query.positions' });
    queries.enqueue({ type: 'query.orders' });
    vi.advanceTimersByTime(5000);
    // Positions leave the queue, while the account query stays the one under way.
    queries.onQueryDone('query.positions');
    expect(sent).toEqual(['account 0']);
    expect(queries.getStatus()).toMatchObject({ current: 'query.account', queueTypes: ['query.orders'] });
  });

  it('that cannot be written do not hold the others up', () => {
    queries.setSendFunction(() => {
      throw new Error('WebSocket 未连接');
    });
    queries.enqueue({ type: 'query.account' });
    expect(queries.getStatus()).toMatchObject({ state: 'IDLE', current: null });
  });

  it('that are never answered do not hold the others up for good', () => {
    queries.enqueue({ type: 'query.positions' });
    queries.enqueue({ type: 'query.account' });
    // One millisecond short of the 20 seconds that an answer may take.
    vi.advanceTimersByTime(19_999);
    expect(sent).toEqual(['positions 0']);
    vi.advanceTimersByTime(1);
    expect(sent).toEqual(['positions 0', 'account 20000']);
    queries.onQueryDone('query.account');
    // An answer also has to clear the timeout, or it would strike a later query.
    expect(vi.getTimerCount()).toBe(0);
  });

  it('are forgotten by a reset, late answers included', () => {
    queries.enqueue({ type: 'query.account' });
    queries.enqueue({ type: 'query.orders' });
    queries.reset();
    // This answer belongs to a query from before the reset and must change nothing. The trades
    // then go out at 0, so the reset forgets the distance as well.
    queries.onQueryDone('query.account');
    queries.enqueue({ type: 'query.trades' });
    vi.advanceTimersByTime(5000);
    expect(sent).toEqual(['account 0', 'trades 0']);
  });

  it('go on when the clock is set back', () => {
    queries.enqueue({ type: 'query.account' });
    queries.onQueryDone('query.account');
    // The last sending now lies 500 seconds ahead. Counted plainly, the wait would be 501,100 ms
    // instead of at most 1100.
    vi.setSystemTime(500_000);
    queries.enqueue({ type: 'query.orders' });
    vi.advanceTimersByTime(1100);
    expect(sent).toHaveLength(2);
  });
});
