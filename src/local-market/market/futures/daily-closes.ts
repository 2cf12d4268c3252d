import type { DayNumber } from '../calendar/trading-days';
import type { Product } from '../catalogue/products';
import type { ProductPaths } from '../paths/product-path';
import { driftAt, hashOf, type Key, normalAt } from '../random';
import { type Underlying, yearsLeft } from './contracts';

/** Days before the first one for which prices exist: previous closes and past volatility need them. */
const LEAD_DAYS = 30;

/** The largest move of a day that an exchange allows. */
export function priceLimitOf({ exchange, sector, volatility, isFund }: Product): number {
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

/** Crops make some delivery months dearer than others, year after year. */
function seasonalPremium(seed: Key, { product, exp }: Underlying): number {
  const size = product.group === '农产品' ? 0.016 : product.sector.code === 'AG' ? 0.006 : 0.0008;
  const isFinancial = product.sector.code === 'EQ' || product.sector.code === 'BD';
  return isFinancial ? 0 : size * normalAt(hashOf(seed, 'season', product.code), Number(exp.slice(4)));
}

/** The closes of one contract, in ticks, from a while before its first day to its last. */
export class DailyCloses {
  readonly #first: DayNumber;
  readonly #ticks: Int32Array;

  constructor(seed: Key, underlying: Underlying, paths: ProductPaths) {
    const { product, firstDay, lastDay } = underlying;
    const path = paths.of(product);
    const premium = product.isFund ? 0 : seasonalPremium(seed, underlying);
    const hash = hashOf(seed, 'own', underlying.id);
    const noise = product.isFund ? 0.0004 : product.volatility / 22000;
    this.#first = Math.max(0, firstDay - LEAD_DAYS);
    this.#ticks = new Int32Array(lastDay - this.#first + 1);
    for (let day = this.#first; day <= lastDay; day++) {
      const years = yearsLeft(underlying, day);
      const distance = 1 - Math.exp(-6 * years);
      const slope = (path.carry[day]! * (1 - Math.exp(-1.5 * years))) / 1.5;
      const own = noise * (product.isFund ? 1 : 0.2 + distance) * driftAt(hash, day, 4);
      const price = Math.exp(path.logPrice[day]! + slope + premium * distance + own);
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

  get firstKnownDay(): DayNumber {
    return this.#first;
  }
}
