import type { InfoRateStats } from '@/ctp-trading/records/info-rate';
import type { Order } from '@/ctp-trading/records/order';
import { EXEC_FAILURES } from '@/ctp-trading/vocabulary/exec-results';
import { ORDER_ERROR_LABELS } from '@/ctp-trading/vocabulary/order-error-contexts';
import { isOrderRejectedStatusMessage, normalizeOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { GatewayData } from '@/gateway-protocol/message';
import { readErrorCode, readFlag, readIsLast, readRecord, readText } from '@/gateway-protocol/read-values';
import { mapExecOrder, mapExecOrderErrorDetail } from '../mapping/map-exec-order';
import { mapInfoRateStats } from '../mapping/map-info-rate';
import { mapOrder, mapOrderErrorDetail, mapTrade } from '../mapping/map-orders';
import { type AdapterContext, readRow } from './adapter-context';
import type { FollowUpQueries } from './follow-up-queries';
import { IncompleteAnswers } from './incomplete-answers';
import { ListedRows } from './listed-rows';
import type { ReconciliationHold } from './reconciliation-hold';

/** States of an exercise order that move the account's funds. */
const EXEC_RESULTS_OF_ACCOUNT: readonly string[] = ['OK', 'CANCELED'];
const SUBMIT_STATES_OF_ACCOUNT: readonly string[] = ['ACCEPTED', 'INSERT_REJECTED', 'CANCEL_REJECTED'];

/** Reports on orders, exercise orders and trades: answers to queries as well as live news. */
export class OrderMessages {
  readonly #context: AdapterContext;
  readonly #followUps: FollowUpQueries;
  readonly #answers: ReconciliationHold;
  readonly #incompleteAnswers: IncompleteAnswers;
  readonly #listed: ListedRows;
  readonly #accountRefreshOrderKeys = new Set<string>();
  // Reports come again without news, also after a login that brings the same session back.
  readonly #accountRefreshExecOrderKeys = new Set<string>();
  readonly #execOrderChanges = new Set<string>();
  readonly #reportedRejections = new Set<string>();

  constructor(context: AdapterContext, followUps: FollowUpQueries, answers: ReconciliationHold) {
    this.#context = context;
    this.#followUps = followUps;
    this.#answers = answers;
    this.#incompleteAnswers = new IncompleteAnswers(context.queries);
    this.#listed = new ListedRows(context.emitter, (stats) => this.#takeStats(stats));
  }

  reset(): void {
    this.#listed.drop();
    this.#accountRefreshOrderKeys.clear();
  }

  /** The next account's orders may have the same numbers. */
  leaveSession(): void {
    this.#accountRefreshExecOrderKeys.clear();
    this.#execOrderChanges.clear();
    this.#reportedRejections.clear();
  }

  handleOrder(data: GatewayData): void {
    const isQueryResponse = readFlag(data.is_query_response);
    const order = readRow(this.#context, () => mapOrder(data), this.#askAgain('query.orders', data));
    if (order) {
      if (isQueryResponse) this.#listed.addOrder(order);
      else this.#context.emitter.emit('orderUpdated', { order, eventSource: 'realtime' });
      this.#reportInfoRate(order.instrumentId, data);
    }
    if (isQueryResponse) {
      if (readIsLast(data)) {
        this.#listed.flush();
        this.#context.emitter.emit('ordersQueried');
      }
      this.#endAnswer('query.orders', data);
      return;
    }
    if (this.#context.login.isInitializing) return;
    const status = normalizeOrderStatus(data.order_status);
    const isNew = status === 'SUBMITTED' && this.#isNewOrder(data);
    if (status === 'CANCELED') {
      this.#reportRejection(data, order);
      this.#followUps.queryAccountAfterOrder('order_canceled', order ?? {});
    } else if (isNew) {
      this.#followUps.queryAccountAfterOrder('order_submitted', order ?? {});
    }
    // Orders that close a position freeze it, and their end sets it free.
    // One that cannot be read may be among them.
    const mayClose = order?.offset !== 'OPEN';
    if (mayClose && (isNew || status === 'CANCELED')) this.#followUps.queryPositionsSoon(order ?? {});
  }

  handleTrade(data: GatewayData): void {
    const { emitter, store } = this.#context;
    const isQueryResponse = readFlag(data.is_query_response);
    const { instruments } = store.getState();
    const trade = readRow(
      this.#context,
      () => mapTrade(data, instruments),
      this.#askAgain('query.trades', data),
    );
    if (trade) {
      if (isQueryResponse) this.#listed.addTrade(trade);
      else emitter.emit('tradeExecuted', { trade });
      this.#reportInfoRate(trade.instrumentId, data);
    }
    if (isQueryResponse) {
      if (readIsLast(data)) this.#listed.flush();
      this.#endAnswer('query.trades', data);
    }
    const eventSource = readText(data.event_source);
    const isRealtime = eventSource ? eventSource === 'realtime' : !isQueryResponse;
    if (isRealtime && readText(data.instrument_id)) this.#followUps.queryPositionsSoon(trade ?? {});
  }

  handleExecOrder(data: GatewayData): void {
    const { emitter, login } = this.#context;
    const isQueryResponse = readFlag(data.is_query_response);
    const execOrder = readRow(
      this.#context,
      () => mapExecOrder(data),
      this.#askAgain('query.exec_orders', data),
    );
    if (execOrder) {
      emitter.emit('execOrderUpdated', { execOrder, eventSource: isQueryResponse ? 'query' : 'realtime' });
    }
    if (isQueryResponse) {
      if (!readIsLast(data)) return;
      this.#finishQuery('query.exec_orders');
      this.#incompleteAnswers.end('query.exec_orders');
      return;
    }
    if (login.isInitializing) return;
    const execResult = readText(data.exec_result);
    const submitStatus = readText(data.submit_status);
    const id =
      readText(data.exec_order_sys_id) ||
      readText(data.client_exec_order_id) ||
      readText(data.exec_order_ref);
    const movesFunds =
      EXEC_RESULTS_OF_ACCOUNT.includes(execResult) || SUBMIT_STATES_OF_ACCOUNT.includes(submitStatus);
    if (!movesFunds || !id) return;
    const key = this.#keyOfDay(id, data);
    const change = `${key}|${execResult}|${submitStatus}`;
    if (this.#execOrderChanges.has(change)) return;
    this.#execOrderChanges.add(change);
    // The exercise form leaves the telling to this. A refusal can have any result, and name its reason by that alone.
    if (execOrder && submitStatus === 'INSERT_REJECTED') {
      const reason = readText(data.status_msg) || EXEC_FAILURES.get(execResult) || '未知错误';
      const execOrderDetail = mapExecOrderErrorDetail(data);
      emitter.emit('orderError', {
        context: 'ExecOrderInsert',
        message: `${ORDER_ERROR_LABELS.ExecOrderInsert}: ${reason}`,
        ...(execOrderDetail && { execOrderDetail }),
      });
    }
    // Nobody can close what is declared; a withdrawal sets it free.
    this.#followUps.queryPositionsSoon();
    if (this.#accountRefreshExecOrderKeys.has(key)) return;
    this.#accountRefreshExecOrderKeys.add(key);
    this.#followUps.queryAccountAfterExecOrder();
  }

  /** What cannot be read must not leave an old state on the screen. */
  #askAgain(type: 'query.orders' | 'query.trades' | 'query.exec_orders', data: GatewayData) {
    return () => {
      if (readFlag(data.is_query_response)) this.#incompleteAnswers.noteUnreadable(type);
      else this.#context.queries.enqueue({ type, source: 'unreadable_report' });
    };
  }

  #endAnswer(type: 'query.orders' | 'query.trades', data: GatewayData): void {
    if (!readIsLast(data)) return;
    if (!this.#answers.holdBack(type)) this.#finishQuery(type);
    this.#incompleteAnswers.end(type);
  }

  /** A query that still waits in the queue is sent all the same: an older answer may lack what it is about. */
  #finishQuery(type: 'query.orders' | 'query.trades' | 'query.exec_orders'): void {
    const { queries } = this.#context;
    if (queries.isWaitingFor(type)) queries.onQueryDone(type);
  }

  #reportInfoRate(instrumentId: string, data: GatewayData): void {
    const stats = mapInfoRateStats(instrumentId, data.inforate);
    if (!stats) return;
    if (readFlag(data.is_query_response)) this.#listed.addStats(stats);
    else this.#takeStats(stats);
  }

  #takeStats(stats: InfoRateStats): void {
    const { emitter, store } = this.#context;
    const { instrumentId } = stats;
    const known = store.getState().infoRateStats[instrumentId]?.infoCount ?? 0;
    // Rows can come late. Counts only grow, and begin anew with the trading day.
    if (stats.infoCount >= known) emitter.emit('infoRateUpdated', { instrumentId, stats });
  }

  /** The counter reports a refused order as cancelled; only its words tell the difference. */
  #reportRejection(data: GatewayData, order: Order | null): void {
    const statusMessage = readText(data.status_msg);
    if (!isOrderRejectedStatusMessage(statusMessage)) return;
    if (order?.orderId) {
      // The counter may say it again, and two notices would look like two orders.
      const key = this.#keyOfDay(order.orderId, data);
      if (this.#reportedRejections.has(key)) return;
      this.#reportedRejections.add(key);
    }
    const errorCode = readErrorCode(data.error_id ?? readRecord(data.error).code);
    const orderDetail = mapOrderErrorDetail(data);
    this.#context.emitter.emit('orderError', {
      context: 'OrderRejected',
      message: `下单失败: ${statusMessage}`,
      ...(errorCode !== undefined && { errorCode }),
      ...(orderDetail && { orderDetail }),
    });
  }

  /** Every exchange counts its orders from 1, and anew every day. */
  #keyOfDay(id: string, data: GatewayData): string {
    return `${this.#context.store.getState().tradingDay}|${readText(data.exchange_id)}|${id}`;
  }

  #isNewOrder(data: GatewayData): boolean {
    const id = readText(data.order_sys_id) || readText(data.client_order_id) || readText(data.order_ref);
    const key = this.#keyOfDay(id, data);
    if (!id || this.#accountRefreshOrderKeys.has(key)) return false;
    this.#accountRefreshOrderKeys.add(key);
    return true;
  }
}
