import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { CtpMarketBatch } from '@/ctp-trading/replica/market-batch';
import type { GatewayData } from '@/gateway-protocol/message';
import { readText } from '@/gateway-protocol/read-values';
import { mapMarketData } from '../../mapping/map-market-data';

/** Work on quotes pauses after this time: orders and their answers must get through. */
const MARKET_DATA_FLUSH_BUDGET_MS = 6;
/** No screen shows more batches than this, and each one costs every window some work. */
const MARKET_DATA_INTERVAL_MS = 25;

/** Keeps the latest quote of every instrument and passes quotes on in batches, each instrument once. */
export class MarketFeed {
  readonly #publish: (batch: CtpMarketBatch) => void;
  readonly #isFollowed: (instrumentId: string) => boolean;
  readonly #pendingMarketMessages = new Map<string, GatewayData>();
  readonly #latestMarketData = new Map<string, MarketTick>();
  #marketFlushTimer: ReturnType<typeof setTimeout> | undefined;
  #lastFlushAt = 0;
  /** Moves on with everything that comes. */
  newsCount = 0;

  constructor(publish: (batch: CtpMarketBatch) => void, isFollowed: (instrumentId: string) => boolean) {
    this.#publish = publish;
    this.#isFollowed = isFollowed;
  }

  take(data: GatewayData): void {
    const instrumentId = readText(data.instrument_id).trim();
    // The last quotes of a contract may still be on their way when nobody follows it any more.
    if (!instrumentId || !this.#isFollowed(instrumentId)) return;
    this.newsCount += 1;
    this.#pendingMarketMessages.set(instrumentId, data);
    // A quote after a pause goes on at once.
    this.#scheduleFlush(this.#lastFlushAt + MARKET_DATA_INTERVAL_MS - performance.now());
  }

  get(instrumentId: string): MarketTick | undefined {
    return this.#latestMarketData.get(instrumentId);
  }

  getAll(): MarketTick[] {
    return [...this.#latestMarketData.values()];
  }

  /** Nobody follows these any more; whoever does so again shall not begin with an old price. */
  forget(instrumentIds: readonly string[]): void {
    for (const instrumentId of instrumentIds) {
      this.#pendingMarketMessages.delete(instrumentId);
      this.#latestMarketData.delete(instrumentId);
    }
    this.#publish({ ticks: [], gone: instrumentIds });
  }

  /** Quotes of a session that has ended must not stay on any screen. */
  reset(): void {
    this.newsCount += 1;
    this.#pendingMarketMessages.clear();
    this.#latestMarketData.clear();
    this.#publish({ ticks: [], reset: true });
  }

  dispose(): void {
    clearTimeout(this.#marketFlushTimer);
  }

  #scheduleFlush(delayMs: number): void {
    this.#marketFlushTimer ??= setTimeout(() => this.#flushMarketData(), Math.max(delayMs, 0));
  }

  #flushMarketData(): void {
    this.#marketFlushTimer = undefined;
    const startedAt = performance.now();
    this.#lastFlushAt = startedAt;
    const ticks: MarketTick[] = [];
    for (const [instrumentId, data] of this.#pendingMarketMessages) {
      this.#pendingMarketMessages.delete(instrumentId);
      const tick = mapMarketData(data);
      if (!tick) continue;
      ticks.push(tick);
      this.#latestMarketData.set(instrumentId, tick);
      if (performance.now() - startedAt >= MARKET_DATA_FLUSH_BUDGET_MS) break;
    }
    if (ticks.length > 0) this.#publish({ ticks });
    if (this.#pendingMarketMessages.size > 0) this.#scheduleFlush(0);
  }
}
