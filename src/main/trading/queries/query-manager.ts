import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { QueryType } from '@/ctp-trading/vocabulary/query-types';
import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayRequestType } from '@/gateway-protocol/message-types';

/** Queries that the broker's front paces; none of them may go to the gateway any other way. */
export type PacedQueryType = GatewayRequestType & QueryType;

export interface QueryRequest {
  readonly type: PacedQueryType;
  readonly data?: GatewayData;
  /** Who asks; for the log. */
  readonly source?: string;
  /** Higher is served first. */
  readonly priority?: number;
}

interface QueryEntry extends Required<QueryRequest> {
  readonly timestamp: number;
}

export type QueryManagerState = 'IDLE' | 'COOLDOWN' | 'WAITING_RESPONSE' | 'BLOCKED';

export interface QueryManagerConfig {
  readonly minIntervalMs?: number;
  readonly maxRetries?: number;
  readonly logger?: TradingLogger;
  readonly name?: string;
  /** Told of every query that ends. Without an answer, what it asked for may be old. */
  readonly onOutcome?: (type: QueryType, isAnswered: boolean) => void;
}

type Send = (type: PacedQueryType, data: GatewayData) => unknown;

/** CTP's answers to a client that asks too often. */
const FLOW_CONTROL_ERRORS: readonly number[] = [-2, -3];
const RETRY_PRIORITY = 20;
const INTERVAL_STEP_MS = 500;
const LONGEST_INTERVAL_MS = 3000;
/** An answer that never comes must not keep all later queries waiting. The catalogue takes minutes. */
const ANSWER_TIMEOUT_MS = 20_000;
const INSTRUMENT_ANSWER_TIMEOUT_MS = 600_000;

/**
 * Sends one query at a time and keeps a distance between them, as the broker's front refuses whoever asks
 * faster. A newer request of a type takes the place of one that still waits.
 */
export class QueryManager {
  #state: QueryManagerState = 'IDLE';
  #queue: readonly QueryEntry[] = [];
  /** Sent, and not yet answered. */
  #current: QueryEntry | undefined;
  #lastSendTime = 0;
  readonly #lastSendTimeByType = new Map<string, number>();
  readonly #retryCount = new Map<string, number>();
  #cooldownTimer: ReturnType<typeof setTimeout> | undefined;
  #answerTimer: ReturnType<typeof setTimeout> | undefined;
  #sendFunction: Send | undefined;
  readonly #baseIntervalMs: number;
  #minIntervalMs: number;
  readonly #maxRetries: number;
  readonly #logger: TradingLogger;
  readonly #prefix: string;
  readonly #reportOutcome: (type: QueryType, isAnswered: boolean) => void;

  constructor(config: QueryManagerConfig = {}) {
    this.#baseIntervalMs = config.minIntervalMs ?? 1100;
    this.#minIntervalMs = this.#baseIntervalMs;
    this.#maxRetries = config.maxRetries ?? 3;
    this.#logger = config.logger ?? console;
    this.#reportOutcome = config.onOutcome ?? (() => {});
    this.#prefix = config.name ? `[${config.name}] ` : '';
  }

  /** Outlives a reset. */
  setSendFunction(send: Send): void {
    this.#sendFunction = send;
  }

  enqueue({ type, data = {}, source = 'unknown', priority = 0 }: QueryRequest): void {
    const replaced = this.#removeQueued(type);
    if (replaced > 0)
      this.#logger.debug(`${this.#prefix}QueryManager: 替换排队中的查询 type=${type}`, replaced);
    const entry = { type, data, source, priority, timestamp: Date.now() };
    const index = this.#queue.findIndex((waiting) => waiting.priority < priority);
    this.#queue = this.#queue.toSpliced(index < 0 ? this.#queue.length : index, 0, entry);
    if (this.#state === 'BLOCKED') this.#state = 'IDLE';
    this.#maybeDispatch();
  }

  /** The last row of an answer has come. */
  onQueryDone(type: QueryType): void {
    if (this.#takeCurrent(type)) {
      this.#reportOutcome(type, true);
      this.#completeQuery(type);
    } else if (this.#removeQueued(type) > 0) {
      this.#logger.debug(`${this.#prefix}QueryManager: 完成了尚未派发的查询 type=${type}`);
      this.#reportOutcome(type, true);
      this.#completeQuery(type);
    } else if (this.#current) {
      this.#logger.warn(
        `${this.#prefix}QueryManager: 收到的 type=${type} 与当前查询 ${this.#current.type} 不匹配`,
      );
    } else {
      this.#logger.debug(`${this.#prefix}QueryManager: 忽略未等待的查询完成 type=${type}`);
    }
  }

  /** The answer that has just ended had a gap. */
  noteIncomplete(type: QueryType): void {
    this.#reportOutcome(type, false);
  }

  /**
   * The gateway itself occupies the front. Yields whether a query of this type was held; it is dropped, and
   * the rest waits for the next request or for `resume`.
   */
  onQueryBlocked(type: QueryType): boolean {
    if (!this.#takeCurrent(type) && this.#removeQueued(type) === 0) return false;
    this.#state = 'BLOCKED';
    this.#reportOutcome(type, false);
    return true;
  }

  /** The gateway has left the front. */
  resume(): void {
    if (this.#state !== 'BLOCKED') return;
    this.#state = 'IDLE';
    this.#maybeDispatch();
  }

  /** Only "failed" is worth telling anybody. */
  onQueryFailed(type: QueryType, errorId: unknown): 'ignored' | 'retrying' | 'failed' {
    this.#logger.error(`${this.#prefix}QueryManager.onQueryFailed: type=${type}, errorId=${String(errorId)}`);
    const failed = this.#takeCurrent(type);
    if (!failed) {
      this.#logger.warn(`${this.#prefix}QueryManager: 失败的 type=${type} 与当前查询不匹配`);
      return 'ignored';
    }
    this.#state = 'COOLDOWN';
    const retries = this.#retryCount.get(type) ?? 0;
    if (FLOW_CONTROL_ERRORS.includes(Number(errorId)) && retries < this.#maxRetries) {
      this.#retry(failed, retries + 1);
      return 'retrying';
    }
    this.#retryCount.delete(type);
    this.#reportOutcome(type, false);
    this.#maybeDispatch();
    return 'failed';
  }

  /** Forgets all queries; a late answer then finds nobody waiting. */
  reset(): void {
    const unanswered = this.#current ? [this.#current, ...this.#queue] : this.#queue;
    this.#state = 'IDLE';
    this.#queue = [];
    this.#current = undefined;
    this.#lastSendTime = 0;
    this.#lastSendTimeByType.clear();
    this.#retryCount.clear();
    this.#minIntervalMs = this.#baseIntervalMs;
    clearTimeout(this.#cooldownTimer);
    clearTimeout(this.#answerTimer);
    for (const { type } of unanswered) this.#reportOutcome(type, false);
  }

  getStatus() {
    return {
      state: this.#state,
      queueLength: this.#queue.length,
      current: this.#current?.type ?? null,
      queueTypes: this.#queue.map((entry) => entry.type),
    };
  }

  hasPending(type: QueryType): boolean {
    return this.isWaitingFor(type) || this.#queue.some((entry) => entry.type === type);
  }

  /** The query has been sent and not yet answered. */
  isWaitingFor(type: QueryType): boolean {
    return this.#current?.type === type;
  }

  getLastSendTime(type: QueryType): number {
    return this.#lastSendTimeByType.get(type) ?? 0;
  }

  #maybeDispatch(): void {
    if (this.#current) {
      this.#state = 'WAITING_RESPONSE';
      return;
    }
    const [next, ...rest] = this.#queue;
    if (!next) {
      this.#state = 'IDLE';
      return;
    }
    const now = Date.now();
    // A clock that was set back must not hold the queue until it has caught up.
    if (now < this.#lastSendTime) this.#lastSendTime = now;
    const remaining = this.#lastSendTime + this.#minIntervalMs - now;
    if (remaining > 0) {
      this.#coolDown(remaining);
      return;
    }
    this.#queue = rest;
    this.#dispatch(next, now);
  }

  #dispatch(entry: QueryEntry, now: number): void {
    const { type, source, priority, data } = entry;
    this.#current = entry;
    this.#state = 'WAITING_RESPONSE';
    this.#lastSendTime = now;
    this.#lastSendTimeByType.set(type, now);
    const queueLength = this.#queue.length;
    this.#logger.info(`${this.#prefix}QueryManager.dispatch`, { type, source, priority, queueLength });
    const timeoutMs = type === 'query.instrument' ? INSTRUMENT_ANSWER_TIMEOUT_MS : ANSWER_TIMEOUT_MS;
    this.#answerTimer = setTimeout(() => {
      this.#logger.warn(`${this.#prefix}QueryManager: 查询超时未答复 type=${type}`);
      this.#giveUp(type);
    }, timeoutMs);
    if (!this.#sendFunction) {
      this.#logger.error(`${this.#prefix}QueryManager: sendFunction 未设置`);
      this.#giveUp(type);
      return;
    }
    try {
      this.#sendFunction(type, data);
    } catch (error) {
      this.#logger.error(`${this.#prefix}QueryManager: 发送请求失败`, error);
      this.#giveUp(type);
    }
  }

  /** The queue goes on as if the answer had come. */
  #giveUp(type: PacedQueryType): void {
    this.#takeCurrent(type);
    this.#reportOutcome(type, false);
    this.#completeQuery(type);
  }

  #takeCurrent(type: QueryType): QueryEntry | undefined {
    const current = this.#current;
    if (current?.type !== type) return undefined;
    this.#current = undefined;
    clearTimeout(this.#answerTimer);
    return current;
  }

  #completeQuery(type: QueryType): void {
    this.#retryCount.delete(type);
    if (this.#retryCount.size === 0) this.#minIntervalMs = this.#baseIntervalMs;
    this.#state = 'COOLDOWN';
    this.#maybeDispatch();
  }

  #retry(failed: QueryEntry, attempt: number): void {
    this.#retryCount.set(failed.type, attempt);
    this.#minIntervalMs = Math.min(this.#minIntervalMs + INTERVAL_STEP_MS, LONGEST_INTERVAL_MS);
    const source = `${failed.source}_retry${attempt}`;
    this.#queue = [{ ...failed, priority: RETRY_PRIORITY, source }, ...this.#queue];
    this.#coolDown(this.#minIntervalMs);
  }

  #coolDown(delayMs: number): void {
    clearTimeout(this.#cooldownTimer);
    this.#state = 'COOLDOWN';
    this.#cooldownTimer = setTimeout(() => {
      this.#state = 'IDLE';
      this.#maybeDispatch();
    }, delayMs);
  }

  #removeQueued(type: QueryType): number {
    const kept = this.#queue.filter((entry) => entry.type !== type);
    const removed = this.#queue.length - kept.length;
    this.#queue = kept;
    return removed;
  }
}
