/*
 * Answers what options of a series cost at a moment, as a whole chain, as bare prices, or for one
 * option. Each public method first turns the moment into a situation, which holds the pricing, the
 * underlying's price and how much of its day's volume has been traded, and then derives its
 * figures from that. Quotes with volatilities and greeks build on the plain prices, so both agree
 * on bid, ask, last and volume. No result is kept here between calls; the collaborators given to
 * the constructor supply the data.
 */
import type { Moment } from '@/shared-core/clock';
import { locate } from '../calendar/sessions';
import { codeOfDay } from '../calendar/trading-days';
import type { Deviations } from '../events/deviations';
import { interestAfter } from '../futures/open-interest';
import { priceOf, type UnderlyingMarket } from '../futures/underlying-market';
import { uniformAt } from '../random-stream';
import { fitStateOf, isUnquoted } from './fits';
import { lotsAt, type OptionActivity, type OptionDay } from './option-activity';
import { OptionBooks } from './option-books';
import { OPTION_TYPES, type OptionPrices, optionVolatility, theoreticalTicks } from './option-prices';
import type { InterestTotal, OptionChain, OptionPrice, OptionQuote } from './option-quote';
import { ExerciseStyle, getOptionGreeks, OptionPricingCalculator } from './pricing';
import { type OptionSeries, optionCode, type Right } from './series';
import type { Situation } from './situation';
import type { StrikeGrids } from './strike-grids';

/** Shortly before an option ends, a tick more or less would mean any volatility at all. */
const HIGHEST_SOLUTION = 2;

/**
 * Laid over a priced option by #quote, so it must hold just the fields that OptionQuote adds; a
 * price or volume field here would overwrite the real figure with 0.
 */
const UNKNOWN = {
  theoretical: 0,
  volatility: 0,
  bidVolatility: 0,
  askVolatility: 0,
  delta: 0,
  gamma: 0,
  theta: 0,
  vega: 0,
};

/** How options are quoted and traded at a moment. */
export class OptionQuotes {
  readonly #prices: OptionPrices;
  readonly #underlyings: UnderlyingMarket;
  readonly #activity: OptionActivity;
  readonly #grids: StrikeGrids;
  readonly #deviations: Deviations;
  readonly #books: OptionBooks;

  constructor(
    prices: OptionPrices,
    underlyings: UnderlyingMarket,
    activity: OptionActivity,
    grids: StrikeGrids,
    deviations: Deviations,
  ) {
    this.#prices = prices;
    this.#underlyings = underlyings;
    this.#activity = activity;
    this.#grids = grids;
    this.#deviations = deviations;
    // Shares the prices, activity and grids used here, so that bids and asks come from the same
    // sources as last prices and volumes.
    this.#books = new OptionBooks(prices, activity, grids);
  }

  /**
   * Gathers what all strikes have in common, so that a chain computes it once and its calls and
   * puts belong to the same step.
   */
  #situationAt(series: OptionSeries, at: Moment): Situation {
    const moment = locate(series.product.sessions, at);
    const { day, minute } = moment;
    const { underlying } = series;
    const { volume, total } = this.#underlyings.dayOf(underlying, day);
    const { limits } = total;
    const progress = this.#underlyings.progressAt(underlying, moment);
    // Volumes run up over the day, so the entry of the minute before is what had been traded when
    // this one began. Minute 0 has no such entry and starts from 0.
    const before = minute === 0 ? 0 : volume[minute - 1]!;
    // With 4000 lots before this minute, 50 in it so far and 10000 in the whole day, shareBefore
    // is 0.4 and tradedShare 0.405. The limit is 1 at or above the upper limit, -1 at or below the
    // lower one, otherwise 0.
    return {
      pricing: this.#prices.pricingAt(series, day, minute),
      moment,
      price: priceOf(underlying.product, progress.close),
      tradedShare: (before + progress.lots) / total.volume,
      shareBefore: before / total.volume,
      deviation: this.#deviations.activeAt(series, day, minute),
      fit: fitStateOf(series, day, minute),
      limit: progress.close >= limits.upper ? 1 : progress.close <= limits.lower ? -1 : 0,
    };
  }

  chain(series: OptionSeries, at: Moment): OptionChain {
    const situation = this.#situationAt(series, at);
    const { pricing, moment, price } = situation;
    return {
      series,
      tradingDay: codeOfDay(moment.day),
      time: moment.time,
      isOpen: moment.isOpen,
      price,
      previousPrice: this.#underlyings.closeOf(series.underlying, moment.day - 1),
      years: pricing.years,
      rate: pricing.rate,
      smile: pricing.smile,
      fit: situation.fit,
      strikes: this.#grids.of(series, moment.day).map((strike) => ({
        strike,
        call: this.#quote(situation, 'C', strike),
        put: this.#quote(situation, 'P', strike),
      })),
    };
  }

  /** One option; nothing when the series has no such strike. */
  quote(series: OptionSeries, right: Right, strike: number, at: Moment): OptionQuote | undefined {
    const situation = this.#situationAt(series, at);
    return this.#isListed(situation, strike) ? this.#quote(situation, right, strike) : undefined;
  }

  /** All options without volatilities and greeks, which take most of the time. */
  prices(series: OptionSeries, at: Moment): OptionPrice[] {
    const situation = this.#situationAt(series, at);
    const strikes = this.#grids.of(series, situation.moment.day);
    return strikes.flatMap((strike) => [
      this.#price(situation, 'C', strike),
      this.#price(situation, 'P', strike),
    ]);
  }

  /** Lots open in all calls and in all puts. */
  interest(series: OptionSeries, at: Moment): Readonly<Record<Right, InterestTotal>> {
    const { moment, tradedShare } = this.#situationAt(series, at);
    const { C: calls, P: puts } = this.#activity.of(series, moment.day);
    // Counts open lots by the same rule as #price, from the share of the day's volume traded so
    // far. Without options both sums are 0.
    const totalOf = (options: readonly OptionDay[]) => ({
      now: options.reduce((sum, option) => sum + interestAfter(option, lotsAt(option, tradedShare)), 0),
      previous: options.reduce((sum, option) => sum + option.previousInterest, 0),
    });
    return { C: totalOf(calls), P: totalOf(puts) };
  }

  /** One option of these. */
  price(series: OptionSeries, right: Right, strike: number, at: Moment): OptionPrice | undefined {
    const situation = this.#situationAt(series, at);
    return this.#isListed(situation, strike) ? this.#price(situation, right, strike) : undefined;
  }

  /**
   * Looks in the grid of the moment's own day. The strike must equal a grid value exactly, as
   * includes does not round.
   */
  #isListed({ pricing: { series }, moment }: Situation, strike: number): boolean {
    return this.#grids.of(series, moment.day).includes(strike);
  }

  /** The last price before this minute; on a day without a trade so far the previous close. */
  #lastBefore({ pricing: { series, day, minute } }: Situation, right: Right, strike: number): number {
    // Ends one minute early because #price asks for this only while the option has not traded in
    // the running minute.
    const ticks = this.#prices.tradedTicks(series, right, strike, day, minute - 1);
    return ticks === undefined
      ? this.#prices.previousCloseOf(series, right, strike, day)
      : priceOf(series.terms, ticks);
  }

  #price(situation: Situation, right: Right, strike: number): OptionPrice {
    const { pricing, moment, price } = situation;
    const { series, day } = pricing;
    const toPremium = (ticks: number) => priceOf(series.terms, ticks);
    const { bid, ask } = this.#books.of(situation, right, strike);
    // The hash stays the same for one option throughout a minute. leanOf takes draws 0 and 1 from
    // it, so the ones below use other numbers to be independent of the lean.
    const { hash } = this.#prices.leanOf(pricing, right, strike);
    // Orders are changed every few seconds.
    const change = Math.floor(moment.step / 8);
    const activity = this.#activity.optionOf(series, right, strike, day);
    const volume = lotsAt(activity, situation.tradedShare);
    // The option has traded in this minute only if its own lots grew since the minute began; the
    // underlying's volume may rise without that.
    const isTrading = volume > lotsAt(activity, situation.shareBefore);
    // Between 42 and 58 percent of the lots. Of 100 lots, a draw of 0.5 puts 50 at the ask and 82
    // percent of the rest, 41, at the bid; the other 9 count for neither.
    const volumeAtAsk = Math.round(volume * (0.42 + 0.16 * uniformAt(hash, 2)));
    // Grows with the root of the option's volume: 400 gives 13, and a draw of 0.5 makes that 13 *
    // 0.7, rounded up to 10 lots. Rounding up keeps at least one lot on a side that has a price.
    const size = 1 + 0.6 * Math.sqrt(activity.volume);
    return {
      code: optionCode(series, right, strike),
      right,
      strike,
      bid: toPremium(bid),
      ask: toPremium(ask),
      last: isTrading
        ? toPremium(this.#prices.lastTicks(pricing, right, strike, price))
        : this.#lastBefore(situation, right, strike),
      previousClose: this.#prices.previousCloseOf(series, right, strike, day),
      bidVolume: bid === 0 ? 0 : Math.ceil(size * (0.2 + uniformAt(hash, 10 + change))),
      askVolume: ask === 0 ? 0 : Math.ceil(size * (0.2 + uniformAt(hash, 200 + change))),
      volume,
      openInterest: interestAfter(activity, volume),
      previousOpenInterest: activity.previousInterest,
      volumeAtAsk,
      volumeAtBid: Math.round((volume - volumeAtAsk) * 0.82),
    };
  }

  #quote(situation: Situation, right: Right, strike: number): OptionQuote {
    const { pricing, price } = situation;
    const { series, years, rate, dividend } = pricing;
    const quoted = this.#price(situation, right, strike);
    // Tested after pricing, so that an option without a volatility still shows its bid, ask, last
    // and volumes.
    if (situation.fit === 'none' || isUnquoted(series, this.#grids.of(series, pricing.day), strike)) {
      return { ...quoted, ...UNKNOWN };
    }
    const type = OPTION_TYPES[right];
    const style = ExerciseStyle.European;
    // Finds the volatility that explains a bid or ask. A premium of 0 means that side is empty, so
    // there is nothing to solve. A result of 1.8 is kept, while 2.5 becomes 0, and so does NaN,
    // since it fails the comparison.
    const solve = (premium: number) => {
      if (premium === 0) return 0;
      const { getIv } = OptionPricingCalculator;
      const solved = getIv(type, style, premium, price, strike, years, rate, dividend);
      return solved <= HIGHEST_SOLUTION ? solved : 0;
    };
    const volatility = optionVolatility(pricing, strike, price);
    // Takes the remaining time in days, unlike getIv above, which gets years: 0.1 years go in as
    // 36.5.
    const greeks = getOptionGreeks(type, style, price, strike, 365 * years, volatility, rate, dividend);
    return {
      ...quoted,
      theoretical: priceOf(series.terms, theoreticalTicks(pricing, right, strike, price)),
      volatility,
      bidVolatility: solve(quoted.bid),
      askVolatility: solve(quoted.ask),
      delta: greeks.delta,
      gamma: greeks.gamma,
      theta: greeks.theta,
      vega: greeks.vega,
    };
  }
}
