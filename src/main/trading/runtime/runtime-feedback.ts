import { isWaitingStop, stopSideOf } from '@/ctp-trading/records/conditional-order';
import type { Order, OrderCommit } from '@/ctp-trading/records/order';
import { isFillOfStop } from '@/ctp-trading/records/stop-order-result';
import type { Trade } from '@/ctp-trading/records/trade';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isOrderErrorContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { findOrderBySysId } from '../client/find-order';
import type { GatewayFailure, OrderFailure, OrderUpdated } from '../events/trading-event-emitter';
import {
  amendmentNotification,
  describeCancellation,
  describeFill,
  errorNotification,
  type GOOD_NEWS,
  getOrderUserFeedback,
  goodNewsNotification,
  type OrderNews,
  orderErrorNotification,
  repeatedCancelNotification,
} from '../feedback/trading-feedback';
import type { CtpMainRuntimeOptions, RuntimeError } from './runtime-options';
import type { Repetition } from './unwanted-orders';

type GoodNews = keyof typeof GOOD_NEWS;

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

/** The stop's own record follows the fill within moments. */
const STOP_RECORD_MS = 500;

/** So long after a notice of good news, more of it is gathered. */
const MORE_NEWS_MS = 1000;

/** Most orders are replaced sooner. Told of afterwards, the gap would be none any more. */
const GAP_MS = 500;

const cancelNoticeId = ({ exchangeId, orderSysId }: Order) => `cancel:${exchangeId}|${orderSysId}`;

/** Tells the user what became of his orders, and what went wrong. */
export class RuntimeFeedback {
  readonly #context: FeedbackContext;
  readonly #toldTrades = new Set<string>();
  readonly #moreNews = new Map<GoodNews, OrderNews[]>();
  readonly #sentIds = new Set<string>();
  /** Orders whose cancel is being repeated, as the user knows. */
  readonly #toldRepetitions = new Set<string>();

  constructor(context: FeedbackContext) {
    this.#context = context;
  }

  /** The next account's fills may have the same numbers. */
  leaveSession(): void {
    this.#toldTrades.clear();
    this.#sentIds.clear();
    this.#toldRepetitions.clear();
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
    const { store, options } = this.#context;
    const { orders, instruments } = store.getState();
    if (!repetition) {
      // Told after it, the good news of other orders would read as if this one had gone well in the end.
      for (const kind of [...this.#moreNews.keys()]) this.#publishMoreNews(kind);
      options.publishFeedback(orderErrorNotification(failure, fallbackAccountId, instruments));
      return;
    }
    const { orderSysId = '', exchangeId } = failure.orderDetail ?? {};
    const order = findOrderBySysId(orders, orderSysId, exchangeId);
    const id = order && cancelNoticeId(order);
    if (id) this.#toldRepetitions.add(id);
    options.publishFeedback({
      ...repeatedCancelNotification(repetition.message, failure),
      ...(id && { id }),
    });
  }

  /** Fills that a query repeats are known already, and one that is reported twice must not look like two. */
  tellTrade(trade: Trade): void {
    if (this.#context.store.getState().isInitializing || trade.eventSource !== 'realtime') return;
    const key = `${trade.tradeDate}|${trade.tradeKey}`;
    if (this.#toldTrades.has(key)) return;
    this.#toldTrades.add(key);
    const state = this.#context.store.getState();
    if (isFillOfStop(trade, state.conditionalOrders, state.orders)) this.#publishTrade(trade, true);
    else if (this.#mayBeOfStop(trade, state)) this.#tellOnceKnown(trade);
    else this.#publishTrade(trade, false);
  }

  /** These orders are the user's own: their fills are no stop's. */
  noteSent(ids: readonly string[]): void {
    for (const id of ids) this.#sentIds.add(id);
  }

  #publishTrade(trade: Trade, isOfStop: boolean): void {
    const fill = describeFill(trade, this.#context.store.getState().instruments);
    this.#tellGoodNews(isOfStop ? 'stopFill' : 'fill', fill);
  }

  /** At once. Twenty notices, though, would go on for half a minute, and the last ones look like news of later orders. */
  #tellGoodNews(kind: GoodNews, news: OrderNews): void {
    const more = this.#moreNews.get(kind);
    if (more) more.push(news);
    else this.#publishGoodNews(kind, [news]);
  }

  #publishGoodNews(kind: GoodNews, news: readonly OrderNews[]): void {
    this.#context.options.publishFeedback(goodNewsNotification(kind, news));
    this.#moreNews.set(kind, []);
    setTimeout(() => this.#publishMoreNews(kind), MORE_NEWS_MS);
  }

  #publishMoreNews(kind: GoodNews): void {
    const more = this.#moreNews.get(kind) ?? [];
    this.#moreNews.delete(kind);
    if (more.length > 0) this.#publishGoodNews(kind, more);
  }

  #mayBeOfStop(trade: Trade, { conditionalOrders, orders }: TradingState): boolean {
    const { instrumentId, direction, orderSysId, exchangeId } = trade;
    const order = findOrderBySysId(orders, orderSysId, exchangeId);
    if (order && this.#sentIds.has(order.clientOrderId)) return false;
    const side = stopSideOf(direction);
    return conditionalOrders.some(
      (stop) =>
        isWaitingStop(stop) && stop.enabled && stop.instrumentId === instrumentId && stop.side === side,
    );
  }

  /** What fills at once is reported before the stop that has sent it. */
  #tellOnceKnown(trade: Trade): void {
    const end = (isOfStop: boolean) => {
      clearTimeout(timer);
      unsubscribe();
      this.#publishTrade(trade, isOfStop);
    };
    const timer = setTimeout(() => end(false), STOP_RECORD_MS);
    const unsubscribe = this.#context.store.subscribe(({ conditionalOrders, orders }, patch) => {
      const isNews = patch.conditionalOrders !== undefined || patch.orders !== undefined;
      if (isNews && isFillOfStop(trade, conditionalOrders, orders)) end(true);
    });
  }

  tellOrderChange(commit: OrderCommit, eventSource: OrderUpdated['eventSource']): void {
    if (this.#context.store.getState().isInitializing || eventSource !== 'realtime') return;
    const feedback = getOrderUserFeedback(commit);
    if (!feedback) return;
    const { sound, isSuccessfulCancellation } = feedback;
    const { options, isAmending } = this.#context;
    if (!isSuccessfulCancellation) options.publishFeedback({ type: 'sound', sound });
    else if (!isAmending(commit.current)) {
      const id = cancelNoticeId(commit.current);
      const news = describeCancellation(commit.current);
      // It takes the place of the notice that the cancel goes out again.
      if (this.#toldRepetitions.delete(id))
        options.publishFeedback({ ...goodNewsNotification('cancellation', [news]), id });
      else this.#tellGoodNews('cancellation', news);
    } else if (commit.current.offset !== 'OPEN') this.#tellOfGap(commit.current);
  }

  /** The broker may take a while to release the lots; an order that opens is replaced at once. */
  #tellOfGap(cancelled: Order): void {
    const { options, isAmending } = this.#context;
    setTimeout(() => {
      if (isAmending(cancelled)) options.publishFeedback(amendmentNotification(cancelled));
    }, GAP_MS);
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
