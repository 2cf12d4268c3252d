import { DAY_MS, MINUTE_MS } from '@/shared-core/clock';
import type { OptionSeries } from '../../market/options/series';
import { pointAtDelta, type Smile, volatilityAt } from '../../market/options/smile';
import { percent } from '../figures';
import type { MarketView } from '../market-view';

/** A smile with what it takes to read it: the price and the time left that it belongs to. */
export interface FittedSmile {
  smile: Smile;
  price: number;
  years: number;
}

export function smileAt({ market }: MarketView, series: OptionSeries, at: number): FittedSmile {
  const { time, isOpen } = market.momentAt(at, series.product);
  // Prices of a minute are made with the time left at its start.
  const minute = Math.floor((isOpen ? time : time - 1) / MINUTE_MS) * MINUTE_MS;
  return {
    smile: market.smile(series, at),
    price: market.lastPrice(series.underlying, at),
    years: Math.max(0, series.expiry - minute) / DAY_MS / 365,
  };
}

export type Point = [strike: number, value: number];

export function smilePoints({ smile, price, years }: FittedSmile, strikes: readonly number[]): Point[] {
  return strikes.map((strike) => [
    strike,
    percent(volatilityAt(smile, price, strike, Math.max(years, 1e-6))),
  ]);
}

/** Deltas of a call, from far in the money to far out of it. */
export const DELTA_LEVELS = [0.8, 0.7, 0.6, 0.5, 0.4, 0.3, 0.2] as const;

export const volatilityAtDelta = ({ smile, price, years }: FittedSmile, delta: number): number =>
  100 * pointAtDelta(smile, price, delta, Math.max(years, 1e-6)).volatility;
