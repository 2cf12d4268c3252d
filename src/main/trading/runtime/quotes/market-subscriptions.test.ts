/*
 * Exercises how market subscriptions are taken up and let go as screen owners, positions and
 * reversal tasks change. Each test builds its own setup with open, moves fake time forward, and
 * reads the calls recorded on the stubbed client and on onUnsubscribed. Time matters throughout:
 * releasing is expected only after a delay, so that a short gap between two users of a contract
 * costs no quotes.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type {
  ReversePositionStatus,
  ReversePositionTask,
} from '@/ctp-trading/requests/reverse-position-task';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { samplePosition } from '@/ctp-trading/testing/sample-records';
import type { TradingClient } from '../../client/trading-client';
import { TradingEventEmitter } from '../../events/trading-event-emitter';
import { MarketSubscriptions } from './market-subscriptions';

const WINDOW = 1;

/**
 * The store starts logged in unless a test passes another. The emitter is not handed out, so no
 * test can send a confirmation through it.
 */
function open(store = new TradingStore({ initialState: { isLoggedIn: true } })) {
  const client = { subscribeMarketData: vi.fn(() => 'r'), unsubscribeMarketData: vi.fn() };
  const onUnsubscribed = vi.fn();
  const subscriptions = new MarketSubscriptions({
    store,
    emitter: new TradingEventEmitter(),
    onUnsubscribed,
    logger: { debug: vi.fn(), info: vi.fn(), warn: vi.fn(), error: vi.fn() },
    // The stub has just the two methods these tests need, hence the cast; every lookup returns the
    // same one.
    findClient: () => client as unknown as TradingClient,
  });
  return { ...client, store, subscriptions, onUnsubscribed };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('keeps the quotes of what one part of the screen hands on to another', () => {
  const { subscriptions, subscribeMarketData, unsubscribeMarketData, onUnsubscribed } = open();
  subscriptions.setMarketOwner(WINDOW, 'table', ['rb2610', 'cu2605']);
  // A list with one contract less, as its table says it: first nothing, then what is left.
  subscriptions.setMarketOwner(WINDOW, 'table', []);
  // Short enough that nothing may have been released yet: otherwise rb2610 would be subscribed a
  // second time when the ladder asks for it.
  vi.advanceTimersByTime(500);
  subscriptions.setMarketOwner(WINDOW, 'ladder', ['rb2610']);
  vi.advanceTimersByTime(1500);
  expect(subscribeMarketData.mock.calls).toEqual([[['rb2610', 'cu2605']]]);
  // Only cu2605 goes, since no owner names it any more.
  expect(unsubscribeMarketData.mock.calls).toEqual([[['cu2605']]]);
  expect(onUnsubscribed.mock.calls).toEqual([[['cu2605']]]);
});

it('keeps the quotes of a position that is being reversed, though nothing is held for a moment', () => {
  const { store, subscriptions, onUnsubscribed } = open();
  const reverse = (status: ReversePositionStatus) =>
    store.setState({ reversePositionTasks: [{ instrumentId: 'rb2610', status } as ReversePositionTask] });
  const hold = (positions: Parameters<TradingStore['commitPositionsSnapshot']>[0]) => {
    store.commitPositionsSnapshot(positions);
    subscriptions.scheduleActiveTradingSync();
    vi.advanceTimersByTime(1500);
  };
  hold({ long: samplePosition() });
  // While the task has this status, the empty snapshot that follows must not release the contract,
  // even after 1500 ms.
  reverse('validating_post_close_position');
  hold({});
  expect(onUnsubscribed).not.toHaveBeenCalled();
  // The reversal has failed, so the same empty snapshot now does let the contract go.
  reverse('failed_open');
  hold({});
  expect(onUnsubscribed.mock.calls).toEqual([[['rb2610']]]);
});

it('asks again for the quotes of a reversed position that the broker reports late', () => {
  const { store, subscriptions, subscribeMarketData, onUnsubscribed } = open();
  const hold = (positions: Parameters<TradingStore['commitPositionsSnapshot']>[0]) => {
    store.commitPositionsSnapshot(positions);
    subscriptions.scheduleActiveTradingSync();
    // Shorter than the wait in the test above, yet enough for the scheduled sync to subscribe, as
    // the last expectation shows.
    vi.advanceTimersByTime(300);
  };
  const reverse = (status: ReversePositionStatus) =>
    store.setState({ reversePositionTasks: [{ instrumentId: 'rb2610', status } as ReversePositionTask] });
  hold({ long: samplePosition() });
  reverse('waiting_open_fills');
  hold({});
  // With the task completed and no position reported, nothing holds rb2610 any longer, and it is
  // released during the 1500 ms below.
  reverse('completed');
  subscriptions.setMarketOwner(WINDOW, 'table', ['cu2605']);
  vi.advanceTimersByTime(1500);
  expect(onUnsubscribed.mock.calls).toEqual([[['rb2610']]]);
  hold({ short: samplePosition({ posDirection: 'SHORT' }) });
  // In order: the long position, the table's contract, then rb2610 once more for the short
  // position that arrived after the release.
  expect(subscribeMarketData.mock.calls).toEqual([[['rb2610']], [['cu2605']], [['rb2610']]]);
});

it('lets go of quotes that were never confirmed, too', () => {
  const { subscriptions, onUnsubscribed } = open();
  subscriptions.setMarketOwner(WINDOW, 'table', ['rb2610']);
  // By now the request has gone unanswered for 4500 ms; giving up the contract must still reach
  // onUnsubscribed.
  vi.advanceTimersByTime(4500);
  subscriptions.setMarketOwner(WINDOW, 'table', []);
  vi.advanceTimersByTime(1500);
  expect(onUnsubscribed.mock.calls).toEqual([[['rb2610']]]);
});
