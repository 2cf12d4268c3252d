import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { Listeners } from '@/shared-core/listeners';
import { addGreeks, type OptionGreeksMessage } from '@/shared-core/quotes/live-merges';
import type { OptionChainModel, OptionChainModelSource } from './chain-model';
import { patchOptionChainModelWithGreeks } from './greeks-patch';
import {
  patchOptionChainModelWithCtpMarketData,
  patchUnderlyingWithDataview,
  releaseFromExchange,
} from './tick-patch';

type Ticks = ReadonlyMap<string, MarketTick>;

/** One product and month as it moves. Another month is another object, so that no quote can stray into it. */
export class LiveOptionChain implements OptionChainModelSource {
  #model: OptionChainModel | null = null;
  #greeks: { readonly message: OptionGreeksMessage; readonly at: number } | undefined;
  readonly #listeners = new Listeners<void>();

  readonly getSnapshot = () => this.#model;

  readonly subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener);

  /** Begins anew with the month as it was loaded, and what has come since. */
  rebuild(loaded: OptionChainModel, loadedAt: number, ticks: Ticks): void {
    if (this.#greeks && this.#greeks.at < loadedAt) this.#greeks = undefined;
    this.#publish(patchOptionChainModelWithCtpMarketData(this.#withGreeks(loaded), ticks));
  }

  takeGreeks(message: OptionGreeksMessage): void {
    this.#greeks = { message: addGreeks(this.#greeks?.message, message), at: Date.now() };
    if (this.#model) this.#publish(this.#withGreeks(this.#model));
  }

  takeTicks(ticks: Ticks): void {
    if (this.#model) this.#publish(patchOptionChainModelWithCtpMarketData(this.#model, ticks));
  }

  takeUnderlying(record: Readonly<Record<string, unknown>>): void {
    if (this.#model) this.#publish(patchUnderlyingWithDataview(this.#model, record));
  }

  /** The exchange sends nothing any more: its last prices must not stand still beside live volatilities. */
  loseExchange(): void {
    if (this.#model) this.#publish(this.#withGreeks(releaseFromExchange(this.#model)));
  }

  #withGreeks(model: OptionChainModel): OptionChainModel {
    return this.#greeks ? patchOptionChainModelWithGreeks({ greeks: this.#greeks.message, model }) : model;
  }

  #publish(model: OptionChainModel): void {
    if (model === this.#model) return;
    this.#model = model;
    this.#listeners.notify();
  }
}
