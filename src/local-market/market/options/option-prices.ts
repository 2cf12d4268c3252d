import { type MarketMoment, STEPS_PER_MINUTE, sessionsOf } from '../calendar/sessions';
import type { DayNumber } from '../calendar/trading-days';
import { priceOf, type UnderlyingMarket } from '../futures/underlying-market';
import type { MinuteTable, TickBar } from '../history/minute-table';
import { hashOf, type Key, uniformAt } from '../random-stream';
import { keepRecent } from '../recent';
import { lastTradedMinute, lotsAt, type OptionActivity } from './option-activity';
import { createOptionDay, createOptionMinute, type OptionDayFrame } from './option-days';
import { OptionPricingCalculator, OptionType } from './pricing';
import { rateFor } from './rates';
import type { OptionSeries, Right } from './series';
import { type Smile, volatilityAt } from './smile';
import type { StrikeGrids } from './strike-grids';
import type { VolatilityMarket } from './volatility-market';

/** What all options of a series share during one minute. */
export interface Pricing {
  series: OptionSeries;
  day: DayNumber;
  minute: number;
  years: number;
  rate: number;
  dividend: number;
  smile: Smile;
}

export const OPTION_TYPES = { C: OptionType.Call, P: OptionType.Put } as const;

export function optionVolatility({ smile, years }: Pricing, strike: number, price: number): number {
  return volatilityAt(smile, price, strike, Math.max(years, 1e-6));
}

function optionValue(pricing: Pricing, right: Right, strike: number, price: number): number {
  const { years, rate, dividend } = pricing;
  const volatility = optionVolatility(pricing, strike, price);
  const { europeanModel } = OptionPricingCalculator;
  return europeanModel.getPrice(OPTION_TYPES[right], price, strike, years, rate, volatility, dividend);
}

/** In ticks of the premium, at least one. */
export function theoreticalTicks(pricing: Pricing, right: Right, strike: number, price: number): number {
  return Math.max(1, Math.round(optionValue(pricing, right, strike, price) / pricing.series.terms.tick));
}

/** What options cost and have cost, made from the underlying's price and the smile of each minute. */
export class OptionPrices {
  readonly #seed: Key;
  readonly #underlyings: UnderlyingMarket;
  readonly #volatilities: VolatilityMarket;
  readonly #activity: OptionActivity;
  readonly #grids: StrikeGrids;
  readonly #days = new Map<string, MinuteTable>();
  readonly #closes = new Map<string, Readonly<Record<Right, readonly number[]>>>();

  constructor(
    seed: Key,
    underlyings: UnderlyingMarket,
    volatilities: VolatilityMarket,
    activity: OptionActivity,
    grids: StrikeGrids,
  ) {
    this.#seed = seed;
    this.#underlyings = underlyings;
    this.#volatilities = volatilities;
    this.#activity = activity;
    this.#grids = grids;
  }

  pricingAt(series: OptionSeries, day: DayNumber, minute: number): Pricing {
    const years = this.#volatilities.yearsLeft(series, day, minute);
    const rate = rateFor(years);
    const dividend = series.product.isFund ? 0 : rate;
    return { series, day, minute, years, rate, dividend, smile: this.#volatilities.at(series, day, minute) };
  }

  /** Where the trades of a minute stand against the theoretical price: on one side of it, or right there. */
  leanOf({ series, day, minute }: Pricing, right: Right, strike: number) {
    const hash = hashOf(this.#seed, series.id, right, strike, day, minute);
    const side = uniformAt(hash, 0) < 0.5 ? 1 : -1;
    return { hash, side, traded: uniformAt(hash, 1) < 0.5 ? side : 0 };
  }

  /**
   * The price of a trade in ticks for a price of the underlying. Within a minute it only ever rises or only ever falls
   * with the underlying, so that the extremes of the one are the extremes of the other.
   */
  lastTicks(pricing: Pricing, right: Right, strike: number, price: number): number {
    return Math.max(
      1,
      theoreticalTicks(pricing, right, strike, price) + this.leanOf(pricing, right, strike).traded,
    );
  }

  /** The price of the last trade of a day up to the end of a minute, in ticks; nothing before the first one. */
  tradedTicks(
    series: OptionSeries,
    right: Right,
    strike: number,
    day: DayNumber,
    until: number,
  ): number | undefined {
    const underlying = this.#underlyings.dayOf(series.underlying, day);
    const option = this.#activity.optionOf(series, right, strike, day);
    const minute = lastTradedMinute(option, underlying, until);
    if (minute === undefined) return undefined;
    const price = priceOf(series.product, underlying.close[minute]!);
    return this.lastTicks(this.pricingAt(series, day, minute), right, strike, price);
  }

  /** The last price of the trading day before, for an option of that day; the settlement when nobody traded it. */
  previousCloseOf(series: OptionSeries, right: Right, strike: number, day: DayNumber): number {
    const key = `${series.id}:${day}`;
    const strikes = this.#grids.of(series, day);
    let closes = this.#closes.get(key);
    if (!closes) {
      const before = day - 1;
      const lastMinute = sessionsOf(series.product.sessions, before).minutes - 1;
      const pricing = this.pricingAt(series, before, lastMinute);
      const price = this.#underlyings.closeOf(series.underlying, before);
      const side = (of: Right) =>
        strikes.map(
          (each) =>
            this.tradedTicks(series, of, each, before, lastMinute) ??
            this.lastTicks(pricing, of, each, price),
        );
      closes = { C: side('C'), P: side('P') };
      keepRecent(this.#closes, key, closes, 1500);
    }
    return priceOf(series.terms, closes[right][strikes.indexOf(strike)] ?? 0);
  }

  #frameOf(series: OptionSeries, right: Right, strike: number, day: DayNumber): OptionDayFrame {
    const pricings: Pricing[] = [];
    const option = this.#activity.optionOf(series, right, strike, day);
    return {
      isCall: right === 'C',
      underlying: this.#underlyings.dayOf(series.underlying, day),
      premium: (minute, underlyingTicks) => {
        pricings[minute] ??= this.pricingAt(series, day, minute);
        return this.lastTicks(pricings[minute], right, strike, priceOf(series.product, underlyingTicks));
      },
      lotsAt: (share) => lotsAt(option, share),
    };
  }

  /** A trading day of one option, minute by minute. */
  dayOf(series: OptionSeries, right: Right, strike: number, day: DayNumber): MinuteTable {
    const key = `${series.id}:${right}:${strike}:${day}`;
    let table = this.#days.get(key);
    if (!table) {
      table = createOptionDay(this.#frameOf(series, right, strike, day));
      keepRecent(this.#days, key, table, 300);
    }
    return table;
  }

  /** The first price of a running day; nothing before the first trade. */
  openAt(series: OptionSeries, right: Right, strike: number, moment: MarketMoment): number | undefined {
    const { underlying, premium, lotsAt } = this.#frameOf(series, right, strike, moment.day);
    const total = underlying.volume[underlying.volume.length - 1]!;
    for (let minute = 0; minute <= moment.minute; minute++) {
      if (lotsAt(underlying.volume[minute]! / total) > 0) {
        return priceOf(series.terms, premium(minute, underlying.open[minute]!));
      }
    }
    return undefined;
  }

  /** One option's minute, as far as it has come. */
  progressAt(series: OptionSeries, right: Right, strike: number, moment: MarketMoment): TickBar {
    const frame = this.#frameOf(series, right, strike, moment.day);
    return createOptionMinute(frame, moment.minute, this.#underlyings.progressAt(series.underlying, moment));
  }

  /** The share of the underlying's volume that has been traded by the end of a minute; 0 before the first one. */
  tradedShare({ underlying }: OptionSeries, day: DayNumber, minute: number): number {
    const { volume, total } = this.#underlyings.dayOf(underlying, day);
    return (volume[minute] ?? 0) / total.volume;
  }

  /** A finished minute of one option. */
  minuteOf(series: OptionSeries, right: Right, strike: number, day: DayNumber, minute: number): TickBar {
    const step = STEPS_PER_MINUTE - 1;
    return this.progressAt(series, right, strike, { day, minute, step, isOpen: true, time: 0 });
  }
}
