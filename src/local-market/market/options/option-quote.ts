import type { FitState } from './fits';
import type { OptionSeries, Right } from './series';
import type { Smile } from './smile';

/** How an option stands in its order book. */
export interface OptionPrice {
  /** The exchange's contract code. */
  code: string;
  right: Right;
  strike: number;
  /** 0 while nobody buys. */
  bid: number;
  /** 0 while nobody sells. */
  ask: number;
  last: number;
  previousClose: number;
  bidVolume: number;
  askVolume: number;
  /** Lots since the trading day began. */
  volume: number;
  openInterest: number;
  previousOpenInterest: number;
  /** How many of the day's lots were sold at the bid, bought at the ask. */
  volumeAtBid: number;
  volumeAtAsk: number;
}

/** All but the prices is 0 for an option whose volatility is unknown. */
export interface OptionQuote extends OptionPrice {
  theoretical: number;
  /** As fractions a year; 0 where a price has none. */
  volatility: number;
  bidVolatility: number;
  askVolatility: number;
  /** Per unit of the underlying: vega per volatility point, theta per day. */
  delta: number;
  gamma: number;
  theta: number;
  vega: number;
}

export interface StrikeQuotes {
  strike: number;
  call: OptionQuote;
  put: OptionQuote;
}

/** Lots open now, and at the end of the trading day before. */
export interface InterestTotal {
  now: number;
  previous: number;
}

/** One month's options at one moment. */
export interface OptionChain {
  series: OptionSeries;
  tradingDay: string;
  /** The instant that the figures belong to. */
  time: number;
  isOpen: boolean;
  /** Last price of the underlying, and its previous close. */
  price: number;
  previousPrice: number;
  /** Years until the options end. */
  years: number;
  rate: number;
  smile: Smile;
  fit: FitState;
  strikes: StrikeQuotes[];
}
