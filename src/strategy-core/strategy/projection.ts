import type { Equity } from '../instruments/equity';
import type { OptionSeries } from '../instruments/option-series';
import type { StrategyView } from './strategy-view';

/**
 * The market in which a strategy is valued: its underlying stands at a price, and its earliest series has so many
 * days left. Other months keep the days that they have more, and their underlyings move by the same ratio.
 */
export class Projection {
  readonly #price: number;
  readonly #days: number;
  readonly #underlying?: Equity;
  readonly #earliest?: OptionSeries;

  constructor(
    { underlying, earliestSeries }: Pick<StrategyView, 'underlying' | 'earliestSeries'>,
    price: number,
    days: number,
  ) {
    this.#price = price;
    this.#days = days;
    this.#underlying = underlying;
    this.#earliest = earliestSeries;
  }

  /** The strategy's own underlying is not scaled: dividing and multiplying again would blur its round prices. */
  getPrice(underlying: Equity): number {
    if (underlying === this.#underlying) return this.#price;
    return (this.#price * underlying.quote.last) / (this.#underlying?.quote.last ?? Number.NaN);
  }

  /** Never more than at the quotes that the volatility comes from: before an option's end a minute more changes all. */
  getDays(series: OptionSeries): number {
    const more = series === this.#earliest ? 0 : series.dte - (this.#earliest?.dte ?? 0);
    return Math.min(this.#days + more, series.dteFromUpdate);
  }
}
