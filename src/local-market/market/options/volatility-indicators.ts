import { type MarketMoment, sessionsOf } from '../calendar/sessions';
import type { DayNumber } from '../calendar/trading-days';
import type { DayBars } from '../futures/day-bars';
import { fittedMinute } from './fits';
import type { OptionSeries } from './series';
import { skewOf } from './smile';
import type { VolatilityMarket } from './volatility-market';

/** Volatilities in percent, ranks from 0 to 100. */
export interface VolatilityIndicators {
  atm: number;
  previousAtm: number;
  atmPercentile: number;
  /** Quarter-delta put less quarter-delta call. */
  skew: number;
  previousSkew: number;
  skewPercentile: number;
  /** Of the last 22 daily returns, today's included. */
  realised: number;
}

const RANKED_DAYS = 252;
const REALISED_DAYS = 22;
const TRADING_DAYS_A_YEAR = 252;

/** The share of the values that lie below, in percent. */
function rankOf(value: number, past: readonly number[]): number {
  const below = past.filter((other) => other < value).length;
  return past.length === 0 ? 50 : (100 * below) / past.length;
}

function realisedVolatility(closes: readonly number[]): number {
  const returns = closes.slice(1).map((close, i) => Math.log(close / closes[i]!));
  const mean = returns.reduce((sum, value) => sum + value, 0) / returns.length;
  const variance = returns.reduce((sum, value) => sum + (value - mean) ** 2, 0) / (returns.length - 1);
  return 100 * Math.sqrt(TRADING_DAYS_A_YEAR * variance);
}

export class Indicators {
  readonly #volatilities: VolatilityMarket;
  readonly #bars: DayBars;
  /** Closing values of the past year for the series' remaining life, one entry for each series. */
  readonly #past = new Map<string, { day: DayNumber; atms: number[]; skews: number[] }>();

  constructor(volatilities: VolatilityMarket, bars: DayBars) {
    this.#volatilities = volatilities;
    this.#bars = bars;
  }

  /** The volatility of the series' underlying on a day that ended, or stands, at that price in ticks. */
  realisedOf({ underlying }: OptionSeries, day: DayNumber, ticks?: number): number {
    const closes = this.#bars.closesOf(underlying);
    const known = Array.from({ length: REALISED_DAYS }, (_, i) => closes.at(day - REALISED_DAYS + i));
    return realisedVolatility([...known, ticks ?? closes.at(day)]);
  }

  /** Today ranks among what options of the same remaining life asked for on past days. */
  #pastOf(series: OptionSeries, day: DayNumber) {
    let past = this.#past.get(series.id);
    if (past?.day !== day) {
      const years = Math.max(this.#volatilities.yearsLeft(series, day, 0), 1 / 365);
      const smiles = Array.from({ length: Math.min(RANKED_DAYS, day) }, (_, i) =>
        this.#volatilities.closing(series, day - 1 - i, years),
      );
      past = {
        day,
        atms: smiles.map((smile) => 100 * smile.atm),
        skews: smiles.map((smile) => 100 * skewOf(smile, years)),
      };
      this.#past.set(series.id, past);
    }
    return past;
  }

  at(series: OptionSeries, { day, minute }: MarketMoment, ticks: number): VolatilityIndicators {
    const smile = this.#volatilities.at(series, day, minute);
    const years = Math.max(
      this.#volatilities.yearsLeft(series, day, fittedMinute(series, day, minute)),
      1e-4,
    );
    const lastMinute = sessionsOf(series.product.sessions, day - 1).minutes - 1;
    const before = this.#volatilities.at(series, day - 1, lastMinute);
    const yearsBefore = this.#volatilities.yearsLeft(
      series,
      day - 1,
      fittedMinute(series, day - 1, lastMinute),
    );
    const past = this.#pastOf(series, day);
    const [atm, skew] = [100 * smile.atm, 100 * skewOf(smile, years)];
    return {
      atm,
      previousAtm: 100 * before.atm,
      atmPercentile: rankOf(atm, past.atms),
      skew,
      previousSkew: 100 * skewOf(before, yearsBefore),
      skewPercentile: rankOf(skew, past.skews),
      realised: this.realisedOf(series, day, ticks),
    };
  }
}
