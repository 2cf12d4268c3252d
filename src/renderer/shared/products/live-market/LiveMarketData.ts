import { Listeners } from '@/shared-core/listeners';
import {
  addGreeks,
  mergeLastPricesIntoMarketDto,
  mergeOptionGreeksIntoMarketDto,
  type OptionGreeksMessage,
} from '@/shared-core/quotes/live-merges';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';

/** Greeks come many times a second; strategies are worked out anew at most so often. */
export const LIVE_RECOMPUTE_MS = 500;

export interface LiveMarketSnapshot {
  readonly dto: MarketDataDto | null;
  /** Higher with every new object. */
  readonly epoch: number;
  /** The underlying's price when the object was made: the middle of charts, which thus stand still in between. */
  readonly domainPrice?: number;
  /** The same market with the latest prices of the underlyings. */
  readonly spotDto: MarketDataDto | null;
  readonly spotEpoch: number;
  readonly spotPrice?: number;
}

const EMPTY: LiveMarketSnapshot = { dto: null, epoch: 0, spotDto: null, spotEpoch: 0 };

/** The market data object of one product, kept live. Another product or other months are another object. */
export class LiveMarketData {
  /** Under which the price of the month that matters comes: product and month, such as "M2609". */
  readonly #symbol: string;
  #state = EMPTY;
  #loaded: MarketDataDto | null = null;
  readonly #greeks = new Map<unknown, { message: OptionGreeksMessage; at: number }>();
  #prices: ReadonlyMap<string, number> = new Map();
  #pending?: ReturnType<typeof setTimeout>;
  readonly #listeners = new Listeners<void>();

  constructor(symbol: string) {
    this.#symbol = symbol;
  }

  readonly getSnapshot = (): LiveMarketSnapshot => this.#state;

  readonly subscribe = (listener: () => void): (() => void) => {
    const end = this.#listeners.add(listener);
    return () => {
      end();
      if (this.#listeners.size === 0) this.#stopWaiting();
    };
  };

  /** Greeks that are older than what was loaded say nothing new. */
  takeLoaded(dto: MarketDataDto, loadedAt: number): void {
    this.#loaded = dto;
    for (const [month, { at }] of this.#greeks) if (at < loadedAt) this.#greeks.delete(month);
    this.#stopWaiting();
    this.#rebuild();
  }

  takeGreeks(message: OptionGreeksMessage): void {
    if (!message.optiongreeks) return;
    const before = this.#greeks.get(message.expiry_month)?.message;
    this.#greeks.set(message.expiry_month, { message: addGreeks(before, message), at: Date.now() });
    this.#pending ??= setTimeout(() => {
      this.#pending = undefined;
      this.#rebuild();
    }, LIVE_RECOMPUTE_MS);
  }

  /** Of the contracts that have moved; the others keep theirs. */
  takePrices(moved: ReadonlyMap<string, number>): void {
    this.#prices = new Map([...this.#prices, ...moved]);
    const { dto, spotPrice, spotEpoch, domainPrice } = this.#state;
    const price = this.#prices.get(this.#symbol);
    if (!dto || price === undefined || price === spotPrice) return;
    this.#publish({
      ...this.#state,
      domainPrice: domainPrice ?? price,
      spotDto: mergeLastPricesIntoMarketDto(dto, this.#prices),
      spotPrice: price,
      spotEpoch: spotEpoch + 1,
    });
  }

  /** The exchange sends nothing any more: what it sent last must not go on as the present price. */
  loseExchange(): void {
    if (this.#prices.size === 0) return;
    this.#prices = new Map();
    const { domainPrice: _, spotPrice: __, ...rest } = this.#state;
    this.#state = rest;
    this.#rebuild();
  }

  #rebuild(): void {
    if (!this.#loaded) return;
    let dto = this.#loaded;
    for (const { message } of this.#greeks.values()) dto = mergeOptionGreeksIntoMarketDto(dto, message);
    dto = mergeLastPricesIntoMarketDto(dto, this.#prices);
    if (dto === this.#state.dto) return;
    const price = this.#prices.get(this.#symbol);
    this.#publish({
      ...this.#state,
      dto,
      epoch: this.#state.epoch + 1,
      domainPrice: price ?? this.#state.domainPrice,
      spotPrice: price ?? this.#state.spotPrice,
    });
  }

  #stopWaiting(): void {
    clearTimeout(this.#pending);
    this.#pending = undefined;
  }

  #publish(state: LiveMarketSnapshot): void {
    this.#state = state;
    this.#listeners.notify();
  }
}
