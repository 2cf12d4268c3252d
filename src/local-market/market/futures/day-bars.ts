/*
 * Builds the daily bar of a contract from its chain of closes, adding an open, extremes, price
 * limits, volume and open interest. Closes come first: a day's close and the one before it fix the
 * move, and the open, high and low are fitted around that. The limit-day search reads the same
 * cached closes through a callback, so both agree on each move. Bars themselves are computed anew
 * on each call, from the seed and the day.
 */
import type { DayNumber } from '../calendar/trading-days';
import type { DayOutlines } from '../paths/day-outlines';
import type { ProductPaths } from '../paths/product-paths';
import { driftAt, hashOf, type Key, normalAt } from '../random-stream';
import type { Underlying } from './contracts';
import { DailyCloses, limitsAround, limitsThrough, type PriceLimits } from './daily-closes';
import { LimitDays, type LimitSide } from './limit-days';
import { activityOf, openInterestAt } from './open-interest';
import { OwnWays } from './own-ways';

/** A whole trading day of a contract. Prices are whole ticks. */
export interface DayTicks {
  previousClose: number;
  open: number;
  high: number;
  low: number;
  close: number;
  limits: PriceLimits;
  /** The limit at which it ends, if it does. */
  limitSide: LimitSide;
  volume: number;
  previousInterest: number;
  interest: number;
}

/** Even the thinnest contract trades this much: at the open, at both extremes and at the close. */
const SMALLEST_VOLUME = 20;

/** Every day of every contract, each found without the others. */
export class DayBars {
  readonly #seed: Key;
  readonly #paths: ProductPaths;
  readonly #outlines: DayOutlines;
  readonly #ways: OwnWays;
  /**
   * The arrow puts off reading the closes until a side is asked for; this initializer runs before
   * the constructor body has set the seed, paths and ways.
   */
  readonly #limitDays = new LimitDays((underlying) => this.closesOf(underlying));
  readonly #closes = new Map<string, DailyCloses>();

  constructor(seed: Key, paths: ProductPaths, outlines: DayOutlines) {
    this.#seed = seed;
    this.#paths = paths;
    this.#outlines = outlines;
    this.#ways = new OwnWays(seed);
  }

  closesOf(underlying: Underlying): DailyCloses {
    let closes = this.#closes.get(underlying.id);
    if (!closes) {
      closes = new DailyCloses(underlying, this.#paths, this.#ways);
      this.#closes.set(underlying.id, closes);
    }
    return closes;
  }

  of(underlying: Underlying, day: DayNumber): DayTicks {
    const { product } = underlying;
    const closes = this.closesOf(underlying);
    const [previousClose, close] = [closes.at(day - 1), closes.at(day)];
    const limitSide = this.#limitDays.sideOf(underlying, day);
    // On a limit day the band is narrowed to the move itself, so the close lies exactly on it:
    // from 1000 to 1030 gives 970 to 1030.
    const limits = limitSide ? limitsThrough(previousClose, close) : limitsAround(previousClose, product);
    const within = (ticks: number) => Math.min(limits.upper, Math.max(limits.lower, Math.round(ticks)));
    const volatility = this.#paths.of(product).dailyVolatility[day]!;
    const change = Math.log(close / previousClose);

    const outline = this.#outlines.of(product, day);
    // Part of the day's move happens before the open: with a share of 0.5 and no extra gap, 1000
    // to 1030 opens at 1015.
    const open = within(previousClose * Math.exp(outline.gapShare * change + outline.gap));
    const way = Math.log(close / open);
    const reach = (direction: 1 | -1) => this.#outlines.reachOf(product, day, outline, way, direction);
    // Zero before the first day, so a new contract's whole opening interest counts as change and
    // raises its volume.
    const previousInterest = openInterestAt(this.#seed, underlying, day - 1);
    const interest = openInterestAt(this.#seed, underlying, day);
    return {
      previousClose,
      open,
      high: Math.max(open, close, within(open * Math.exp(reach(1)))),
      low: Math.min(open, close, within(open * Math.exp(-reach(-1)))),
      close,
      limits,
      limitSide,
      volume: this.#volumeOf(
        underlying,
        day,
        Math.abs(change) / volatility,
        Math.abs(interest - previousInterest),
      ),
      previousInterest,
      interest,
    };
  }

  /** More is traded when prices move, and at least what changes the open interest. */
  #volumeOf(underlying: Underlying, day: DayNumber, move: number, interestChange: number): number {
    const { product, id } = underlying;
    const turnover = product.dailyVolume / product.openInterest;
    // Quiet months also trade less per open lot: the factor is 1.1 at activity 1 and 0.38 at 0.04.
    const usual = product.isFund
      ? product.dailyVolume
      : turnover * openInterestAt(this.#seed, underlying, day) * (0.35 + 0.75 * activityOf(underlying, day));
    // Keyed by product, so its months share this swing; the next one is keyed by contract.
    const mood = 0.25 * driftAt(hashOf(this.#seed, 'volume', product.code), day, 12);
    const chance = 0.22 * normalAt(hashOf(this.#seed, 'volume', id), day);
    const volume = usual * (0.65 + 0.4 * move) * Math.exp(mood + chance);
    // Volume must not fall below the interest change, or interestAfter would get a negative
    // allowance for passing positions.
    return Math.max(SMALLEST_VOLUME + Math.floor(25 * chance ** 2), Math.round(volume), interestChange);
  }
}
