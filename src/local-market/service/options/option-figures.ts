import type { ExpectedMovesReply } from '@/http/charts/charts-contract';
import type { VolatilityIndicatorsReply } from '@/http/volatility/volatility-contract';
import { DAY_MS, MINUTE_MS } from '@/shared-core/clock';
import type { OptionSeries } from '../../market/options/series';
import { changeSince, figure, percent } from '../figures';
import type { MarketView } from '../market-view';

const RECENT_MS = 5 * MINUTE_MS;

/** Where the market stood five trading minutes ago, or at the session's start. */
export function shortlyBefore({ market, at }: MarketView, series: OptionSeries): number {
  return market.momentAt(at, series.product).time - RECENT_MS;
}

/** Whole days, counted as the terminal counts them; a month keeps its last one to the end. */
export function daysLeft(expiry: number, at: number): number {
  return expiry > at ? Math.max(1, Math.round((expiry - at) / DAY_MS)) : 0;
}

/** So long a month has no past that its volatility could be compared with. */
const DAYS_BEFORE_RANK = 5;

/** How a month's volatilities stand. */
export function volatilityFigures(
  { market, at }: MarketView,
  series: OptionSeries,
): VolatilityIndicatorsReply {
  const now = market.indicators(series, at);
  const fit = market.fit(series, at);
  const known = (value: number) => (fit === 'none' ? null : figure(value));
  const isNew = market.momentAt(at, series.product).day - series.firstDay < DAYS_BEFORE_RANK;
  const rank = (value: number) => (isNew ? null : known(value));
  return {
    atmv: known(now.atm),
    atmv_1d_pre: known(now.previousAtm),
    atmv_percentile: rank(now.atmPercentile),
    skew: known(now.skew),
    skew_percentile: rank(now.skewPercentile),
    rv22: figure(now.realised),
    ready_fit: Number(fit === 'ready'),
  };
}

/** The skew at the close of the trading day before. */
export const previousSkew = ({ market, at }: MarketView, series: OptionSeries): number | null =>
  market.fit(series, at) === 'none' ? null : figure(market.indicators(series, at).previousSkew);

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

/** How far the month's volatility lets the underlying go until the options end, as fractions. */
export function expectedMoves({ market, at }: MarketView, series: OptionSeries): ExpectedMovesReply {
  const { smile, years } = market.chain(series, at);
  const move = smile.atm * Math.sqrt(years);
  return { move_up: figure(Math.exp(move) - 1), move_dn: figure(Math.exp(-move) - 1) };
}
