import type { Moment } from '@/shared-core/clock';
import { HOLIDAYS } from './calendar/holidays';
import {
  type DaySessions,
  locate,
  type MarketMoment,
  SESSION_STRINGS,
  sessionsOf,
  startOfMinute,
} from './calendar/sessions';
import { codeOfDay, dayOfCode } from './calendar/trading-days';
import { EXCHANGES } from './catalogue/exchanges';
import { findProduct, PRODUCTS, type Product } from './catalogue/products';
import { type Deviation, Deviations } from './events/deviations';
import { type NotableTrade, NotableTrades } from './events/notable-trades';
import { isListed, type Underlying, underlyingsOf } from './futures/contracts';
import { DayBars } from './futures/day-bars';
import { activityOf } from './futures/open-interest';
import { type TradingSummary, UnderlyingMarket, type UnderlyingQuote } from './futures/underlying-market';
import { type PriceBar, priceBars, type Resolution, type TimeSpan } from './history/price-history';
import { optionSource, underlyingSource } from './history/price-sources';
import { type FitState, fitStateOf, fittedMinute, isUnquoted } from './options/fits';
import { OptionActivity } from './options/option-activity';
import { OptionPrices } from './options/option-prices';
import type { InterestTotal, OptionChain, OptionPrice, OptionQuote } from './options/option-quote';
import { OptionQuotes } from './options/option-quotes';
import { type OptionSeries, optionSeriesOf, type Right } from './options/series';
import type { Smile } from './options/smile';
import { StrikeGrids } from './options/strike-grids';
import { type VolatilityBar, volatilityBars } from './options/volatility-history';
import { Indicators, type VolatilityIndicators } from './options/volatility-indicators';
import { VolatilityMarket } from './options/volatility-market';
import { DayOutlines } from './paths/day-outlines';
import { IntradayShapes } from './paths/intraday-shapes';
import { ProductPaths } from './paths/product-paths';
import type { Key } from './random-stream';
import { type Seat, seatsOf } from './reference/seats';
import { warehouseReceiptsOn } from './reference/warehouse';

/** The seed of the market that every part of the local set-up shows. */
const COMMON_SEED = 'birch';

/**
 * A simulated market of futures and options that anybody can ask about any moment. Every answer follows from the
 * seed and the moment alone: nothing is stored, and programs that ask the same hear the same.
 */
export class SimulatedMarket {
  readonly products: readonly Product[] = PRODUCTS;
  readonly exchanges = EXCHANGES;
  /** Weekdays without trading, "YYYYMMDD". */
  readonly holidays = HOLIDAYS;

  readonly #seed: Key;
  readonly #bars: DayBars;
  readonly #activity: OptionActivity;
  readonly #underlyings: UnderlyingMarket;
  readonly #grids: StrikeGrids;
  readonly #volatilities: VolatilityMarket;
  readonly #prices: OptionPrices;
  readonly #quotes: OptionQuotes;
  readonly #indicators: Indicators;
  readonly #deviations: Deviations;
  readonly #trades: NotableTrades;

  constructor(seed: Key = COMMON_SEED) {
    const paths = new ProductPaths(seed);
    const outlines = new DayOutlines(seed, paths);
    const shapes = new IntradayShapes(seed, paths, outlines);
    const bars = new DayBars(seed, paths, outlines);
    const underlyings = new UnderlyingMarket(seed, bars, shapes);
    const grids = new StrikeGrids(bars);
    const volatilities = new VolatilityMarket(seed, paths, shapes);
    const activity = new OptionActivity(seed, bars, paths, grids);
    const deviations = new Deviations(seed, grids);
    const prices = new OptionPrices(seed, underlyings, volatilities, activity, grids);
    this.#seed = seed;
    this.#bars = bars;
    this.#activity = activity;
    this.#underlyings = underlyings;
    this.#grids = grids;
    this.#volatilities = volatilities;
    this.#deviations = deviations;
    this.#prices = prices;
    this.#quotes = new OptionQuotes(prices, underlyings, activity, grids, deviations);
    this.#indicators = new Indicators(volatilities, bars);
    this.#trades = new NotableTrades(seed, prices, activity);
  }

  /** By the code of the underlying or of the options, in any case of letters. */
  product(code: string): Product | undefined {
    return findProduct(code);
  }

  /** The product's trading hours as clients read them. */
  sessionString({ sessions }: Product): string {
    return SESSION_STRINGS[sessions];
  }

  /** Where a product's market stands. Without a product: that of the exchanges, which begin a day at 21:00. */
  momentAt(at: Moment, product?: Product): MarketMoment {
    return locate(product?.sessions ?? 'night02', at);
  }

  /** "YYYYMMDD"; an evening belongs to the next day. */
  tradingDayAt(at: Moment, product?: Product): string {
    return codeOfDay(this.momentAt(at, product).day);
  }

  /** The sessions of a trading day, the night before included; nothing on a closed day. */
  sessionsOn(tradingDay: string, product: Product): DaySessions | undefined {
    const day = dayOfCode(tradingDay);
    return day === undefined ? undefined : sessionsOf(product.sessions, day);
  }

  // Futures and funds

  /** The months that trade, in order; a fund alone. */
  underlyings(product: Product, at: Moment): Underlying[] {
    const { day } = this.momentAt(at, product);
    return underlyingsOf(product).filter((underlying) => isListed(underlying, day));
  }

  /** The month that carries the trade. */
  mainUnderlying(product: Product, at: Moment): Underlying {
    const { day } = this.momentAt(at, product);
    const listed = this.underlyings(product, at);
    return listed.reduce((main, next) => (activityOf(next, day) > activityOf(main, day) ? next : main));
  }

  /** Any month that the calendar holds, past ones included; a fund has none. */
  underlying(product: Product, exp = ''): Underlying | undefined {
    return underlyingsOf(product).find((underlying) => product.isFund || underlying.exp === exp);
  }

  quote(underlying: Underlying, at: Moment): UnderlyingQuote {
    return this.#underlyings.quote(underlying, at);
  }

  /** The trading day so far: much cheaper than a quote with its order book. */
  summary(underlying: Underlying, at: Moment): TradingSummary {
    return this.#underlyings.summary(underlying, this.momentAt(at, underlying.product));
  }

  lastPrice(underlying: Underlying, at: Moment): number {
    return this.#underlyings.lastPrice(underlying, at);
  }

  /** The close of a trading day. */
  closeOn(underlying: Underlying, tradingDay: string): number | undefined {
    const day = dayOfCode(tradingDay);
    return day === undefined ? undefined : this.#underlyings.closeOf(underlying, day);
  }

  /** Bars that share time with the span, none later than `now`. */
  underlyingBars(underlying: Underlying, resolution: Resolution, span: TimeSpan, now: Moment): PriceBar[] {
    const source = underlyingSource(underlying, this.#underlyings, this.#bars);
    return priceBars(source, resolution, span, this.momentAt(now, underlying.product));
  }

  // Options

  /** The months of options that trade, in order. */
  series(product: Product, at: Moment): OptionSeries[] {
    const { day } = this.momentAt(at, product);
    return optionSeriesOf(product).filter(({ firstDay, lastDay }) => firstDay <= day && day <= lastDay);
  }

  /** The options of the main month, or of the month nearest to it. */
  mainSeries(product: Product, at: Moment): OptionSeries | undefined {
    const series = this.series(product, at);
    const { exp } = this.mainUnderlying(product, at);
    return product.isFund ? series[0] : (series.find((month) => month.exp >= exp) ?? series.at(-1));
  }

  /** Any month that the calendar holds, past ones included. */
  seriesOf(product: Product, exp: string): OptionSeries | undefined {
    return optionSeriesOf(product).find((series) => series.exp === exp);
  }

  strikes(series: OptionSeries, at: Moment): readonly number[] {
    return this.#grids.of(series, this.momentAt(at, series.product).day);
  }

  chain(series: OptionSeries, at: Moment): OptionChain {
    return this.#quotes.chain(series, at);
  }

  option(series: OptionSeries, right: Right, strike: number, at: Moment): OptionQuote | undefined {
    return this.#quotes.quote(series, right, strike, at);
  }

  /** How the options of a month stand in their order books: much cheaper than all that their quotes say. */
  optionPrices(series: OptionSeries, at: Moment): OptionPrice[] {
    return this.#quotes.prices(series, at);
  }

  /** One option of these. */
  optionPrice(series: OptionSeries, right: Right, strike: number, at: Moment): OptionPrice | undefined {
    return this.#quotes.price(series, right, strike, at);
  }

  /** Lots open in all calls and in all puts of a month, now and at the end of the trading day before. */
  optionInterest(series: OptionSeries, at: Moment): Readonly<Record<Right, InterestTotal>> {
    return this.#quotes.interest(series, at);
  }

  /** The first price of the trading day; nothing before the first trade. */
  optionOpen(series: OptionSeries, right: Right, strike: number, at: Moment): number | undefined {
    return this.#prices.openAt(series, right, strike, this.momentAt(at, series.product));
  }

  optionBars(
    series: OptionSeries,
    right: Right,
    strike: number,
    resolution: Resolution,
    span: TimeSpan,
    now: Moment,
  ): PriceBar[] {
    const source = optionSource(series, right, strike, this.#prices, this.#activity, this.#grids);
    return priceBars(source, resolution, span, this.momentAt(now, series.product));
  }

  // Volatility

  smile(series: OptionSeries, at: Moment): Smile {
    const { day, minute } = this.momentAt(at, series.product);
    return this.#volatilities.at(series, day, minute);
  }

  /** Whether the volatilities of a month follow the market. */
  fit(series: OptionSeries, at: Moment): FitState {
    const { day, minute } = this.momentAt(at, series.product);
    return fitStateOf(series, day, minute);
  }

  /** The start of the minute to which the volatilities of a month belong. */
  fitTime(series: OptionSeries, at: Moment): number {
    const { day, minute } = this.momentAt(at, series.product);
    return startOfMinute(sessionsOf(series.product.sessions, day), fittedMinute(series, day, minute));
  }

  /** Whether anybody knows the volatility of a listed strike. */
  hasVolatility(series: OptionSeries, strike: number, at: Moment): boolean {
    return this.fit(series, at) !== 'none' && !isUnquoted(series, this.strikes(series, at), strike);
  }

  /** How the volatilities of a month stand, and how unusual they are. */
  indicators(series: OptionSeries, at: Moment): VolatilityIndicators {
    const moment = this.momentAt(at, series.product);
    const { close } = this.#underlyings.progressAt(series.underlying, moment);
    return this.#indicators.at(series, moment, close);
  }

  /** One entry for each price bar of the underlying in that span. */
  volatilityBars(series: OptionSeries, resolution: Resolution, span: TimeSpan, now: Moment): VolatilityBar[] {
    return volatilityBars(this.#volatilities, series, resolution, span, this.momentAt(now, series.product));
  }

  /** Volatility of the underlying's daily returns up to each trading day, in percent. */
  realisedVolatilityBars(
    series: OptionSeries,
    span: TimeSpan,
    now: Moment,
  ): { time: number; value: number }[] {
    return this.underlyingBars(series.underlying, '1D', span, now).map(({ time, tradingDay, close }) => ({
      time,
      value: this.#indicators.realisedOf(series, dayOfCode(tradingDay)!, close / series.product.tick),
    }));
  }

  // Holdings and stocks

  /** Who holds a contract at the end of a trading day. */
  seats(underlying: Underlying, tradingDay: string): Seat[] {
    const day = dayOfCode(tradingDay);
    if (day === undefined) return [];
    return seatsOf(this.#seed, underlying.id, day, (on) => this.#bars.of(underlying, on).interest);
  }

  /** Who holds all calls, or all puts, of a month at the end of a trading day. */
  optionSeats(series: OptionSeries, right: Right, tradingDay: string): Seat[] {
    const day = dayOfCode(tradingDay);
    if (day === undefined) return [];
    const interestOn = (on: number) =>
      this.#activity.of(series, on)[right].reduce((sum, { interest }) => sum + interest, 0);
    return seatsOf(this.#seed, `${series.id}:${right}`, day, interestOn);
  }

  /** Lots registered for delivery on a date; 0 for what is settled in cash. */
  warehouseReceipts(product: Product, date: Moment): number {
    return warehouseReceiptsOn(this.#seed, product, date);
  }

  // What stands out

  /** Trades that stand out, in order of time. */
  notableTrades({ from, to }: TimeSpan): NotableTrade[] {
    return this.#trades.between(from, to);
  }

  /** The time in which a month's quotes contradict each other on a trading day, if they do. */
  deviation(series: OptionSeries, tradingDay: string): Deviation | null {
    const day = dayOfCode(tradingDay);
    return day === undefined ? null : this.#deviations.of(series, day);
  }
}
