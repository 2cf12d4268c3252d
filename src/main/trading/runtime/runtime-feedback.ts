import type { Order, OrderCommit } from '@/ctp-trading/records/order';
import { isFillOfStop } from '@/ctp-trading/records/stop-order-result';
import type { Trade } from '@/ctp-trading/records/trade';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isOrderErrorContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import type { GatewayFailure, OrderFailure, OrderUpdated } from '../events/trading-event-emitter';
import {
  amendmentNotification,
  cancellationNotification,
  errorNotification,
  getOrderUserFeedback,
  orderErrorNotification,
  repeatedCancelNotification,
  tradeNotification,
} from '../feedback/trading-feedback';
import type { CtpMainRuntimeOptions, RuntimeError } from './runtime-options';
import type { Repetition } from './unwanted-orders';

interface FeedbackContext {
  readonly options: Pick<CtpMainRuntimeOptions, 'publishFeedback' | 'observeError'>;
  readonly store: TradingStore;
  /** While the user logs out, errors are no news. */
  readonly isLeaving: () => boolean;
  /** Another order is about to take its place. */
  readonly isAmending: (order: Order) => boolean;
}

type Observed = Pick<
  RuntimeError,
  'category' | 'severity' | 'source' | 'errorKind' | 'domain' | 'userImpact'
>;

const OPERATION_ERROR: Observed = {
  category: 'ctp_operation_error',
  severity: 'warning',
  source: 'ctp.event.error',
  errorKind: 'integration',
  domain: 'ctp',
  userImpact: 'degraded',
};
const QUERY_ERROR: Observed = {
  ...OPERATION_ERROR,
  category: 'ctp_query_error',
  source: 'ctp.event.queryError',
};
const SITE_LIST_ERROR: Observed = {
  ...OPERATION_ERROR,
  category: 'ctp_site_list_failed',
  severity: 'error',
  source: 'ctp.event.siteListFailed',
  userImpact: 'blocked',
};
const ORDER_ERROR: Observed = {
  category: 'ctp_order_business_error',
  severity: 'warning',
  source: 'ctp.event.orderError',
  errorKind: 'business',
  domain: 'trading',
  userImpact: 'none',
};

/** Tells the user what became of his orders, and what went wrong. */
export class RuntimeFeedback {
  readonly #context: FeedbackContext;
  readonly #toldTrades = new Set<string>();

  constructor(context: FeedbackContext) {
    this.#context = context;
  }

  /** The next account's fills may have the same numbers. */
  leaveSession(): void {
    this.#toldTrades.clear();
  }

  tellSiteListFailure(reason: string): void {
    this.#observe(SITE_LIST_ERROR, reason);
    this.#context.options.publishFeedback({
      type: 'notification',
      title: '加载站点失败',
      description: reason,
      tone: 'error',
    });
  }

  tellOperationError(failure: GatewayFailure): void {
    const isLoginGate =
      failure.errorCode === 'NOT_LOGGED_IN' && this.#context.store.getState().traderLoggedIn === false;
    if (isOrderErrorContext(failure.context) || isLoginGate) return;
    this.#observe(OPERATION_ERROR, failure.message, failure);
    this.#publishError('操作失败', failure.message);
  }

  tellQueryError(failure: GatewayFailure): void {
    this.#observe(QUERY_ERROR, failure.message, failure);
    this.#publishError('查询失败', failure.message);
  }

  /** `repetition`: it is no failure yet, as the same goes out again by itself. */
  tellOrderError(failure: OrderFailure, fallbackAccountId: string, repetition?: Repetition): void {
    this.#observe(ORDER_ERROR, failure.message, failure);
    if (this.#context.isLeaving() || repetition?.isNews === false) return;
    this.#context.options.publishFeedback(
      repetition
        ? repeatedCancelNotification(repetition.message, failure)
        : orderErrorNotification(failure, fallbackAccountId, this.#context.store.getState().instruments),
    );
  }

  /** Fills that a query repeats are known already, and one that is reported twice must not look like two. */
  tellTrade(trade: Trade): void {
    if (this.#context.store.getState().isInitializing || trade.eventSource !== 'realtime') return;
    const key = `${trade.tradeDate}|${trade.tradeKey}`;
    if (this.#toldTrades.has(key)) return;
    this.#toldTrades.add(key);
    const { conditionalOrders, orders, instruments } = this.#context.store.getState();
    const isOfStop = isFillOfStop(trade, conditionalOrders, orders);
    const notice = tradeNotification(trade, instruments);
    this.#context.options.publishFeedback(isOfStop ? { ...notice, title: '条件单已成交' } : notice);
  }

  tellOrderChange(commit: OrderCommit, eventSource: OrderUpdated['eventSource']): void {
    if (this.#context.store.getState().isInitializing || eventSource !== 'realtime') return;
    const feedback = getOrderUserFeedback(commit);
    if (!feedback) return;
    const { sound, isSuccessfulCancellation } = feedback;
    const { options, isAmending } = this.#context;
    if (!isSuccessfulCancellation) options.publishFeedback({ type: 'sound', sound });
    else if (!isAmending(commit.current)) options.publishFeedback(cancellationNotification(commit.current));
    // The broker may take a while to release the lots; an order that opens is replaced at once.
    else if (commit.current.offset !== 'OPEN') options.publishFeedback(amendmentNotification(commit.current));
  }

  #publishError(title: string, message: string): void {
    if (!this.#context.isLeaving()) this.#context.options.publishFeedback(errorNotification(title, message));
  }

  #observe(observed: Observed, error: string, failure?: GatewayFailure): void {
    this.#context.options.observeError?.({
      ...observed,
      error,
      recoverability: 'user_retryable',
      ...(failure && { safeContext: { context: failure.context, errorCode: failure.errorCode } }),
    });
  }
}
