import type { DayNumber } from '../calendar/trading-days';
import type { DayBars } from '../futures/day-bars';
import { keepRecent } from '../recent';
import type { OptionSeries } from './series';

/** Strikes reach this far beyond every close since the options were listed, as a share of a year's volatility. */
const REACH = 0.75;

/** Strikes are added as the price moves, and never taken away. */
export class StrikeGrids {
  readonly #bars: DayBars;
  readonly #grids = new Map<string, readonly number[]>();

  constructor(bars: DayBars) {
    this.#bars = bars;
  }

  /** Ascending. They hold for the whole trading day. */
  of(series: OptionSeries, day: DayNumber): readonly number[] {
    const key = `${series.id}:${day}`;
    let strikes = this.#grids.get(key);
    if (!strikes) {
      strikes = this.#create(series, day);
      keepRecent(this.#grids, key, strikes, 3000);
    }
    return strikes;
  }

  #create({ product, terms, underlying, firstDay }: OptionSeries, day: DayNumber): number[] {
    const closes = this.#bars.closesOf(underlying);
    let [lowest, highest] = [Number.POSITIVE_INFINITY, 0];
    for (let past = firstDay - 1; past < day; past++) {
      lowest = Math.min(lowest, closes.at(past));
      highest = Math.max(highest, closes.at(past));
    }
    const reach = Math.min(0.45, Math.max(0.08, (REACH * product.volatility) / 100));
    const stepAt = (price: number) =>
      terms.strikeSteps.find(({ below }) => price < below)?.step ?? Number.NaN;
    const end = highest * product.tick * (1 + reach);
    const strikes: number[] = [];
    let next = lowest * product.tick * (1 - reach);
    while (next <= end) {
      const step = stepAt(next);
      const strike = Number((Math.ceil(next / step - 1e-9) * step).toFixed(4));
      if (strike > end) break;
      strikes.push(strike);
      next = Number((strike + stepAt(strike)).toFixed(4));
    }
    return strikes;
  }

  /** The first trading day on which a strike is listed. */
  firstDayOf(series: OptionSeries, strike: number): DayNumber {
    let [low, high] = [series.firstDay, series.lastDay];
    while (low < high) {
      const middle = (low + high) >> 1;
      if (this.of(series, middle).includes(strike)) high = middle;
      else low = middle + 1;
    }
    return low;
  }
}
