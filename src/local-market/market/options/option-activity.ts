import type { DayNumber } from '../calendar/trading-days';
import type { ContractDay } from '../futures/contract-day';
import type { DayBars } from '../futures/day-bars';
import { activityOf, type DayInterest } from '../futures/open-interest';
import type { ProductPaths } from '../paths/product-paths';
import { driftAt, hashOf, type Key, normalAt, uniformAt } from '../random-stream';
import { keepRecent } from '../recent';
import { isUntraded } from './fits';
import { type OptionSeries, optionSeriesOf, type Right } from './series';
import type { StrikeGrids } from './strike-grids';

/** One option's trading day, in lots. */
export interface OptionDay extends DayInterest {
  strike: number;
  /** Options trade when their underlying does, each a little earlier (below 1) or later in the day. */
  lag: number;
  /** One large trade, made when that share of the underlying's volume has been traded; often none. */
  blockLots: number;
  blockShare: number;
}

/** All options of a series on a trading day, in the order of the strikes. */
export type SeriesActivity = Readonly<Record<Right, readonly OptionDay[]>>;

/** Lots traded by the time when that share of the underlying's volume is. */
export function lotsAt({ volume, lag, blockLots, blockShare }: OptionDay, share: number): number {
  return Math.floor((volume - blockLots) * share ** lag) + (share >= blockShare ? blockLots : 0);
}

/** The last minute up to `until` in which an option was traded; nothing before its first trade of the day. */
export function lastTradedMinute(
  option: OptionDay,
  { volume, total }: ContractDay,
  until: number,
): number | undefined {
  const lotsBy = (minute: number) => lotsAt(option, volume[minute]! / total.volume);
  const lots = until < 0 ? 0 : lotsBy(until);
  if (lots === 0) return undefined;
  let [low, high] = [0, until];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (lotsBy(middle) < lots) low = middle + 1;
    else high = middle;
  }
  return low;
}

/** Days over which a position's strikes follow the price. */
const ANCHOR_DAYS = 12;
/** How much of the open interest changes hands on an ordinary day. */
const TURNOVER = 0.3;
/** On this share of days somebody deals in an option on a large scale. */
const BLOCK_FREQUENCY = 0.3;

const IDLE = { previousInterest: 0, interest: 0, volume: 0, lag: 1, blockLots: 0, blockShare: 1 };

/** Who holds and trades which options: most beyond the price, at round strikes and in the main months. */
export class OptionActivity {
  readonly #seed: Key;
  readonly #bars: DayBars;
  readonly #paths: ProductPaths;
  readonly #grids: StrikeGrids;
  readonly #days = new Map<string, SeriesActivity>();
  readonly #interests = new Map<string, Readonly<Record<Right, Map<number, number>>>>();

  constructor(seed: Key, bars: DayBars, paths: ProductPaths, grids: StrikeGrids) {
    this.#seed = seed;
    this.#bars = bars;
    this.#paths = paths;
    this.#grids = grids;
  }

  of(series: OptionSeries, day: DayNumber): SeriesActivity {
    const key = `${series.id}:${day}`;
    let activity = this.#days.get(key);
    if (!activity) {
      activity = { C: this.#side(series, day, 'C'), P: this.#side(series, day, 'P') };
      keepRecent(this.#days, key, activity, 1500);
    }
    return activity;
  }

  /** Nothing was done in an option that is not listed. */
  optionOf(series: OptionSeries, right: Right, strike: number, day: DayNumber): OptionDay {
    return this.of(series, day)[right].find((option) => option.strike === strike) ?? { ...IDLE, strike };
  }

  #side(series: OptionSeries, day: DayNumber, right: Right): OptionDay[] {
    const now = this.#interestOf(series, day)[right];
    const before = this.#interestOf(series, day - 1)[right];
    const closes = this.#bars.closesOf(series.underlying);
    const price = closes.at(day) * series.product.tick;
    const volatility = this.#paths.of(series.product).dailyVolatility[day]!;
    const move = Math.abs(Math.log(closes.at(day) / closes.at(day - 1))) / volatility;
    const spread = this.#spreadOf(series, day);
    const mood = Math.exp(0.25 * normalAt(hashOf(this.#seed, 'optionvolume', series.id), day));
    return this.#grids.of(series, day).map((strike) => {
      const interest = now.get(strike) ?? 0;
      const previousInterest = before.get(strike) ?? 0;
      const hash = hashOf(this.#seed, right, series.id, strike);
      const distance = (Math.log(strike / price) * (right === 'C' ? 1 : -1)) / spread;
      const appeal = Math.exp(-0.5 * ((distance - 0.45) / 0.8) ** 2) * 2.2 + 0.04;
      const chance = Math.exp(0.4 * normalAt(hash, day));
      const lots = Math.round(interest * TURNOVER * appeal * (0.6 + 0.45 * move) * mood * chance);
      const volume = Math.max(lots, Math.abs(interest - previousInterest));
      const blockSize =
        uniformAt(hash + 1, day) < BLOCK_FREQUENCY ? 0.03 + 0.2 * uniformAt(hash + 2, day) ** 3 : 0;
      return {
        strike,
        previousInterest,
        interest,
        volume,
        lag: 0.75 + 0.6 * uniformAt(hash + 3, day),
        blockLots: Math.floor(volume * blockSize),
        blockShare: uniformAt(hash + 4, day),
      };
    });
  }

  /** How far, as a logarithm, prices are expected to go until the options end. */
  #spreadOf({ product, lastDay }: OptionSeries, day: DayNumber): number {
    return (product.volatility / 100) * Math.sqrt(Math.max(8, lastDay - day + 1) / 243);
  }

  #interestOf(series: OptionSeries, day: DayNumber): Readonly<Record<Right, Map<number, number>>> {
    const key = `${series.id}:${day}`;
    let interest = this.#interests.get(key);
    if (!interest) {
      interest = { C: this.#interestOfSide(series, day, 'C'), P: this.#interestOfSide(series, day, 'P') };
      keepRecent(this.#interests, key, interest, 3000);
    }
    return interest;
  }

  #interestOfSide(series: OptionSeries, day: DayNumber, right: Right): Map<number, number> {
    if (day < series.firstDay) return new Map();
    const { product, underlying } = series;
    const strikes = this.#grids.of(series, day);
    const closes = this.#bars.closesOf(underlying);
    let anchor = 0;
    for (let back = 0; back < ANCHOR_DAYS; back++) anchor += closes.at(day - back) / ANCHOR_DAYS;
    anchor *= product.tick;
    const spread = Math.max(0.03, this.#spreadOf(series, day));
    const weights = strikes.map((strike) => {
      const distance = (Math.log(strike / anchor) * (right === 'C' ? 1 : -1)) / spread;
      const beyond = Math.exp(-0.5 * ((distance - 0.7) / 1.05) ** 2) + 0.015;
      const hash = hashOf(this.#seed, 'held', series.id, right, strike);
      return beyond * roundness(strike) * Math.exp(0.35 * normalAt(hash, 0) + 0.03 * driftAt(hash, day, 5));
    });
    const sum = weights.reduce((total, weight) => total + weight, 0);
    const total = this.#totalInterest(series, day) * (right === 'C' ? 0.53 : 0.47);
    return new Map(strikes.map((strike, i) => [strike, Math.round((total * weights[i]!) / sum)]));
  }

  /** Positions build up while the options are young. */
  #totalInterest(series: OptionSeries, day: DayNumber): number {
    if (isUntraded(series, day)) return 0;
    const { product, terms, firstDay } = series;
    const alive = optionSeriesOf(product).filter((other) => other.firstDay <= day && day <= other.lastDay);
    const importance = (other: OptionSeries) =>
      product.isFund
        ? Math.exp(-(other.lastDay - day) / 45)
        : activityOf(other.underlying, Math.min(day, other.lastDay)) + 0.06;
    const sum = alive.reduce((total, other) => total + importance(other), 0);
    const growth = 1 - Math.exp(-(day - firstDay + 1) / 10);
    return (terms.openInterest * importance(series) * growth) / sum;
  }
}

/** People like round strikes. */
function roundness(strike: number): number {
  const digits = String(strike).replace('.', '').replace(/0+$/, '').length;
  return digits <= 1 ? 2.2 : digits === 2 ? 1.4 : 1;
}
