import { DAY_MS, MINUTE_MS } from '@/shared-core/clock';
import type { OptionSeries } from '../../market/options/series';
import { changeSince, figure, percent } from '../figures';
import type { MarketView } from '../market-view';

const RECENT_MS = 5 * MINUTE_MS;

/** Where the market stood five trading minutes ago, or at the session's start. */
export function shortlyBefore({ market, at }: MarketView, series: OptionSeries): number {
  return market.momentAt(at, series.product).time - RECENT_MS;
}

/** Whole days, the running one included. */
export function daysLeft(expiry: number, at: number): number {
  return Math.max(0, Math.ceil((expiry - at) / DAY_MS));
}

/** How a month's volatilities stand, in percent, under the names that most answers use. */
export function volatilityFigures({ market, at }: MarketView, series: OptionSeries) {
  const now = market.indicators(series, at);
  return {
    atmv: figure(now.atm),
    atmv_1d_pre: figure(now.previousAtm),
    atmv_percentile: figure(now.atmPercentile),
    skew: figure(now.skew),
    skew_percentile: figure(now.skewPercentile),
    rv22: figure(now.realised),
  };
}

/** The change of the month's volatility in the last minutes, in percent points. */
export function volatilitySpeed(view: MarketView, series: OptionSeries): number {
  const { market, at } = view;
  const before = market.smile(series, shortlyBefore(view, series));
  return percent(market.smile(series, at).atm - before.atm);
}

export function underlyingChange({ market, at }: MarketView, { underlying }: OptionSeries): number {
  const { previousClose, last } = market.summary(underlying, at);
  return changeSince(previousClose, last);
}

/** Lots open in all calls and all puts of a month, now and at the end of the trading day before. */
export function interestTotals({ market, at }: MarketView, series: OptionSeries) {
  const { C: calls, P: puts } = market.optionInterest(series, at);
  return {
    sum_oi_call: calls.now,
    sum_oi_put: puts.now,
    sum_poi_call: calls.previous,
    sum_poi_put: puts.previous,
  };
}
