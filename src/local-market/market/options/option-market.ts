import type { Moment } from '@/shared-core/clock';
import { ExerciseStyle, getOptionGreeks, OptionPricingCalculator, OptionType } from '@/strategy-core';
import { locate, type MarketMoment, STEPS_PER_MINUTE, sessionsOf } from '../calendar/sessions';
import { codeOfDay, type DayNumber } from '../calendar/trading-days';
import type { Deviations } from '../events/deviations';
import { priceOf, type UnderlyingMarket } from '../futures/underlying-market';
import type { MinuteTable, TickBar } from '../history/minute-table';
import { hashOf, type Key, uniformAt } from '../random';
import { keepRecent } from '../recent';
import type { OptionActivity } from './option-activity';
import { createOptionDay, createOptionMinute, type OptionDayFrame } from './option-days';
import { rateFor } from './rates';
import { type OptionSeries, optionCode, type Right } from './series';
import { type Smile, volatilityAt } from './smile';
import type { StrikeGrids } from './strikes';
import type { VolatilityMarket } from './volatility-market';

export interface OptionQuote {
  /** The exchange's contract code. */
  code: string;
  right: Right;
  strike: number;
  bid: number;
  ask: number;
  last: number;
  theoretical: number;
  previousClose: number;
  bidVolume: number;
  askVolume: number;
  /** Lots since the trading day began, and how many of them were sold at the bid, bought at the ask. */
  volume: number;
  volumeAtBid: number;
  volumeAtAsk: number;
  openInterest: number;
  previousOpenInterest: number;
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
  strikes: StrikeQuotes[];
}

/** What all options of a series share during one minute. */
interface Pricing {
  series: OptionSeries;
  years: number;
  rate: number;
  dividend: number;
  smile: Smile;
}

/** A moment of a series, with what is worked out once for all its options. */
interface Situation {
  pricing: Pricing;
  moment: MarketMoment;
  /** Last price of the underlying. */
  price: number;
  /** Share of the underlying's volume of the day that has been traded. */
  tradedShare: number;
}

const TYPES = { C: OptionType.Call, P: OptionType.Put } as const;

/** Prices and quotes of options, all made from the underlying's last price and the smile of the minute. */
export class OptionMarket {
  readonly #seed: Key;
  readonly #underlyings: UnderlyingMarket;
  readonly #volatilities: VolatilityMarket;
  readonly #activity: OptionActivity;
  readonly #grids: StrikeGrids;
  readonly #deviations: Deviations;
  readonly #tables = new Map<string, MinuteTable>();
  readonly #closes = new Map<string, Readonly<Record<Right, readonly number[]>>>();

  constructor(
    seed: Key,
    underlyings: UnderlyingMarket,
    volatilities: VolatilityMarket,
    activity: OptionActivity,
    grids: StrikeGrids,
    deviations: Deviations,
  ) {
    this.#seed = seed;
    this.#underlyings = underlyings;
    this.#volatilities = volatilities;
    this.#activity = activity;
    this.#grids = grids;
    this.#deviations = deviations;
  }

  #pricingAt(series: OptionSeries, day: DayNumber, minute: number): Pricing {
    const years = this.#volatilities.yearsLeft(series, day, minute);
    const rate = rateFor(years);
    const dividend = series.product.isFund ? 0 : rate;
    return { series, years, rate, dividend, smile: this.#volatilities.at(series, day, minute) };
  }

  #valueOf({ years, rate, dividend, smile }: Pricing, right: Right, strike: number, price: number): number {
    const volatility = volatilityAt(smile, price, strike, Math.max(years, 1e-6));
    const { europeanModel } = OptionPricingCalculator;
    return europeanModel.getPrice(TYPES[right], price, strike, years, rate, volatility, dividend);
  }

  /** In ticks of the premium, at least one. */
  #theoreticalTicks(pricing: Pricing, right: Right, strike: number, price: number): number {
    return Math.max(1, Math.round(this.#valueOf(pricing, right, strike, price) / pricing.series.terms.tick));
  }

  /** Where the trades of a minute stand against the theoretical price: on one side of it, or right there. */
  #lean(series: OptionSeries, day: DayNumber, minute: number, right: Right, strike: number) {
    const hash = hashOf(this.#seed, series.id, right, strike, day, minute);
    const side = uniformAt(hash, 0) < 0.5 ? 1 : -1;
    return { hash, side, traded: uniformAt(hash, 1) < 0.5 ? side : 0 };
  }

  /**
   * The last price in ticks for a price of the underlying. Within a minute it only ever rises or only ever falls
   * with the underlying, so that the extremes of the one are the extremes of the other.
   */
  #lastTicks(pricing: Pricing, day: DayNumber, minute: number, right: Right, strike: number, price: number) {
    const { traded } = this.#lean(pricing.series, day, minute, right, strike);
    return Math.max(1, this.#theoreticalTicks(pricing, right, strike, price) + traded);
  }

  /** The last prices of a whole trading day, in ticks, in the order of the next day's strikes. */
  #closesBefore(series: OptionSeries, day: DayNumber): Readonly<Record<Right, readonly number[]>> {
    const key = `${series.id}:${day}`;
    let closes = this.#closes.get(key);
    if (!closes) {
      const before = day - 1;
      const minute = sessionsOf(series.product.sessions, before).minutes - 1;
      const pricing = this.#pricingAt(series, before, minute);
      const price = this.#underlyings.closeOf(series.underlying, before);
      const side = (right: Right) =>
        this.#grids
          .of(series, day)
          .map((strike) => this.#lastTicks(pricing, before, minute, right, strike, price));
      closes = { C: side('C'), P: side('P') };
      keepRecent(this.#closes, key, closes, 1500);
    }
    return closes;
  }

  #situationAt(series: OptionSeries, at: Moment): Situation {
    const moment = locate(series.product.sessions, at);
    const { day, minute } = moment;
    const { underlying } = series;
    const { volume, total } = this.#underlyings.dayOf(underlying, day);
    const progress = this.#underlyings.progressAt(underlying, moment);
    const before = minute === 0 ? 0 : volume[minute - 1]!;
    return {
      pricing: this.#pricingAt(series, day, minute),
      moment,
      price: priceOf(underlying.product, progress.close),
      tradedShare: (before + progress.lots) / total.volume,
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
      strikes: this.#grids.of(series, moment.day).map((strike, index) => ({
        strike,
        call: this.#quote(situation, 'C', index),
        put: this.#quote(situation, 'P', index),
      })),
    };
  }

  /** One option; nothing when the series has no such strike. */
  quote(series: OptionSeries, right: Right, strike: number, at: Moment): OptionQuote | undefined {
    const situation = this.#situationAt(series, at);
    const index = this.#grids.of(series, situation.moment.day).indexOf(strike);
    return index < 0 ? undefined : this.#quote(situation, right, index);
  }

  /** Bid and ask in ticks as the market makers mean them. */
  #usualSpread({ pricing, moment, price }: Situation, right: Right, index: number) {
    const { series } = pricing;
    const { day, minute } = moment;
    const strike = this.#grids.of(series, day)[index]!;
    const ticks = this.#theoreticalTicks(pricing, right, strike, price);
    const dayVolume = this.#activity.of(series, day)[right].volume[index]!;
    const width = 1 + Math.floor(ticks * (0.006 + 0.03 / Math.sqrt(1 + dayVolume)));
    const wide = Math.ceil(width / 2);
    const { side } = this.#lean(series, day, minute, right, strike);
    const bid = Math.max(1, ticks - (side < 0 ? wide : width - wide));
    return { ticks, bid, ask: Math.max(bid + 1, ticks + (side < 0 ? width - wide : wide)) };
  }

  /** The quote as it stands, which in a deviation is off on one side. */
  #spread(situation: Situation, right: Right, index: number) {
    const spread = this.#usualSpread(situation, right, index);
    const { moment, price } = situation;
    const { series } = situation.pricing;
    const deviation = this.#deviations.activeAt(series, moment.day, moment.minute);
    const strikes = this.#grids.of(series, moment.day);
    const stray = deviation?.strayLeg;
    if (!deviation || !stray || stray.right !== right || stray.strike !== strikes[index]) return spread;
    if (deviation.kind === 'single_leg_intrinsic') {
      const intrinsic = Math.abs(price - stray.strike) / series.terms.tick;
      const ask = Math.max(2, Math.min(spread.ask, Math.floor(intrinsic) - deviation.ticks));
      return { ...spread, ask, bid: Math.min(spread.bid, ask - 1) };
    }
    const others = deviation.legs.filter((leg) => leg !== stray);
    const cost = others.reduce((sum, leg) => {
      return sum + this.#usualSpread(situation, right, strikes.indexOf(leg.strike)).ask;
    }, 0);
    const bid = Math.max(spread.bid, Math.floor(cost / stray.quantity) + deviation.ticks);
    return { ...spread, bid, ask: Math.max(spread.ask, bid + 1) };
  }

  #quote(situation: Situation, right: Right, index: number): OptionQuote {
    const { pricing, moment, price } = situation;
    const { series, years, rate, dividend, smile } = pricing;
    const { day, minute, step } = moment;
    const { terms } = series;
    const strike = this.#grids.of(series, day)[index]!;
    const type = TYPES[right];
    const style = ExerciseStyle.European;
    const toPremium = (ticks: number) => priceOf(terms, ticks);

    const { ticks, bid, ask } = this.#spread(situation, right, index);
    const solve = (premium: number) => {
      const solved = OptionPricingCalculator.getIv(
        type,
        style,
        premium,
        price,
        strike,
        years,
        rate,
        dividend,
      );
      return Number.isFinite(solved) ? solved : 0;
    };
    const volatility = volatilityAt(smile, price, strike, Math.max(years, 1e-6));
    const days = years * 365;
    const value = this.#valueOf(pricing, right, strike, price);
    const greeks = getOptionGreeks(type, style, price, strike, days, volatility, rate, dividend, value);

    const { hash, traded } = this.#lean(series, day, minute, right, strike);
    const activity = this.#activity.of(series, day)[right];
    const volume = this.#lotsAt(series, day, right, index)(situation.tradedShare);
    const volumeAtAsk = Math.round(volume * (0.42 + 0.16 * uniformAt(hash, 2)));
    const size = 1 + Math.sqrt(activity.volume[index]!) * 0.6;
    return {
      code: optionCode(series, right, strike),
      right,
      strike,
      bid: toPremium(bid),
      ask: toPremium(ask),
      last: toPremium(Math.max(1, ticks + traded)),
      theoretical: toPremium(ticks),
      previousClose: toPremium(this.#closesBefore(series, day)[right][index]!),
      bidVolume: Math.ceil(size * (0.2 + uniformAt(hash, 10 + step))),
      askVolume: Math.ceil(size * (0.2 + uniformAt(hash, 200 + step))),
      volume,
      volumeAtAsk,
      volumeAtBid: Math.round((volume - volumeAtAsk) * 0.82),
      openInterest: this.interestAt(series, right, strike, day, minute),
      previousOpenInterest: activity.previousInterest[index]!,
      volatility,
      bidVolatility: solve(toPremium(bid)),
      askVolatility: solve(toPremium(ask)),
      delta: greeks.delta,
      gamma: greeks.gamma,
      theta: greeks.theta,
      vega: greeks.vega,
    };
  }

  /** Options trade when their underlying does, each a little earlier or later in the day. */
  #lotsAt(series: OptionSeries, day: DayNumber, right: Right, index: number): (share: number) => number {
    const lots = this.#activity.of(series, day)[right].volume[index]!;
    const lag = 0.75 + 0.6 * uniformAt(hashOf(series.id, right, index), day);
    return (share) => Math.floor(lots * share ** lag);
  }

  #dayFrame(series: OptionSeries, right: Right, strike: number, day: DayNumber): OptionDayFrame {
    const pricings: Pricing[] = [];
    return {
      day,
      isCall: right === 'C',
      underlying: this.#underlyings.dayOf(series.underlying, day),
      premium: (minute, underlyingTicks) => {
        pricings[minute] ??= this.#pricingAt(series, day, minute);
        const price = priceOf(series.product, underlyingTicks);
        return this.#lastTicks(pricings[minute], day, minute, right, strike, price);
      },
      lotsAt: this.#lotsAt(series, day, right, this.#grids.of(series, day).indexOf(strike)),
    };
  }

  /** A trading day of one option, minute by minute. */
  dayOf(series: OptionSeries, right: Right, strike: number, day: DayNumber): MinuteTable {
    const key = `${series.id}:${right}:${strike}:${day}`;
    let table = this.#tables.get(key);
    if (!table) {
      table = createOptionDay(this.#dayFrame(series, right, strike, day));
      keepRecent(this.#tables, key, table, 300);
    }
    return table;
  }

  /** One option's minute, as far as it has come. */
  progressAt(series: OptionSeries, right: Right, strike: number, moment: MarketMoment): TickBar {
    const frame = this.#dayFrame(series, right, strike, moment.day);
    return createOptionMinute(frame, moment.minute, this.#underlyings.progressAt(series.underlying, moment));
  }

  /** A finished minute of one option. */
  minuteOf(series: OptionSeries, right: Right, strike: number, day: DayNumber, minute: number): TickBar {
    const step = STEPS_PER_MINUTE - 1;
    return this.progressAt(series, right, strike, { day, minute, step, isOpen: true, time: 0 });
  }

  previousCloseOf(series: OptionSeries, right: Right, strike: number, day: DayNumber): number {
    const index = this.#grids.of(series, day).indexOf(strike);
    return priceOf(series.terms, this.#closesBefore(series, day)[right][index] ?? 0);
  }

  /** Lots open at the end of a minute. */
  interestAt(series: OptionSeries, right: Right, strike: number, day: DayNumber, minute: number): number {
    const { previousInterest, interest } = this.#activity.of(series, day)[right];
    const index = this.#grids.of(series, day).indexOf(strike);
    const [before, after] = [previousInterest[index] ?? 0, interest[index] ?? 0];
    const { minutes } = sessionsOf(series.product.sessions, day);
    return Math.round(before + ((after - before) * (minute + 1)) / minutes);
  }
}
