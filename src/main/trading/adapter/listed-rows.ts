import type { InfoRateStats } from '@/ctp-trading/records/info-rate';
import type { Order } from '@/ctp-trading/records/order';
import type { Trade } from '@/ctp-trading/records/trade';
import type { TradingEventEmitter } from '../events/trading-event-emitter';

/** An answer whose end is lost shall not keep back what it has brought. */
const LONGEST_WAIT_MS = 200;

/** The rows of answers on their way into the state: all at once, as a busy day has thousands. */
export class ListedRows {
  readonly #emitter: TradingEventEmitter;
  readonly #takeStats: (stats: InfoRateStats) => void;
  #orders: Order[] = [];
  #trades: Trade[] = [];
  /** By instrument: the counts only grow. */
  readonly #stats = new Map<string, InfoRateStats>();
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(emitter: TradingEventEmitter, takeStats: (stats: InfoRateStats) => void) {
    this.#emitter = emitter;
    this.#takeStats = takeStats;
  }

  addOrder(order: Order): void {
    this.#orders.push(order);
    this.#flushSoon();
  }

  addTrade(trade: Trade): void {
    this.#trades.push(trade);
    this.#flushSoon();
  }

  addStats(stats: InfoRateStats): void {
    const known = this.#stats.get(stats.instrumentId);
    if (!known || stats.infoCount >= known.infoCount) this.#stats.set(stats.instrumentId, stats);
    this.#flushSoon();
  }

  flush(): void {
    const [orders, trades, stats] = [this.#orders, this.#trades, [...this.#stats.values()]];
    this.drop();
    if (orders.length > 0) this.#emitter.emit('ordersListed', { orders });
    for (const order of orders) this.#emitter.emit('orderUpdated', { order, eventSource: 'query' });
    if (trades.length > 0) this.#emitter.emit('tradesListed', { trades });
    for (const each of stats) this.#takeStats(each);
  }

  /** Their session has ended. */
  drop(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
    this.#orders = [];
    this.#trades = [];
    this.#stats.clear();
  }

  #flushSoon(): void {
    this.#timer ??= setTimeout(() => this.flush(), LONGEST_WAIT_MS);
  }
}
