import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { MINUTE_MS, minuteOfDay } from '@/shared-core/clock';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import type { MarketFeed } from './market-feed';

const CHECK_MS = 5_000;
/** Below it a contract may rest for a while. */
const BUSY_OPEN_INTEREST = 50_000;

/** Futures in whose busy months something changes every few seconds, with the minutes that their night lasts. */
const BUSY_PRODUCTS: ReadonlyMap<string, number> = new Map(
  (
    [
      [0, 'IF IC IM IH'],
      [120, 'RB HC I J JM M Y P RM OI SR CF TA MA FG SA V L PP EG RU FU BU'],
      [240, 'CU AL ZN NI SN'],
      [330, 'AU AG SC'],
    ] as const
  ).flatMap(([minutes, products]) => products.split(' ').map((product) => [product, minutes] as const)),
);
const NIGHT_START = 21 * 60;
const DAY_MINUTES = 24 * 60;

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
    const { marketFeed, getSubscribed } = this.#context;
    for (const id of getSubscribed()) {
      const openInterest = marketFeed.get(id)?.openInterest ?? 0;
      if (openInterest >= BUSY_OPEN_INTEREST && tradesBusily(id, now)) return true;
    }
    return false;
  }
}

function tradesBusily(instrumentId: string, now: number): boolean {
  const { kind, product } = parseInstrumentId(instrumentId);
  const nightMinutes = kind === 'future' ? BUSY_PRODUCTS.get(product.toUpperCase()) : undefined;
  if (nightMinutes === undefined) return false;
  const market = nightMinutes === 0 ? 'cffex' : 'commodity';
  // Nothing is to be expected of a session's last minute.
  return [now, now + MINUTE_MS].every((at) => {
    const minutesIntoNight = (minuteOfDay(at) - NIGHT_START + DAY_MINUTES) % DAY_MINUTES;
    return isTradeTime({ now: at, market, hasNightTrading: minutesIntoNight < nightMinutes });
  });
}
