/*
 * Turns the options of one month into a flat record of JSON texts and single figures. The chain is
 * read once from the market at the view's time, and small local readers then walk the same strikes
 * for volatilities, deltas and open interest, so the lists agree in their order. Yesterday's curve
 * is read at the previous closing for these same strikes. The range of strikes to display is
 * worked out separately and drops nothing from the lists.
 */
import type { RawExpiryRecord } from '@/http/volatility/volatility-contract';
import { formatTime } from '@/shared-core/clock';
import type { OptionChain, OptionQuote, StrikeQuotes } from '../../market/options/option-quote';
import type { OptionSeries } from '../../market/options/series';
import { figure, percent } from '../figures';
import { type MarketView, previousClosing } from '../market-view';
import { daysLeft, interestTotals, previousSkew, volatilityFigures } from '../options/option-figures';
import { shownVolatility } from '../options/quote-records';
import { dateText } from '../times';
import { type Point, smilePoints } from './smile-points';

/** Strikes beyond this many standard deviations are out of sight. */
const SHOWN_DEVIATIONS = 2.3;
/** Shown on both sides of the price however little time is left: one strike is no smile. */
const SHOWN_NEIGHBOURS = 3;

function shownStrikes({ strikes, price, smile, years }: OptionChain): [lowest: number, highest: number] {
  // The distance is the logarithm of strike over price. With smile.atm 0.2 and a quarter of a year
  // left it is 2.3 * 0.2 * 0.5 = 0.23, so strikes from about 79% to 126% of the price are in
  // reach; close to expiry the floor of 0.03 takes over.
  const reach = Math.max(0.03, SHOWN_DEVIATIONS * smile.atm * Math.sqrt(years));
  const above = strikes.findIndex(({ strike }) => strike >= price);
  // Needs strikes in ascending order. If all lie below the price, findIndex gives -1 and the
  // middle moves past the end, which keeps the last three strikes: with 90, 100, 110 and a price
  // of 120 it is 3, and indexes 0 to 2 stay.
  const middle = above < 0 ? strikes.length : above;
  const shown = strikes
    .filter(
      ({ strike }, index) =>
        Math.abs(Math.log(strike / price)) <= reach ||
        (index >= middle - SHOWN_NEIGHBOURS && index < middle + SHOWN_NEIGHBOURS),
    )
    .map(({ strike }) => strike);
  // Without any strikes both ends fall back to the price.
  return [shown[0] ?? price, shown.at(-1) ?? price];
}

/**
 * The smile of one month as it travels: lists and records as JSON texts, in which strikes are written as in the
 * chain. What is not known yet is empty.
 */
export function expiryRecord(view: MarketView, series: OptionSeries): RawExpiryRecord {
  const { market, at } = view;
  const chain = market.chain(series, at);
  const { strikes, price, previousPrice } = chain;
  const points = (read: (pair: StrikeQuotes) => number) =>
    JSON.stringify(strikes.map((pair): Point => [pair.strike, read(pair)]));
  /** Prices that no volatility explains have no point. */
  const marketPoints = (read: (pair: StrikeQuotes) => number) =>
    JSON.stringify(
      strikes
        .map((pair): Point => [pair.strike, percent(read(pair))])
        .filter(([, volatility]) => volatility > 0),
    );
  const lots = (side: 'call' | 'put', read: (quote: OptionQuote) => number) =>
    JSON.stringify(Object.fromEntries(strikes.map((pair) => [pair.strike, read(pair[side])])));
  const held = (quote: OptionQuote) => quote.previousOpenInterest;
  // Negative when open interest has shrunk: 1200 now after 1500 gives -300.
  const added = (quote: OptionQuote) => quote.openInterest - quote.previousOpenInterest;
  const yesterday = previousClosing(view, series.product);
  const theoretical = points(({ call }) => shownVolatility(call));
  const { atmv, atmv_1d_pre, skew, ready_fit } = volatilityFigures(view, series);
  // Without a fit both forwards go out as empty text, not as the chain's prices.
  const isKnown = chain.fit !== 'none';
  return {
    display_strike: JSON.stringify(shownStrikes(chain)),
    theovol_tday: theoretical,
    theo_vol: theoretical,
    theovol_yday: JSON.stringify(
      smilePoints(
        view,
        series,
        yesterday,
        strikes.map(({ strike }) => strike),
      ),
    ),
    mktvol_tday_call_bid: marketPoints(({ call }) => call.bidVolatility),
    mktvol_tday_call_ask: marketPoints(({ call }) => call.askVolatility),
    mktvol_tday_put_bid: marketPoints(({ put }) => put.bidVolatility),
    mktvol_tday_put_ask: marketPoints(({ put }) => put.askVolatility),
    delta_tday_call: points(({ call }) => figure(call.delta)),
    delta_tday_put: points(({ put }) => figure(put.delta)),
    strike_poi_c: lots('call', held),
    strike_poi_p: lots('put', held),
    strike_oid_c: lots('call', added),
    strike_oid_p: lots('put', added),
    forward_td: isKnown ? price : '',
    forward_yd: isKnown ? previousPrice : '',
    atmvol_tday: atmv ?? '',
    atmvol_yday: atmv_1d_pre ?? '',
    rho_tday: skew ?? '',
    rho_yday: previousSkew(view, series) ?? '',
    ...interestTotals(view, series),
    is_ready_fit: String(ready_fit),
    days_to_expiry: daysLeft(series.expiry, at),
    expiry: series.exp,
    last_time: formatTime(chain.fit === 'ready' ? chain.time : market.fitTime(series, at), 'HH:mm:ss'),
    prior_date: dateText(market.tradingDayAt(yesterday, series.product)),
  };
}
