import { hasEnded, type Order } from '@/ctp-trading/records/order';
import { routeIdentity } from '@/ctp-trading/records/order-route';
import { ORDER_SUBMISSION_UNKNOWN } from '@/ctp-trading/requests/place-order';
import { getExchangeFromInstrument } from '@/ctp-trading/state/instrument-lookups';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { normalizeDirection } from '@/ctp-trading/vocabulary/directions';
import { normalizeOffset } from '@/ctp-trading/vocabulary/offsets';
import { isOrderInsertContext } from '@/ctp-trading/vocabulary/order-error-contexts';
import { formatTime } from '@/shared-core/clock';
import { isRefusal } from '../client/order-acks';
import type { TradingEventEmitter, TradingEvents } from '../events/trading-event-emitter';

type SentRequest = TradingEvents['orderRequestSent'];

/** Until then nearly every order has its row. */
const ROW_OVERDUE_MS = 3_000;

interface Unconfirmed {
  readonly request: SentRequest;
  readonly timer: ReturnType<typeof setTimeout>;
  /** What stands in the list of orders in place of the broker's own row. */
  row?: Order;
  /** The login that it went out with. */
  readonly login: number;
}

/**
 * Gives a row to every order that went out and that nobody has spoken of since: the user must see that it may stand.
 * The broker's own row takes its place.
 */
export class UnconfirmedOrders {
  readonly #store: TradingStore;
  readonly #askForOrders: () => void;
  readonly #orders = new Map<string, Unconfirmed>();
  #logins = 0;
  #sessionGeneration = 0;
  readonly #undo: readonly (() => void)[];

  constructor(emitter: TradingEventEmitter, store: TradingStore, askForOrders: () => void) {
    this.#store = store;
    this.#askForOrders = askForOrders;
    const showAll = () => {
      for (const id of this.#orders.keys()) this.#show(id);
    };
    this.#undo = [
      emitter.on('orderRequestSent', (request) => {
        const { clientOrderId } = request.orderDetail;
        if (request.operation !== 'new' || !clientOrderId) return;
        this.#forget(clientOrderId);
        const timer = setTimeout(() => this.#show(clientOrderId), ROW_OVERDUE_MS);
        this.#orders.set(clientOrderId, { request, timer, login: this.#logins });
      }),
      emitter.on('orderUpdated', ({ order }) => this.#forget(order.clientOrderId)),
      emitter.on('autoParentUpdated', ({ parent }) => {
        // The gateway has taken it apart, and gives the parts rows of their own.
        for (const [id, { request }] of this.#orders) {
          if (request.parentId === parent.parentId) this.#forget(id);
        }
      }),
      emitter.on('orderAck', (ack) => {
        const refused = [...this.#orders].find(([, { request }]) => request.reqId === ack.reqId);
        if (refused && isRefusal(ack)) this.#forget(refused[0]);
      }),
      emitter.on('orderError', ({ context, errorCode, orderDetail }) => {
        const isInsert = isOrderInsertContext(context) || context === 'OrderRejected';
        if (isInsert && errorCode !== ORDER_SUBMISSION_UNKNOWN)
          this.#forget(orderDetail?.clientOrderId ?? '');
      }),
      emitter.on('connectionChanged', ({ status }) => {
        if (status !== 'connected') showAll();
      }),
      emitter.on('traderDisconnected', showAll),
      emitter.on('sessionExpired', () => {
        this.#logins += 1;
        showAll();
      }),
      emitter.on('bootstrapCompleted', ({ sessionGeneration }) => {
        if (sessionGeneration !== this.#sessionGeneration) this.#logins += 1;
        this.#sessionGeneration = sessionGeneration;
        if (this.#orders.size > 0) this.#askForOrders();
      }),
      emitter.on('ordersQueried', () => this.#compareWithList()),
    ];
  }

  /** The user leaves the session, and with it all that belongs to it. */
  reset(): void {
    for (const { timer } of this.#orders.values()) clearTimeout(timer);
    this.#orders.clear();
  }

  dispose(): void {
    this.reset();
    for (const remove of this.#undo) remove();
  }

  #show(clientOrderId: string): void {
    const order = this.#orders.get(clientOrderId);
    if (!order) return;
    clearTimeout(order.timer);
    order.row ??= this.#createRow(order.request);
    // Those of the day before have gone with it.
    if (order.row.tradingDay !== this.#store.getState().tradingDay) this.#orders.delete(clientOrderId);
    else this.#store.upsertOrder(order.row);
  }

  #forget(clientOrderId: string): void {
    const order = this.#orders.get(clientOrderId);
    if (!order) return;
    clearTimeout(order.timer);
    this.#orders.delete(clientOrderId);
    if (order.row) this.#store.removeOrder(order.row.orderId);
  }

  /** A list that was made since another login holds all that has ever arrived. */
  #compareWithList(): void {
    const { isLoggedIn, isInitializing } = this.#store.getState();
    for (const [id, order] of this.#orders) {
      if (!order.row) continue;
      const isDecided = isLoggedIn && !isInitializing && order.login !== this.#logins;
      if (isDecided && !hasEnded(order.row)) {
        order.row = { ...order.row, status: 'NOT_ARRIVED', statusMsg: '柜台没有该委托' };
      }
      this.#show(id);
    }
  }

  #createRow({ orderDetail }: SentRequest): Order {
    const { clientOrderId, instrumentId, direction, offset, hedgeFlag, price, volume } = orderDetail;
    const { instruments, tradingDay } = this.#store.getState();
    return {
      orderId: routeIdentity(0, 0, clientOrderId),
      orderSysId: '',
      orderSysIdRaw: '',
      clientOrderId,
      orderRef: '',
      frontId: 0,
      sessionId: 0,
      instrumentId,
      exchangeId: getExchangeFromInstrument(instrumentId, instruments),
      direction: normalizeDirection(direction),
      // One that the gateway parts closes first.
      offset: normalizeOffset(offset || 'CLOSE'),
      priceType: 'LIMIT',
      price,
      volume,
      volumeTraded: 0,
      hedgeFlag,
      tradingDay,
      status: 'UNKNOWN',
      statusMsg: '已发出，柜台尚无回报',
      orderTime: formatTime(Date.now(), 'HH:mm:ss'),
      orderDate: formatTime(Date.now(), 'YYYYMMDD'),
      updateTime: '',
      isUnconfirmed: true,
    };
  }
}
