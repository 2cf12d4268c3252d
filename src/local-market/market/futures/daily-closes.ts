import type { DayNumber } from '../calendar/trading-days';
import type { Product } from '../catalogue/products';
import type { ProductPaths } from '../paths/product-paths';
import { LEAD_DAYS, type Underlying, yearsLeft } from './contracts';
import type { OwnWays } from './own-ways';

/** The largest move of a day that an exchange allows. */
function priceLimitOf({ exchange, sector, volatility, isFund }: Product): number {
  if (isFund || (exchange === 'CFFEX' && sector.code === 'EQ')) return 0.1;
  if (sector.code === 'BD') return volatility > 2 ? 0.02 : 0.01;
  return Math.min(0.2, Math.max(0.05, Math.round(volatility / 3) / 100));
}

/** Whole ticks within the day's price limits. */
export interface PriceLimits {
  lower: number;
  upper: number;
}

export function limitsAround(previousClose: number, product: Product): PriceLimits {
  const limit = priceLimitOf(product);
  return { lower: Math.ceil(previousClose * (1 - limit)), upper: Math.floor(previousClose * (1 + limit)) };
}

/** The closes of one contract, in ticks, from a while before its first day to its last. */
/** The limits of a day that ends at one of them. */
export function limitsThrough(previousClose: number, close: number): PriceLimits {
  const reach = Math.abs(close - previousClose);
  return { lower: previousClose - reach, upper: previousClose + reach };
}

export class DailyCloses {
  readonly #first: DayNumber;
  readonly #ticks: Int32Array;

  constructor(underlying: Underlying, paths: ProductPaths, ways: OwnWays) {
    const { product, firstDay, lastDay } = underlying;
    const path = paths.of(product);
    const strayAt = ways.of(underlying);
    this.#first = Math.max(0, firstDay - LEAD_DAYS);
    this.#ticks = new Int32Array(lastDay - this.#first + 1);
    for (let day = this.#first; day <= lastDay; day++) {
      const years = yearsLeft(underlying, day);
      // All months meet in the goods that are delivered.
      const distance = product.isFund ? 1 : 1.2 - Math.exp(-6 * years);
      const slope = (path.carry[day]! * (1 - Math.exp(-1.5 * years))) / 1.5;
      const price = Math.exp(path.logPrice[day]! + slope + distance * strayAt(day));
      const ticks = Math.round(price / product.tick);
      if (day === this.#first) this.#ticks[0] = ticks;
      else {
        const { lower, upper } = limitsAround(this.at(day - 1), product);
        this.#ticks[day - this.#first] = Math.min(upper, Math.max(lower, ticks));
      }
    }
  }

  /** In ticks; the first known close for days before it. */
  at(day: DayNumber): number {
    return this.#ticks[Math.max(0, day - this.#first)] ?? this.#ticks.at(-1)!;
  }
}
