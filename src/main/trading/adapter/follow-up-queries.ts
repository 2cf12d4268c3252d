import type { PacedQueryType } from '../queries/query-manager';
import type { AdapterContext } from './adapter-context';

const POSITION_QUERY_COALESCE_MS = 300;
/** A batch may wait for the user's answer to a question; what he holds must not grow old over it. */
const LONGEST_BATCH_MS = 15_000;

const POSITION_PRIORITY = 5;
const ORDER_PRIORITY = 4;
const SNAPSHOT_PRIORITY = 3;

/**
 * Asks for the account and the positions again after trades and orders have changed them: once after a burst,
 * once after all orders of a strategy batch, and once after a login that they came in the middle of.
 */
export class FollowUpQueries {
  readonly #context: AdapterContext;
  #strategyBatchId: string | undefined;
  #strategyBatchTimer: ReturnType<typeof setTimeout> | undefined;
  #needsPositionQueryAfterStrategyBatch = false;
  #needsAccountQueryAfterStrategyBatch = false;
  #needsPositionQueryAfterLogin = false;
  #needsPositionQueryAfterCurrent = false;
  #positionQueryCoalesceTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(context: AdapterContext) {
    this.#context = context;
  }

  beginStrategyBatch(batchId: string): void {
    const { logger } = this.#context;
    if (!batchId.trim()) return;
    if (this.#strategyBatchId !== undefined) {
      logger.warn('策略批次已存在，忽略重复 begin', { open: this.#strategyBatchId, batchId });
      return;
    }
    this.#strategyBatchId = batchId;
    this.#strategyBatchTimer = setTimeout(() => this.endStrategyBatch(batchId), LONGEST_BATCH_MS);
    this.#needsAccountQueryAfterStrategyBatch = false;
    this.#needsPositionQueryAfterStrategyBatch = this.#positionQueryCoalesceTimer !== undefined;
    this.#cancelPositionTimer();
    logger.info('策略批次开始，延迟自动账户/持仓查询', { batchId });
  }

  endStrategyBatch(batchId: string): void {
    const { logger } = this.#context;
    if (this.#strategyBatchId === undefined || this.#strategyBatchId !== batchId) {
      logger.warn('策略批次 end 与当前 owner 不匹配，忽略', { open: this.#strategyBatchId, batchId });
      return;
    }
    const positionQuery = this.#needsPositionQueryAfterStrategyBatch;
    const accountQuery = this.#needsAccountQueryAfterStrategyBatch;
    this.#closeStrategyBatch();
    if (positionQuery) this.#queryPositionsUnlessPending('trade_update_after_strategy_batch');
    if (accountQuery) this.#enqueue('query.account', 'order_submitted_after_strategy_batch', ORDER_PRIORITY);
    logger.info('策略批次结束，已提交延迟查询', { batchId, positionQuery, accountQuery });
  }

  queryAccountAfterOrder(source: 'order_submitted' | 'order_canceled'): void {
    this.#queryAccount(source, ORDER_PRIORITY);
  }

  queryAccountAfterSnapshot(source: 'position_update' | 'backend_position_snapshot'): void {
    this.#queryAccount(source, SNAPSHOT_PRIORITY);
  }

  /** An exercise order stands for itself: no batch holds its query back. */
  queryAccountAfterExecOrder(): void {
    this.#enqueue('query.account', 'exec_order_update', ORDER_PRIORITY);
  }

  /** Trades change positions, and so do orders that close them. */
  queryPositionsSoon(): void {
    const { queries, login } = this.#context;
    if (login.isInitializing) {
      this.#needsPositionQueryAfterLogin = true;
    } else if (this.#strategyBatchId !== undefined) {
      this.#needsPositionQueryAfterStrategyBatch = true;
      this.#cancelPositionTimer();
    } else if (queries.isWaitingFor('query.positions')) {
      this.#needsPositionQueryAfterCurrent = true;
      this.#cancelPositionTimer();
    } else if (!queries.hasPending('query.positions')) {
      this.#cancelPositionTimer();
      this.#positionQueryCoalesceTimer = setTimeout(() => {
        this.#positionQueryCoalesceTimer = undefined;
        this.#queryPositionsUnlessPending('trade_update');
      }, POSITION_QUERY_COALESCE_MS);
    }
  }

  /** The login has read the positions some time ago: the user may have taken minutes over his statement. */
  continueAfterLogin(): void {
    if (!this.#needsPositionQueryAfterLogin) return;
    this.#needsPositionQueryAfterLogin = false;
    this.#queryPositionsUnlessPending('trade_update_during_login');
  }

  /** After the answer to a position query. False: nobody has asked for another one meanwhile. */
  continueAfterPositionQuery(): boolean {
    if (!this.#needsPositionQueryAfterCurrent) return false;
    if (this.#strategyBatchId !== undefined) {
      this.#needsPositionQueryAfterStrategyBatch = true;
      this.#needsPositionQueryAfterCurrent = false;
    } else if (!this.#context.queries.isWaitingFor('query.positions')) {
      this.#needsPositionQueryAfterCurrent = false;
      this.#queryPositionsUnlessPending('trade_update_after_pending_position_query');
    }
    return true;
  }

  reset(): void {
    this.#closeStrategyBatch();
    this.#needsPositionQueryAfterCurrent = false;
    this.#needsPositionQueryAfterLogin = false;
    this.#cancelPositionTimer();
  }

  #closeStrategyBatch(): void {
    clearTimeout(this.#strategyBatchTimer);
    this.#strategyBatchId = undefined;
    this.#needsPositionQueryAfterStrategyBatch = false;
    this.#needsAccountQueryAfterStrategyBatch = false;
  }

  #queryAccount(source: string, priority: number): void {
    if (this.#strategyBatchId !== undefined) this.#needsAccountQueryAfterStrategyBatch = true;
    else this.#enqueue('query.account', source, priority);
  }

  #queryPositionsUnlessPending(source: string): void {
    const { queries } = this.#context;
    if (queries.isWaitingFor('query.positions')) this.#needsPositionQueryAfterCurrent = true;
    else if (!queries.hasPending('query.positions')) {
      this.#enqueue('query.positions', source, POSITION_PRIORITY);
    }
  }

  #enqueue(type: PacedQueryType, source: string, priority: number): void {
    this.#context.queries.enqueue({ type, source, priority });
  }

  #cancelPositionTimer(): void {
    clearTimeout(this.#positionQueryCoalesceTimer);
    this.#positionQueryCoalesceTimer = undefined;
  }
}
