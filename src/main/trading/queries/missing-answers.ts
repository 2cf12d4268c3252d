import type { SessionRecords } from '@/ctp-trading/records/session-health';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { type QueryType, queryTypeOfFailure } from '@/ctp-trading/vocabulary/query-types';
import type { PacedQueryType, QueryManager } from './query-manager';

/** A broker's front that is too busy to answer gets some rest, and more each time. */
const FIRST_PAUSE_MS = 5_000;
const LONGEST_PAUSE_MS = 60_000;
const PRIORITY = 3;

const QUERIES: Readonly<Record<SessionRecords, PacedQueryType>> = {
  account: 'query.account',
  positions: 'query.positions',
  orders: 'query.orders',
  trades: 'query.trades',
  execOrders: 'query.exec_orders',
};

const findRecords = (type: QueryType | undefined) =>
  (Object.keys(QUERIES) as SessionRecords[]).find((records) => QUERIES[records] === type);

interface Context {
  readonly store: TradingStore;
  readonly queryManager: QueryManager;
  readonly isConnected: () => boolean;
}

/**
 * What the broker did not answer for may be old on every screen: the state says so, and the query is put into the
 * queue again after a pause, until there is an answer.
 */
export class MissingAnswers {
  readonly #context: Context;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #pauseMs = FIRST_PAUSE_MS;
  /** The user knows of these. */
  readonly #told = new Set<SessionRecords>();

  constructor(context: Context) {
    this.#context = context;
  }

  noteOutcome(type: QueryType, isAnswered: boolean): void {
    const records = findRecords(type);
    if (!records) return;
    const { store } = this.#context;
    const { outdated } = store.getState().health;
    const isOutdated = outdated.includes(records);
    if (isAnswered) {
      this.#told.delete(records);
      if (isOutdated) store.updateHealth({ outdated: outdated.filter((other) => other !== records) });
      return;
    }
    if (!isOutdated) store.updateHealth({ outdated: [...outdated, records] });
    this.#timer ??= setTimeout(() => this.#askAgain(), this.#pauseMs);
  }

  /** Whether a failed query is worth a notice: the second failure in a row is not. */
  isNews(failureContext: string): boolean {
    const records = findRecords(queryTypeOfFailure(failureContext));
    if (!records) return true;
    const isNews = !this.#told.has(records);
    this.#told.add(records);
    return isNews;
  }

  dispose(): void {
    clearTimeout(this.#timer);
  }

  #askAgain(): void {
    this.#timer = undefined;
    const { store, queryManager } = this.#context;
    // A session that has ended has taken its records along.
    const { outdated } = store.getState().health;
    if (outdated.length === 0) {
      this.#pauseMs = FIRST_PAUSE_MS;
      return;
    }
    if (this.#canAsk()) {
      for (const type of outdated.map((records) => QUERIES[records])) {
        if (!queryManager.hasPending(type)) {
          queryManager.enqueue({ type, source: 'missing_answer', priority: PRIORITY });
        }
      }
    }
    this.#pauseMs = Math.min(this.#pauseMs * 2, LONGEST_PAUSE_MS);
    this.#timer ??= setTimeout(() => this.#askAgain(), this.#pauseMs);
  }

  #canAsk(): boolean {
    const { isLoggedIn, traderLoggedIn, traderFrontConnected, health } = this.#context.store.getState();
    const isTraderUp = traderLoggedIn !== false && traderFrontConnected !== false;
    return isLoggedIn && isTraderUp && health.gateway === 'responsive' && this.#context.isConnected();
  }
}
