import type { Order } from '@/ctp-trading/records/order';
import { findOrderBySysId } from '../client/find-order';
import type { PacedQueryType } from '../queries/query-manager';
import type { AdapterContext } from './adapter-context';

const POSITION_QUERY_COALESCE_MS = 300;
/** A batch may wait for the user's answer to a question; what he holds must not grow old over it. */
const LONGEST_BATCH_MS = 15_000;

const POSITION_PRIORITY = 5;
const ORDER_PRIORITY = 4;
const SNAPSHOT_PRIORITY = 3;

interface Batch {
  /** By the ids that the client gave them. */
  readonly orders: Set<string>;
  readonly timer: ReturnType<typeof setTimeout>;
}

/** The order that has changed something; reports on trades name it by its number alone. */
type Cause = Partial<Pick<Order, 'clientOrderId' | 'orderSysId' | 'exchangeId'>>;

/**
 * Asks for the account and the positions again after trades and orders have changed them: once after a burst,
 * once after all orders of a strategy batch, and once after a login that they came in the middle of.
 */
export class FollowUpQueries {
  readonly #context: AdapterContext;
  readonly #batches = new Map<string, Batch>();
  #needsPositionQueryAfterBatch = false;
  #needsAccountQueryAfterBatch = false;
  #needsPositionQueryAfterLogin = false;
  #needsPositionQueryAfterCurrent = false;
  #positionQueryCoalesceTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(context: AdapterContext) {
    this.#context = context;
  }

  beginStrategyBatch(batchId: string): void {
    if (!batchId.trim() || this.#batches.has(batchId)) return;
    const timer = setTimeout(() => this.endStrategyBatch(batchId), LONGEST_BATCH_MS);
    this.#batches.set(batchId, { orders: new Set(), timer });
  }

  noteBatchOrder(batchId: string, clientOrderId: string): void {
    this.#batches.get(batchId)?.orders.add(clientOrderId);
  }

  endStrategyBatch(batchId: string): void {
    const batch = this.#batches.get(batchId);
    if (!batch) return;
    clearTimeout(batch.timer);
    this.#batches.delete(batchId);
    const positionQuery = this.#needsPositionQueryAfterBatch;
    const accountQuery = this.#needsAccountQueryAfterBatch;
    this.#needsPositionQueryAfterBatch = false;
    this.#needsAccountQueryAfterBatch = false;
    if (positionQuery) this.#queryPositionsUnlessPending('trade_update_after_strategy_batch');
    if (accountQuery) this.#enqueue('query.account', 'order_submitted_after_strategy_batch', ORDER_PRIORITY);
    this.#context.logger.info('策略批次结束，已提交延迟查询', { batchId, positionQuery, accountQuery });
  }

  queryAccountAfterOrder(source: 'order_submitted' | 'order_canceled', cause: Cause): void {
    if (this.#isOfBatch(cause)) this.#needsAccountQueryAfterBatch = true;
    else this.#enqueue('query.account', source, ORDER_PRIORITY);
  }

  queryAccountAfterSnapshot(source: 'position_update' | 'backend_position_snapshot'): void {
    this.#enqueue('query.account', source, SNAPSHOT_PRIORITY);
  }

  /** An exercise order stands for itself: no batch holds its query back. */
  queryAccountAfterExecOrder(): void {
    this.#enqueue('query.account', 'exec_order_update', ORDER_PRIORITY);
  }

  /** Trades change positions, and so do orders that close them. */
  queryPositionsSoon(cause: Cause = {}): void {
    const { queries, login } = this.#context;
    if (login.isInitializing) {
      this.#needsPositionQueryAfterLogin = true;
    } else if (this.#isOfBatch(cause)) {
      this.#needsPositionQueryAfterBatch = true;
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
    if (!this.#context.queries.isWaitingFor('query.positions')) {
      this.#needsPositionQueryAfterCurrent = false;
      this.#queryPositionsUnlessPending('trade_update_after_pending_position_query');
    }
    return true;
  }

  reset(): void {
    for (const { timer } of this.#batches.values()) clearTimeout(timer);
    this.#batches.clear();
    this.#needsPositionQueryAfterBatch = false;
    this.#needsAccountQueryAfterBatch = false;
    this.#needsPositionQueryAfterCurrent = false;
    this.#needsPositionQueryAfterLogin = false;
    this.#cancelPositionTimer();
  }

  #isOfBatch({ clientOrderId, orderSysId = '', exchangeId }: Cause): boolean {
    if (this.#batches.size === 0) return false;
    const { orders } = this.#context.store.getState();
    const id = clientOrderId || findOrderBySysId(orders, orderSysId, exchangeId)?.clientOrderId;
    return id !== undefined && [...this.#batches.values()].some((batch) => batch.orders.has(id));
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
