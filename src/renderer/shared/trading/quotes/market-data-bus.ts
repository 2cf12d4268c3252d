import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { CtpMarketBatch } from '@/ctp-trading/replica/market-batch';
import { tradingLogger } from '../state/trading-logger';

/** Screens draw new quotes this often at most: quick enough for the eye, and the window stays free for clicks. */
export const MARKET_DATA_UI_BATCH_MS = 50;
/** Without a new tick for longer than this, a quote counts as old. */
export const QUOTE_STALE_AFTER_MS = 30_000;

type Listener = () => void;
export type MarketDataBatch = ReadonlyMap<string, MarketTick>;

interface BatchSubscription {
  readonly instrumentIds: ReadonlySet<string>;
  readonly listener: (batch: MarketDataBatch) => void;
}

export type QuoteState =
  | { readonly status: 'disconnected' | 'missing' }
  | {
      readonly status: 'stale' | 'ready';
      readonly data: MarketTick;
      /** When this window got the tick, whatever time the exchange put on it. */
      readonly updatedAt: number;
    };

export interface QuoteStateOptions {
  readonly now?: number;
  readonly staleAfterMs?: number;
}

/**
 * The latest quote of every instrument. Those who keep series of their own hear of each batch at once; those who
 * draw hear of the instruments they show, once for all ticks since the last drawing.
 */
export class MarketDataBus {
  readonly #latest = new Map<string, { readonly tick: MarketTick; readonly receivedAt: number }>();
  readonly #immediateListeners = new ListenersByInstrument();
  readonly #screenListeners = new ListenersByInstrument();
  readonly #batchSubscriptions = new Set<BatchSubscription>();
  #pending = new Set<string>();
  #flushTimer: ReturnType<typeof setTimeout> | undefined;

  publishBatch(ticks: readonly MarketTick[]): void {
    const receivedAt = Date.now();
    const changed = new Set<string>();
    for (const tick of ticks) {
      this.#latest.set(tick.instrumentId, { tick, receivedAt });
      changed.add(tick.instrumentId);
    }
    if (changed.size === 0) return;
    for (const instrumentId of changed) {
      this.#immediateListeners.notify(instrumentId);
      this.#pending.add(instrumentId);
    }
    // Not started anew by later ticks: a busy market must not keep the screen waiting.
    this.#flushTimer ??= setTimeout(() => this.#flush(), MARKET_DATA_UI_BATCH_MS);
  }

  /** Called inside every batch that holds the instrument. */
  subscribeInstrument(instrumentId: string, listener: Listener): () => void {
    return this.#immediateListeners.add(instrumentId, listener);
  }

  /** Called once per drawing in which the instrument has changed. */
  subscribeUiInstrument(instrumentId: string, listener: Listener): () => void {
    return this.#screenListeners.add(instrumentId, listener);
  }

  /** Gets the changed ones of these instruments once per drawing; an empty map when all quotes are void. */
  subscribeUiBatch(instrumentIds: Iterable<string>, listener: (batch: MarketDataBatch) => void): () => void {
    const subscription = { instrumentIds: new Set(instrumentIds), listener };
    this.#batchSubscriptions.add(subscription);
    return () => void this.#batchSubscriptions.delete(subscription);
  }

  getLatest(instrumentId: string): MarketTick | undefined {
    return this.#latest.get(instrumentId)?.tick;
  }

  getLatestMany(instrumentIds: Iterable<string>): Map<string, MarketTick> {
    const found = new Map<string, MarketTick>();
    for (const instrumentId of instrumentIds) {
      const tick = this.getLatest(instrumentId);
      if (tick) found.set(instrumentId, tick);
    }
    return found;
  }

  getQuoteState(instrumentId: string, connected: boolean, options: QuoteStateOptions = {}): QuoteState {
    if (!connected) return { status: 'disconnected' };
    const known = this.#latest.get(instrumentId);
    if (!known) return { status: 'missing' };
    const { now = Date.now(), staleAfterMs = QUOTE_STALE_AFTER_MS } = options;
    const { tick: data, receivedAt: updatedAt } = known;
    return { status: now - updatedAt > staleAfterMs ? 'stale' : 'ready', data, updatedAt };
  }

  /** These quotes are no longer kept up to date: a cell that still shows one turns blank. */
  forget(instrumentIds: readonly string[]): void {
    for (const instrumentId of instrumentIds) {
      if (!this.#latest.delete(instrumentId)) continue;
      this.#pending.delete(instrumentId);
      this.#immediateListeners.notify(instrumentId);
      this.#screenListeners.notify(instrumentId);
    }
  }

  /** No quote holds any longer; whoever shows one hears of it. */
  clear(): void {
    this.#latest.clear();
    this.#pending.clear();
    clearTimeout(this.#flushTimer);
    this.#flushTimer = undefined;
    this.#immediateListeners.notifyAll();
    this.#screenListeners.notifyAll();
    for (const { listener } of [...this.#batchSubscriptions]) callSafely(() => listener(new Map()));
  }

  dispose(): void {
    this.clear();
    this.#immediateListeners.removeAll();
    this.#screenListeners.removeAll();
    this.#batchSubscriptions.clear();
  }

  #flush(): void {
    this.#flushTimer = undefined;
    const changed = this.#pending;
    this.#pending = new Set();
    for (const instrumentId of changed) this.#screenListeners.notify(instrumentId);
    for (const { instrumentIds, listener } of [...this.#batchSubscriptions]) {
      const batch = this.getLatestMany(
        [...changed].filter((instrumentId) => instrumentIds.has(instrumentId)),
      );
      if (batch.size > 0) callSafely(() => listener(batch));
    }
  }
}

/** One view that fails must not cut the others off from their quotes. */
function callSafely(listener: Listener): void {
  try {
    listener();
  } catch (error) {
    tradingLogger.error('Quote listener failed', { action: 'ctp.quotes.notify', error });
  }
}

/** Listeners may come and go while they are being called. */
class ListenersByInstrument {
  readonly #byInstrument = new Map<string, Set<Listener>>();

  add(instrumentId: string, listener: Listener): () => void {
    // Each registration counts, also when a listener registers twice.
    const registration = () => listener();
    const listeners = this.#byInstrument.get(instrumentId) ?? new Set();
    this.#byInstrument.set(instrumentId, listeners.add(registration));
    return () => {
      listeners.delete(registration);
      if (listeners.size === 0 && this.#byInstrument.get(instrumentId) === listeners) {
        this.#byInstrument.delete(instrumentId);
      }
    };
  }

  notify(instrumentId: string): void {
    for (const listener of [...(this.#byInstrument.get(instrumentId) ?? [])]) callSafely(listener);
  }

  notifyAll(): void {
    for (const instrumentId of [...this.#byInstrument.keys()]) this.notify(instrumentId);
  }

  removeAll(): void {
    this.#byInstrument.clear();
  }
}

export function applyMarketBatch(bus: MarketDataBus, { ticks, reset, gone = [] }: CtpMarketBatch): void {
  if (reset) bus.clear();
  bus.forget(gone);
  bus.publishBatch(ticks);
}
