import { isProductTrading } from '@/ctp-trading/orders/product-hours';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { MINUTE_MS } from '@/shared-core/clock';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import type { MarketFeed } from './market-feed';

const CHECK_MS = 5_000;
/** Below it a contract may rest for a while. */
const BUSY_OPEN_INTEREST = 50_000;

/** Futures in whose busy months something changes every few seconds. */
const BUSY_PRODUCTS: ReadonlySet<string> = new Set(
  'IF IC IM IH RB HC I J JM M Y P RM OI SR CF TA MA FG SA V L PP EG RU FU BU CU AL ZN NI SN AU AG SC'.split(
    ' ',
  ),
);

interface WatchContext {
  readonly store: TradingStore;
  readonly marketFeed: MarketFeed;
  readonly getSubscribed: () => Iterable<string>;
}

/** Notices when the stream of quotes has dried up though nobody says so: prices then stand, and look like prices. */
export class QuoteWatch {
  readonly #context: WatchContext;
  readonly #timer: ReturnType<typeof setInterval>;
  #seen = 0;
  #silentMs = 0;

  constructor(context: WatchContext) {
    this.#context = context;
    this.#timer = setInterval(() => this.#check(), CHECK_MS);
  }

  dispose(): void {
    clearInterval(this.#timer);
  }

  #check(): void {
    const { store, marketFeed } = this.#context;
    // Checks are counted, not the clock asked: that may be set back, and hide dead quotes until it has caught up.
    if (marketFeed.newsCount !== this.#seen) this.#silentMs = 0;
    else if (this.#expectsNews(Date.now())) this.#silentMs += CHECK_MS;
    this.#seen = marketFeed.newsCount;
    if (!store.getState().isLoggedIn) return;
    store.updateHealth({ quotes: this.#silentMs >= MINUTE_MS ? 'silent' : 'live' });
  }

  #expectsNews(now: number): boolean {
    const { store, marketFeed, getSubscribed } = this.#context;
    const { tradingDay } = store.getState();
    for (const id of getSubscribed()) {
      const openInterest = marketFeed.get(id)?.openInterest ?? 0;
      if (openInterest >= BUSY_OPEN_INTEREST && tradesBusily(id, tradingDay, now)) return true;
    }
    return false;
  }
}

function tradesBusily(instrumentId: string, tradingDay: string, now: number): boolean {
  const { kind, product } = parseInstrumentId(instrumentId);
  const isBusy = kind === 'future' && BUSY_PRODUCTS.has(product.toUpperCase());
  return isBusy && isProductTrading(instrumentId, tradingDay, now);
}
