import type { RealtimeContextValue } from '@/shared-realtime/realtime-context';
import type { LiveTick } from '../../../shared/candles/loader/live-bar';
import type { QuoteSource } from '../../../shared/candles/loader/live-feed';
import { ServiceQuotes } from '../../../shared/candles/loader/service-quotes';
import type { MarketDataBus } from '../../../shared/trading/quotes/market-data-bus';

/** Where a contract's live prices come from; neither: there are none. */
export interface QuoteNames {
  /** At the trading front, whose every quote counts. */
  readonly instrumentId: string;
  /** At the service, about once a second. */
  readonly serviceName: string;
}

interface Subscription {
  readonly ticker: string;
  readonly listener: () => void;
  release: () => void;
}

/** The live prices of whatever a chart shows, by the name that the chart has for it. */
export class ChartQuotes implements QuoteSource {
  readonly #bus: MarketDataBus;
  readonly #service: ServiceQuotes;
  readonly #namesOf: (ticker: string) => QuoteNames;
  readonly #subscriptions = new Set<Subscription>();

  constructor(bus: MarketDataBus, realtime: RealtimeContextValue, namesOf: (ticker: string) => QuoteNames) {
    this.#bus = bus;
    this.#service = new ServiceQuotes(realtime);
    this.#namesOf = namesOf;
  }

  getLatest(ticker: string): LiveTick | undefined {
    const { instrumentId, serviceName } = this.#namesOf(ticker);
    if (instrumentId) return this.#bus.getLatest(instrumentId);
    return serviceName ? this.#service.getLatest(serviceName) : undefined;
  }

  subscribeInstrument(ticker: string, listener: () => void): () => void {
    const subscription = { ticker, listener, release: this.#attach(ticker, listener) };
    this.#subscriptions.add(subscription);
    return () => {
      this.#subscriptions.delete(subscription);
      subscription.release();
    };
  }

  hasSource(ticker: string): boolean {
    const { instrumentId, serviceName } = this.#namesOf(ticker);
    return instrumentId !== '' || serviceName !== '';
  }

  isSparse(ticker: string): boolean {
    return this.#namesOf(ticker).instrumentId === '';
  }

  /** After contracts have got other names, as when the trading front's catalogue has come. */
  reattach(): void {
    for (const subscription of this.#subscriptions) {
      subscription.release();
      subscription.release = this.#attach(subscription.ticker, subscription.listener);
    }
  }

  #attach(ticker: string, listener: () => void): () => void {
    const { instrumentId, serviceName } = this.#namesOf(ticker);
    if (instrumentId) return this.#bus.subscribeInstrument(instrumentId, listener);
    return serviceName ? this.#service.subscribeInstrument(serviceName, listener) : () => {};
  }
}
