/*
 * Adapts an underlying and a single option to the one interface from which price history builds
 * its bars. Bars and minute tables go out in whole ticks and become prices only through toPrice,
 * while previous closes must already be prices, since the history passes them on unconverted.
 */
import type { Underlying } from '../futures/contracts';
import type { DayBars } from '../futures/day-bars';
import { interestAfter } from '../futures/open-interest';
import { priceOf, type UnderlyingMarket } from '../futures/underlying-market';
import type { OptionActivity } from '../options/option-activity';
import type { OptionPrices } from '../options/option-prices';
import type { OptionSeries, Right } from '../options/series';
import type { StrikeGrids } from '../options/strike-grids';
import { mergeMinutes } from './minute-table';
import type { PriceSource } from './price-history';

export function underlyingSource(
  underlying: Underlying,
  underlyings: UnderlyingMarket,
  bars: DayBars,
): PriceSource {
  const { product, firstDay, lastDay } = underlying;
  return {
    sessions: product.sessions,
    firstDay,
    lastDay,
    toPrice: (ticks) => priceOf(product, ticks),
    dayOf: (day) => underlyings.dayOf(underlying, day),
    progressAt: (moment) => {
      // These are the lots of the running minute alone, as mergeMinutes adds them to those of the
      // minutes before.
      const { lots, ...bar } = underlyings.progressAt(underlying, moment);
      return { ...bar, volume: lots };
    },
    totalOf: (day) => bars.of(underlying, day),
    previousCloseOf: (day) => underlyings.closeOf(underlying, day - 1),
    interestAfter: (day, lots) => interestAfter(bars.of(underlying, day), lots),
  };
}

export function optionSource(
  series: OptionSeries,
  right: Right,
  strike: number,
  prices: OptionPrices,
  activity: OptionActivity,
  grids: StrikeGrids,
): PriceSource {
  return {
    sessions: series.product.sessions,
    firstDay: grids.firstDayOf(series, strike),
    lastDay: series.lastDay,
    // A premium has its own tick, taken from the series' terms and not from the product.
    toPrice: (ticks) => priceOf(series.terms, ticks),
    dayOf: (day) => prices.dayOf(series, right, strike, day),
    progressAt: (moment) => prices.progressAt(series, right, strike, moment),
    totalOf: (day) => {
      const table = prices.dayOf(series, right, strike, day);
      // Nobody traded: it stands where it stood.
      const close = Math.round(prices.previousCloseOf(series, right, strike, day) / series.terms.tick);
      // The merge skips minutes without lots and so yields nothing for a day without trades. A
      // previous close of 12.5 at a tick of 0.5 then gives 25 for all four prices, and the day
      // keeps its bar.
      const quiet = { open: close, high: close, low: close, close, volume: 0 };
      return mergeMinutes(table, 0, table.close.length) ?? quiet;
    },
    previousCloseOf: (day) => prices.previousCloseOf(series, right, strike, day),
    interestAfter: (day, lots) => interestAfter(activity.optionOf(series, right, strike, day), lots),
  };
}
