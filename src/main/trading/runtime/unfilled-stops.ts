import type { FeedbackNotification } from '@/bridge';
import { closeOfDay } from '@/ctp-trading/orders/product-hours';
import type { UnfilledStop } from '@/ctp-trading/records/awaited-orders';
import { type ConditionalOrder, isWaitingStop } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import { describeUnfilled, findOrderOfStop, withRealOrder } from '@/ctp-trading/records/stop-order-result';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { exchangeTickTime } from '@/shared-core/calendar/exchange-tick-time';
import { MINUTE_MS } from '@/shared-core/clock';
import type { TradingEventEmitter } from '../events/trading-event-emitter';
import { isSuccessfulCancellation } from '../feedback/trading-feedback';
import { type AwaitedOrdersStorage, findLoggedInAccount } from './awaited-orders';
import { noticeOfStop, unfilledNoticeId } from './stop-notices';

/** By then the last fills of the day have been reported. */
const LAST_FILLS_MS = MINUTE_MS;

/**
 * A stop's order may be refused, or find nobody to trade with and end with its day: the position stands on, and to the
 * gateway the stop has been carried out. What is left of such an order is kept until the stop is deleted.
 */
export class UnfilledStops {
  readonly #store: TradingStore;
  readonly #storage: AwaitedOrdersStorage;
  readonly #publish: (notification: FeedbackNotification) => void;
  readonly #askForOrders: () => void;
  readonly #timer: ReturnType<typeof setInterval>;
  readonly #undo: readonly (() => void)[];
  /** The login of this trading day is complete. */
  #isReady = false;
  /** The stops have been listed since. */
  #hasStops = false;
  /** The list of orders that shows them after the close is on its way. */
  #hasAsked = false;

  constructor(
    emitter: TradingEventEmitter,
    store: TradingStore,
    storage: AwaitedOrdersStorage,
    publish: (notification: FeedbackNotification) => void,
    askForOrders: () => void,
  ) {
    this.#store = store;
    this.#storage = storage;
    this.#publish = publish;
    this.#askForOrders = askForOrders;
    this.#timer = setInterval(() => this.#lookAfterClose(), MINUTE_MS);
    const follow = () => this.#follow(false);
    this.#undo = [
      emitter.on('bootstrapCompleted', () => {
        this.#isReady = true;
        this.#hasStops = false;
        this.#hasAsked = false;
      }),
      store.subscribe((_state, patch) => {
        if (patch.isLoggedIn === false || patch.tradingDay) this.#isReady = false;
      }),
      emitter.on('conditionalOrdersSnapshotReceived', () => {
        this.#hasStops = true;
        follow();
      }),
      emitter.on('conditionalOrderUpdated', follow),
      emitter.on('orderUpdated', follow),
      emitter.on('ordersQueried', () => this.#follow(true)),
    ];
  }

  dispose(): void {
    clearInterval(this.#timer);
    for (const undo of this.#undo) undo();
  }

  /** Whoever has not seen the close can't know what the order has got until then. */
  #lookAfterClose(): void {
    const account = this.#findAccount();
    if (!account || this.#hasAsked) return;
    const { unfilledStops = [] } = this.#storage.readAwaitedOrders(account);
    const isDue = ({ hasEnded, isClosed, instrumentId, tradingDay }: UnfilledStop) =>
      !hasEnded && !isClosed && isAfterClose(instrumentId, tradingDay);
    if (!unfilledStops.some(isDue)) return;
    this.#hasAsked = true;
    this.#askForOrders();
  }

  #findAccount(): string | undefined {
    return this.#isReady && this.#hasStops ? findLoggedInAccount(this.#store.getState()) : undefined;
  }

  /** `isWhole`: the broker has just listed all orders. */
  #follow(isWhole: boolean): void {
    const state = this.#store.getState();
    const account = this.#findAccount();
    if (!account) return;
    const kept = this.#storage.readAwaitedOrders(account);
    const known = new Map(kept.unfilledStops?.map((rest) => [rest.conditionalId, rest]));
    const unfilledStops = state.conditionalOrders.flatMap(
      (stop) => readRest(stop, known.get(stop.conditionalId), state, isWhole) ?? [],
    );
    const ended = unfilledStops.filter(({ hasEnded }) => hasEnded);
    // Of a refusal the user has been told at once.
    const news = ended.filter((rest) => !rest.refusal && !known.get(rest.conditionalId)?.hasEnded);
    for (const rest of news) this.#tell(rest);
    if (!isSame(kept.unfilledStops ?? [], unfilledStops)) {
      this.#storage.saveAwaitedOrders(account, { ...kept, unfilledStops });
    }
    if (!isSame(state.unfilledStops, ended)) this.#store.setState({ unfilledStops: ended });
  }

  #tell(rest: UnfilledStop): void {
    const title = rest.isClosed ? '条件单未成交' : '条件单状态未知';
    this.#publish({ ...noticeOfStop(rest, title, describeUnfilled(rest)), id: unfilledNoticeId(rest) });
  }
}

const isAfterClose = (instrumentId: string, tradingDay: string) =>
  Date.now() >= closeOfDay(instrumentId, tradingDay) + LAST_FILLS_MS;

const isSame = (one: readonly UnfilledStop[], other: readonly UnfilledStop[]) =>
  JSON.stringify(one) === JSON.stringify(other);

function readRest(
  stop: ConditionalOrder,
  known: UnfilledStop | undefined,
  state: TradingState,
  isWhole: boolean,
): UnfilledStop | undefined {
  const order = isWaitingStop(stop) ? undefined : findOrderOfStop(stop, state.orders);
  if (!order) return known && { ...known, hasEnded: known.hasEnded || known.tradingDay < state.tradingDay };
  const { conditionalId, instrumentId, side, volume } = stop;
  const tradingDay = order.tradingDay || state.tradingDay;
  const rest = {
    conditionalId,
    instrumentId,
    side,
    volume,
    tradingDay,
    left: order.volume - order.volumeTraded,
  };
  if (isWorkingOrderStatus(order.status)) {
    const isClosed = known?.isClosed === true || (isWhole && isAfterClose(instrumentId, tradingDay));
    return { ...rest, isClosed, hasEnded: false };
  }
  const { errorMsg: refusal } = withRealOrder(stop, [order]);
  if (refusal) return { ...rest, isClosed: true, hasEnded: false, refusal };
  // Some exchanges end their orders themselves. Before the close it was somebody's wish.
  const hasEndedWithDay =
    isSuccessfulCancellation(order) &&
    stop.timeInForce === 'GFD' &&
    endOf(order, tradingDay) >= closeOfDay(instrumentId, tradingDay);
  return hasEndedWithDay ? { ...rest, isClosed: true, hasEnded: true } : undefined;
}

const endOf = ({ updateTime }: Order, tradingDay: string): number =>
  exchangeTickTime({ updateTime, tradingDay }) ?? Date.now();
