import type { DeltaLevels } from '@/http/volatility/volatility-contract';
import { DAY_MS } from '@/shared-core/clock';
import type { OptionSeries } from '../../market/options/series';
import { pointAtDelta, type Smile, volatilityAt } from '../../market/options/smile';
import { percent } from '../figures';
import type { MarketView } from '../market-view';
import { NO_VOLATILITY } from '../options/quote-records';

/** A smile with what it takes to read it: the price and the time left that it belongs to. */
interface FittedSmile {
  smile: Smile;
  price: number;
  years: number;
}

const SHORTEST_YEARS = 1e-6;

function smileAt({ market }: MarketView, series: OptionSeries, at: number): FittedSmile {
  const left = series.expiry - market.fitTime(series, at);
  return {
    smile: market.smile(series, at),
    price: market.lastPrice(series.underlying, at),
    years: Math.max(SHORTEST_YEARS, left / DAY_MS / 365),
  };
}

export type Point = [strike: number, value: number];

/** The fitted volatilities of a moment. */
export function smilePoints(
  view: MarketView,
  series: OptionSeries,
  then: number,
  strikes: readonly number[],
): Point[] {
  const { smile, price, years } = smileAt(view, series, then);
  return strikes.map((strike) => [
    strike,
    view.market.hasVolatility(series, strike, then)
      ? percent(volatilityAt(smile, price, strike, years))
      : NO_VOLATILITY,
  ]);
}

/** Deltas of the put, from far in the money to far out of it. */
const DELTA_LEVELS = [0.8, 0.7, 0.6, 0.5, 0.4, 0.3, 0.2] as const;

/** In percent, by `DELTA_LEVELS`. */
export function volatilityLevels(view: MarketView, series: OptionSeries, then: number): number[] {
  const { smile, price, years } = smileAt(view, series, then);
  return DELTA_LEVELS.map((delta) =>
    // A put's delta and that of the call of the same strike make up 1. Half way stands the price itself.
    delta === 0.5 ? 100 * smile.atm : 100 * pointAtDelta(smile, price, 1 - delta, years).volatility,
  );
}

export const levelPairs = (valueAt: (index: number) => number | null): DeltaLevels =>
  DELTA_LEVELS.map((delta, index) => [delta, valueAt(index)]);
