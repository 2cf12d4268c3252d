import type { OptionQuoteDto } from '@/shared-core/quotes/market-dto';
import type { OptionQuote } from '../../market/options/option-quote';
import { changeSince, figure, percent } from '../figures';

/** Stands for a volatility that nobody knows. */
export const NO_VOLATILITY = 100;

/** What the options ask for, in percent. */
export const shownVolatility = ({ volatility }: Pick<OptionQuote, 'volatility'>): number =>
  volatility > 0 ? percent(volatility) : NO_VOLATILITY;

/** An option as the market data object carries it; `price` is the underlying's. */
export function quoteRecord(quote: OptionQuote, price: number) {
  return {
    a: quote.ask,
    b: quote.bid,
    l: quote.last,
    c: changeSince(quote.previousClose, quote.last),
    t: quote.theoretical,
    iv: shownVolatility(quote),
    iv_bid: percent(quote.bidVolatility),
    iv_ask: percent(quote.askVolatility),
    o: quote.openInterest,
    p: quote.previousClose,
    f: price,
    v: quote.volume,
    de: figure(quote.delta),
    ga: figure(quote.gamma),
    th: figure(quote.theta),
    ve: figure(quote.vega),
    cc: quote.code,
  } satisfies OptionQuoteDto;
}

/** The same under the long names of live records. */
export function greeksRecord(quote: OptionQuote, price: number) {
  const { a, b, l, c, t, o, p, f, v, de, ga, th, ve, cc, ...volatilities } = quoteRecord(quote, price);
  return {
    ...volatilities,
    mask: a,
    mbid: b,
    last: l,
    ctn: c,
    theo: t,
    openInterest: o,
    prev: p,
    fwd: f,
    volume: v,
    delta: de,
    gamma: ga,
    theta: th,
    vega: ve,
    contract_code: cc,
  };
}
