import { DAY_MS, HOUR_MS } from '@/shared-core/clock';
// Not from the folder's index, which loads the whole strategy engine.
import { OptionPricingCalculator } from '@/strategy-core/pricing/option-pricing-calculator';
import { OptionType } from '@/strategy-core/pricing/option-types';
import type { OptionChain, OptionQuote } from '../../market/options/option-quote';

export type Moneyness = 'atm' | 'otm' | 'itm';

/** What a contract's price holds beyond the value of exercising it, and how that melts. Yuan a contract. */
export interface ContractValue {
  quote: OptionQuote;
  moneyness: Moneyness;
  issues: string[];
  timeValue: number;
  decayHour: number;
  decayDay: number;
}

const YEAR_MS = 365 * DAY_MS;
/** A gap between bid and ask that is this much of the price tells little about it. */
const WIDE_SPREAD = 0.3;

function timeValueAt(
  { price, rate }: OptionChain,
  { right, strike, volatility }: OptionQuote,
  years: number,
) {
  const { europeanModel } = OptionPricingCalculator;
  const type = right === 'C' ? OptionType.Call : OptionType.Put;
  if (years <= 0 || volatility === 0) return 0;
  const value = europeanModel.getPrice(type, price, strike, years, rate, volatility, rate);
  const exercised = Math.max(0, right === 'C' ? price - strike : strike - price);
  return Math.max(0, value - exercised * Math.exp(-rate * years));
}

function issuesOf({ bid, ask, bidVolatility, askVolatility }: OptionQuote, timeValue: number): string[] {
  if (bid === 0 || ask === 0) return ['invalid_bid_ask'];
  const spread = ask - bid;
  return [
    spread > (WIDE_SPREAD * (ask + bid)) / 2 && 'wide_spread',
    timeValue < spread && 'time_value_below_spread',
    bidVolatility === 0 && askVolatility === 0 && 'iv_unidentifiable_at_intrinsic',
  ].filter((issue) => issue !== false);
}

/** The values of all contracts of a month, calls before puts. */
export function contractValues(chain: OptionChain): ContractValue[] {
  const { strikes, price, years, series } = chain;
  const { multiplier } = series.terms;
  const nearest = strikes.reduce(
    (near, { strike }) => (Math.abs(strike - price) < Math.abs(near - price) ? strike : near),
    0,
  );
  const quotes = [...strikes.map(({ call }) => call), ...strikes.map(({ put }) => put)];
  return quotes.map((quote) => {
    const isOut = quote.right === 'C' ? quote.strike > price : quote.strike < price;
    const timeValue = timeValueAt(chain, quote, years);
    const decayAfter = (ms: number) =>
      (timeValue - timeValueAt(chain, quote, years - ms / YEAR_MS)) * multiplier;
    return {
      quote,
      moneyness: quote.strike === nearest ? 'atm' : isOut ? 'otm' : 'itm',
      issues: issuesOf(quote, timeValue),
      timeValue: timeValue * multiplier,
      decayHour: decayAfter(HOUR_MS),
      decayDay: decayAfter(DAY_MS),
    };
  });
}
