/*
 * Builds the price and greek histories of one requested leg, be it an option, a future or a fund.
 * The request is turned into a name and resolved; an option gets price rows and greek rows over
 * the same window, anything else price rows and an empty greek list. An unknown instrument yields
 * success: false instead of an error, so a batch can go on.
 */
import { formatTime } from '@/shared-core/clock';
import { type InstrumentRequestEntry, instrumentKey } from '@/shared-core/instruments/instruments';
import type { InstrumentSeriesResult } from '@/strategy-core/attribution/strategy-positions';
import { figure } from '../figures';
import type { MarketView } from '../market-view';
import { findInstrument, findSeries, isOption, type OptionChoice } from '../names';
import { shownVolatility } from '../options/quote-records';
import { barsOf } from './bars';
import { lastInstantOf, optionRows, underlyingRows } from './series-rows';
import { type SeriesWindow, spanOf } from './series-window';

/** A trading day stands for its share of the weekend, too. */
const CALENDAR_DAYS_PER_TRADING_DAY = 7 / 5;

/** Time, theoretical price, volatility, price of the underlying, delta, gamma, vega, theta per trading day. */
function greekRows(view: MarketView, option: OptionChoice, window: SeriesWindow) {
  const { series, right, strike } = option;
  const span = spanOf(view, series.product, window);
  // Bars without a quote are dropped, so there can be fewer greek rows than price rows: match them
  // by time, not by position.
  return barsOf(view, option, window.freq, span).flatMap((bar) => {
    // A bar's time is its end, which belongs to the next bar. One ending at 10:05 is therefore
    // valued a millisecond earlier, the running one now.
    const then = lastInstantOf(view, bar);
    const quote = view.market.option(series, right, strike, then);
    if (!quote) return [];
    const price = view.market.lastPrice(series.underlying, then);
    // A theta of -10 per calendar day becomes -14: five trading days then lose the 70 of a whole
    // week.
    const theta = quote.theta * CALENDAR_DAYS_PER_TRADING_DAY;
    const greeks = [quote.delta, quote.gamma, quote.vega, theta].map(figure);
    return [[formatTime(bar.time), quote.theoretical, shownVolatility(quote), price, ...greeks]];
  });
}

/** The history of one leg. The request's own texts come back with it, by which it is matched. */
export function instrumentSeries(
  view: MarketView,
  request: InstrumentRequestEntry,
  window: SeriesWindow,
): InstrumentSeriesResult {
  const name = instrumentKey(request);
  const instrument = findInstrument(view, name);
  if (!instrument) return { ...request, success: false };
  if (isOption(instrument)) {
    const span = spanOf(view, instrument.series.product, window);
    return {
      ...request,
      success: true,
      price_series: optionRows(view, instrument, window.freq, span),
      greek_series: greekRows(view, instrument, window),
    };
  }
  const span = spanOf(view, instrument.product, window);
  // May be undefined; the rows then carry null as their volatility.
  const series = findSeries(view, name);
  return {
    ...request,
    success: true,
    price_series: underlyingRows(view, instrument, series, window.freq, span),
    greek_series: [],
  };
}
