import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { formatTime, HOUR_MS, SECOND_MS } from '@/shared-core/clock';
import { toFiniteNumber } from '@/shared-core/format/numbers';
import type { RealtimeContextValue } from '@/shared-realtime/realtime-context';
import { equals, type StreamRecord } from '@/shared-realtime/subscription-filter';
import type { QuoteSource } from '../../../shared/candles/loader/live-feed';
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

/** What was held over a break says nothing about now. */
const STALE_AFTER_MS = HOUR_MS;

/** A record of the service in the form of an exchange's quote. */
function toTick(record: StreamRecord | null): MarketTick | undefined {
  const time = toFiniteNumber(record?.tm) * SECOND_MS;
  if (!record || !(Date.now() - time < STALE_AFTER_MS)) return undefined;
  const figure = (name: string) => toFiniteNumber(record[name]);
  return {
    instrumentId: String(record.instr),
    lastPrice: figure('value'),
    openPrice: figure('open'),
    preSettlementPrice: 0,
    preClose: figure('pre_close'),
    bidPrice1: figure('bid'),
    bidVolume1: 0,
    askPrice1: figure('ask'),
    askVolume1: 0,
    volume: figure('volume'),
    openInterest: figure('oi'),
    updateTime: formatTime(time, 'HH:mm:ss'),
  };
}

const filterOf = (serviceName: string) => ({ instr: equals(serviceName) });

/** The live prices of whatever a chart shows, by the name that the chart has for it. */
export class ChartQuotes implements QuoteSource {
  readonly #bus: MarketDataBus;
  readonly #realtime: RealtimeContextValue;
  readonly #namesOf: (ticker: string) => QuoteNames;
  readonly #subscriptions = new Set<Subscription>();

  constructor(bus: MarketDataBus, realtime: RealtimeContextValue, namesOf: (ticker: string) => QuoteNames) {
    this.#bus = bus;
    this.#realtime = realtime;
    this.#namesOf = namesOf;
  }

  getLatest(ticker: string): MarketTick | undefined {
    const { instrumentId, serviceName } = this.#namesOf(ticker);
    if (instrumentId) return this.#bus.getLatest(instrumentId);
    if (!serviceName) return undefined;
    return toTick(this.#realtime.getLastData(DATA_SOURCES.DATAVIEW, filterOf(serviceName)));
  }

  subscribeInstrument(ticker: string, listener: () => void): () => void {
    const subscription = { ticker, listener, release: this.#attach(ticker, listener) };
    this.#subscriptions.add(subscription);
    return () => {
      this.#subscriptions.delete(subscription);
      subscription.release();
    };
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
    if (!serviceName) return () => {};
    return this.#realtime.subscribe(DATA_SOURCES.DATAVIEW, filterOf(serviceName), listener);
  }
}
