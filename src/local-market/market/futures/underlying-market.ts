import type { Moment } from '@/shared-core/clock';
import { locate, type MarketMoment, STEPS_PER_MINUTE } from '../calendar/sessions';
import { codeOfDay, type DayNumber } from '../calendar/trading-days';
import type { Product } from '../catalogue/products';
import type { IntradayShapes } from '../paths/intraday-shapes';
import { driftAt, hashOf, type Key, RandomStream } from '../random-stream';
import { keepRecent } from '../recent';
import { type ContractDay, createContractDay } from './contract-day';
import type { Underlying } from './contracts';
import type { DayBars } from './day-bars';
import { bestBid, type MinuteProgress, progressOfMinute } from './minute-trades';
import { interestAfter } from './open-interest';
import { ownMoveShare } from './own-ways';

export interface PriceLevel {
  price: number;
  volume: number;
}

/** What has happened to a future or a fund on a trading day, up to a moment. */
export interface TradingSummary {
  /** YYYYMMDD; in an evening the next one */
  tradingDay: string;
  /** The instant that the figures belong to: while the market is closed, its last close. */
  time: number;
  isOpen: boolean;
  last: number;
  /** Last price of the trading day before; it is also that day's settlement. */
  previousClose: number;
  open: number;
  high: number;
  low: number;
  /** Lots since the trading day began. */
  volume: number;
  /** Yuan since the trading day began. */
  turnover: number;
  openInterest: number;
  previousOpenInterest: number;
  lowerLimit: number;
  upperLimit: number;
}

/** Everything that an exchange says about a future or a fund at one moment. */
export interface UnderlyingQuote extends TradingSummary {
  /** The best first. */
  bids: PriceLevel[];
  asks: PriceLevel[];
}

export interface DayBar {
  /** YYYYMMDD */
  tradingDay: string;
  open: number;
  high: number;
  low: number;
  close: number;
  /** Last price of the trading day before. */
  previousClose: number;
  volume: number;
  openInterest: number;
}

const DEPTH = 5;

export function priceOf({ tick, decimals }: Pick<Product, 'tick' | 'decimals'>, ticks: number): number {
  const scale = 10 ** decimals;
  return Math.round(ticks * tick * scale) / scale;
}

/** Futures and funds: days, minutes and moments of one price. */
export class UnderlyingMarket {
  readonly #seed: Key;
  readonly #bars: DayBars;
  readonly #shapes: IntradayShapes;
  readonly #days = new Map<string, ContractDay>();

  constructor(seed: Key, bars: DayBars, shapes: IntradayShapes) {
    this.#seed = seed;
    this.#bars = bars;
    this.#shapes = shapes;
  }

  closeOf(underlying: Underlying, day: DayNumber): number {
    return priceOf(underlying.product, this.#bars.closesOf(underlying).at(day));
  }

  dayOf(underlying: Underlying, day: DayNumber): ContractDay {
    const key = `${underlying.id}:${day}`;
    let contractDay = this.#days.get(key);
    if (!contractDay) {
      const total = this.#bars.of(underlying, day);
      const random = new RandomStream(this.#seed, 'day', underlying.id, day);
      const { product } = underlying;
      contractDay = createContractDay(total, this.#shapes.of(product, day), ownMoveShare(product), random);
      keepRecent(this.#days, key, contractDay, 1200);
    }
    return contractDay;
  }

  progressAt(underlying: Underlying, { day, minute, step }: MarketMoment): MinuteProgress {
    const hash = this.#minuteHash(underlying, day, minute);
    return progressOfMinute(this.dayOf(underlying, day), minute, hash, step);
  }

  #minuteHash(underlying: Underlying, day: DayNumber, minute: number): number {
    return hashOf(this.#seed, underlying.id, day, minute);
  }

  lastPrice(underlying: Underlying, at: Moment): number {
    const moment = locate(underlying.product.sessions, at);
    return priceOf(underlying.product, this.progressAt(underlying, moment).close);
  }

  quote(underlying: Underlying, at: Moment): UnderlyingQuote {
    const moment = locate(underlying.product.sessions, at);
    return { ...this.summary(underlying, moment), ...this.#depth(underlying, moment) };
  }

  /** The same without the order book, which takes most of the time. */
  summary(underlying: Underlying, moment: MarketMoment): TradingSummary {
    const { product } = underlying;
    const day = this.dayOf(underlying, moment.day);
    const progress = this.progressAt(underlying, moment);
    const price = (ticks: number) => priceOf(product, ticks);
    const total = summarise(day, moment.minute, progress);
    return {
      tradingDay: codeOfDay(moment.day),
      time: moment.time,
      isOpen: moment.isOpen,
      last: price(total.close),
      previousClose: price(day.total.previousClose),
      open: price(total.open),
      high: price(total.high),
      low: price(total.low),
      volume: total.volume,
      turnover: Math.round(total.turnover * product.tick * product.multiplier),
      openInterest: interestAfter(day.total, total.volume),
      previousOpenInterest: day.total.previousInterest,
      lowerLimit: price(day.total.limits.lower),
      upperLimit: price(day.total.limits.upper),
    };
  }

  /** Thin contracts have wider gaps. The lots at a price change little by little, wherever the market stands. */
  #depth(underlying: Underlying, { day: dayNumber, minute, step }: MarketMoment) {
    const { product, id } = underlying;
    const day = this.dayOf(underlying, dayNumber);
    const { total, close } = day;
    const lotsAMinute = total.volume / close.length;
    const spread = 1 + Math.floor(2.5 / (1 + lotsAMinute));
    const { lower, upper } = total.limits;
    const hash = this.#minuteHash(underlying, dayNumber, minute);
    const last = progressOfMinute(day, minute, hash, step).close;
    // At a limit only one side is left.
    const bid =
      last === upper ? upper : last === lower ? lower - spread : bestBid(day, minute, hash, step, spread);
    const now = minute * STEPS_PER_MINUTE + step;
    const book = hashOf(this.#seed, 'book', id, dayNumber);
    const levelAt = (ticks: number, index: number): PriceLevel[] => {
      if (ticks < lower || ticks > upper) return [];
      const usualLots = 1 + lotsAMinute * (0.1 + 0.05 * index);
      const lots =
        usualLots * Math.exp(0.6 * driftAt(book + ticks, now, 60) + 0.25 * driftAt(book - ticks, now, 4));
      return [{ price: priceOf(product, ticks), volume: Math.ceil(lots) }];
    };
    const indexes = Array.from({ length: DEPTH }, (_, index) => index);
    return {
      bids: indexes.flatMap((index) => levelAt(bid - index, index)),
      asks: indexes.flatMap((index) => levelAt(bid + spread + index, index)),
    };
  }

  /** The finished bar of a past day, or of a running one up to a moment. */
  dayBar(underlying: Underlying, day: DayNumber, until?: MarketMoment): DayBar {
    const price = (ticks: number) => priceOf(underlying.product, ticks);
    if (until?.day === day) {
      const contractDay = this.dayOf(underlying, day);
      const total = summarise(contractDay, until.minute, this.progressAt(underlying, until));
      return toDayBar(
        day,
        { ...contractDay.total, ...total },
        interestAfter(contractDay.total, total.volume),
        price,
      );
    }
    const total = this.#bars.of(underlying, day);
    return toDayBar(day, total, total.interest, price);
  }
}

function toDayBar(
  day: DayNumber,
  total: Omit<DayBar, 'tradingDay' | 'openInterest'>,
  openInterest: number,
  price: (ticks: number) => number,
): DayBar {
  return {
    tradingDay: codeOfDay(day),
    open: price(total.open),
    high: price(total.high),
    low: price(total.low),
    close: price(total.close),
    previousClose: price(total.previousClose),
    volume: total.volume,
    openInterest,
  };
}

interface DayTotal {
  open: number;
  high: number;
  low: number;
  close: number;
  volume: number;
  /** Ticks times lots. */
  turnover: number;
}

/** A day up to a moment within one of its minutes. */
function summarise(day: ContractDay, minute: number, progress: MinuteProgress): DayTotal {
  const { open, high, low, close, volume } = day;
  const total: DayTotal = {
    open: minute === 0 ? progress.open : open[0]!,
    high: progress.high,
    low: progress.low,
    close: progress.close,
    volume: (minute === 0 ? 0 : volume[minute - 1]!) + progress.lots,
    turnover: ((progress.high + progress.low + progress.close) / 3) * progress.lots,
  };
  let before = 0;
  for (let i = 0; i < minute; i++) {
    const lots = volume[i]! - before;
    before = volume[i]!;
    if (lots === 0) continue;
    if (high[i]! > total.high) total.high = high[i]!;
    if (low[i]! < total.low) total.low = low[i]!;
    total.turnover += ((high[i]! + low[i]! + close[i]!) / 3) * lots;
  }
  return total;
}
