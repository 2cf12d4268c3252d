import type { OptionSeries } from '../instruments/option-series';

/** What the implied volatilities of a strategy's options are multiplied by: by series, else by one for all. */
export class IvMultipliers {
  readonly #bySeries = new Map<OptionSeries, number>();
  #global = 1;

  get isNeutral(): boolean {
    return this.#bySeries.size === 0 && this.#global === 1;
  }

  get(series?: OptionSeries): number {
    return (series && this.#bySeries.get(series)) ?? this.#global;
  }

  /** For one series, where 1 returns it to the global multiplier, or for all. False when nothing changes. */
  set(series: OptionSeries | undefined, value: number): boolean {
    const multiplier = Math.max(value, 0);
    if (multiplier === this.get(series)) return false;
    if (!series) {
      this.#bySeries.clear();
      this.#global = multiplier;
    } else if (multiplier === 1) {
      this.#bySeries.delete(series);
    } else {
      this.#bySeries.set(series, multiplier);
    }
    return true;
  }

  clear(): void {
    this.#bySeries.clear();
    this.#global = 1;
  }
}
