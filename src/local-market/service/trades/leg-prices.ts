/*
 * Prices the legs of a saved trade, either as they stand at the view's moment or as they stood
 * when the trade expired. Both paths first resolve the legs to instruments, then price them one by
 * one and key the results by symbol. Legs that cannot be resolved or priced are missing from the
 * result instead of failing it, so callers must expect gaps. Two legs with the same symbol share
 * one entry.
 */
import type { LegPriceRecord, LegPrices } from '@/http/trades/trades-contract';
import { expiryInstant } from '@/shared-core/instruments/days-to-expiry';
import type { ExpiredPriceMap } from '@/strategy-core/trades/trade-metrics';
import type { SavedTrade } from '@/strategy-core/trades/trade-types';
// Not from the folder's index, which loads the whole strategy engine.
import { getTradeItems } from '@/strategy-core/trades/trade-types';
import { figure } from '../figures';
import type { MarketView } from '../market-view';
import { findInstrument, type Instrument, isOption } from '../names';
import { greeksRecord } from '../options/quote-records';

interface Leg {
  /** The key of the leg's prices. */
  symbol: string;
  instrument: Instrument;
}

function legsOf(view: MarketView, trade: Pick<SavedTrade, 'strategy'>): Leg[] {
  return getTradeItems(trade).flatMap(({ symbol, instr }) => {
    const instrument = findInstrument(view, instr ?? '');
    return symbol && instrument ? [{ symbol, instrument }] : [];
  });
}

function currentPrice({ market, at }: MarketView, instrument: Instrument): LegPriceRecord | undefined {
  if (!isOption(instrument)) {
    // An instrument that is no option moves one for one with itself: delta 1, other greeks 0, and
    // its own last price as forward. An empty side of the book gives null.
    const { last, asks, bids } = market.quote(instrument, at);
    return {
      last,
      mask: asks[0]?.price ?? null,
      mbid: bids[0]?.price ?? null,
      fwd: last,
      delta: 1,
      gamma: 0,
      vega: 0,
      theta: 0,
    };
  }
  const { series, right, strike } = instrument;
  // The comparison is strict: at the very instant of expiry an option has no current price any
  // more.
  const quote = at < series.expiry ? market.option(series, right, strike, at) : undefined;
  if (!quote) return undefined;
  const price = market.lastPrice(series.underlying, at);
  const { last, mask, mbid, fwd, delta, gamma, vega, theta } = greeksRecord(quote, price);
  return { last, mask, mbid, fwd, delta, gamma, vega, theta };
}

/** The prices of a trade's legs now, by their symbols. */
export function currentPrices(view: MarketView, trade: Pick<SavedTrade, 'strategy'>): LegPrices {
  const prices = legsOf(view, trade).flatMap(({ symbol, instrument }) => {
    const price = currentPrice(view, instrument);
    return price ? [[symbol, price] as const] : [];
  });
  return Object.fromEntries(prices);
}

/** What a leg was worth at a moment; an option that ended by then is worth what exercising it brought. */
function valueAt({ market }: MarketView, instrument: Instrument, then: number): number | undefined {
  if (!isOption(instrument)) return market.lastPrice(instrument, then);
  const { series, right, strike } = instrument;
  // Before its expiry an option is worth its last price at that moment, which covers legs that
  // outlive the trade.
  if (then < series.expiry) return market.option(series, right, strike, then)?.last;
  // From expiry on, the underlying's close on the expiry day decides.
  const settlement = market.closeOn(series.underlying, series.expDate);
  if (settlement === undefined) return undefined;
  // With strike 100 and a settlement of 104, the call is worth 4 and the put 0, because the
  // difference of -4 is cut off at zero.
  return figure(Math.max(0, right === 'C' ? settlement - strike : strike - settlement));
}

/** The values of a trade's legs when it expired; nothing while it runs. */
export function expiredPrices(
  view: MarketView,
  trade: Pick<SavedTrade, 'strategy' | 'expiration'>,
): ExpiredPriceMap {
  const end = expiryInstant(trade.expiration ?? '');
  // Written as a negation so that an end of NaN also counts as not expired; every comparison with
  // NaN is false.
  if (!(end <= view.at)) return {};
  const values = legsOf(view, trade).flatMap(({ symbol, instrument }) => {
    const value = valueAt(view, instrument, end);
    // Tested against undefined, not for truth: an option that ended worthless has the value 0 and
    // must stay in.
    return value === undefined ? [] : [[symbol, value] as const];
  });
  return Object.fromEntries(values);
}
