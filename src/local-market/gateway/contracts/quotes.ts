import { roundPriceToTick } from '@/shared-core/format/prices';
import { codeOfDay } from '../../market/calendar/trading-days';
import type { PriceLevel, UnderlyingQuote } from '../../market/futures/underlying-market';
import { hashOf } from '../../market/random-stream';
import type { SimulatedMarket } from '../../market/simulated-market';
import type { Contract, Option, Spread } from './contract';
import { noonOf } from './contract-list';
import { isListedAtExchange } from './is-listed';
import type { PriceLimits, Quote } from './quote';

/** What the exchanges say about their contracts, read from the simulated market. */
export class Quotes {
  readonly #market: SimulatedMarket;
  /** The first price of an option on a trading day. */
  readonly #optionOpens = new Map<string, { tradingDay: string; price: number }>();

  constructor(market: SimulatedMarket) {
    this.#market = market;
  }

  /** Brokers know a day's new contracts before their exchange begins that day: till then nobody quotes them. */
  hasBegun(contract: Contract, at: number): boolean {
    return isListedAtExchange(this.#market, contract, at);
  }

  of(contract: Contract, at: number): Quote {
    return this.hasBegun(contract, at) ? this.#quoteOf(contract, at) : this.#firstQuote(contract, at);
  }

  /** The price from which its first day will count, and nobody who trades. */
  #firstQuote(contract: Contract, at: number): Quote {
    const { day, time } = this.#market.momentAt(at, contract.product);
    const { tradingDay, previousClose } = this.#quoteOf(contract, noonOf(codeOfDay(day + 1)));
    const prices = { last: previousClose, open: previousClose, previousClose };
    const nothing = { volume: 0, openInterest: 0, previousOpenInterest: 0, bids: [], asks: [] };
    return { tradingDay, time, isOpen: false, ...prices, ...nothing };
  }

  #quoteOf(contract: Contract, at: number): Quote {
    switch (contract.kind) {
      case 'future':
        return this.#market.quote(contract.underlying, at);
      case 'option':
        return this.#optionQuote(contract, at);
      case 'spread':
        return this.#spreadQuote(contract, at);
    }
  }

  /** The instant of the newest quote: cheaper than the quote itself. */
  timeOf({ product }: Contract, at: number): number {
    return this.#market.momentAt(at, product).time;
  }

  underlyingOf({ series }: Option, at: number): UnderlyingQuote {
    return this.#market.quote(series.underlying, at);
  }

  /** Options may move by as much as their underlying. */
  limitsOf(contract: Contract, at: number): PriceLimits {
    if (contract.kind === 'spread') {
      const [near, far] = [this.limitsOf(contract.near, at), this.limitsOf(contract.far, at)];
      return { lower: near.lower - far.upper, upper: near.upper - far.lower };
    }
    if (contract.kind === 'future') {
      const { lowerLimit: lower, upperLimit: upper } = this.#market.quote(contract.underlying, at);
      return { lower, upper };
    }
    const { tick } = contract;
    const { lowerLimit, upperLimit } = this.underlyingOf(contract, at);
    const reach = (upperLimit - lowerLimit) / 2;
    const { previousClose } = this.of(contract, at);
    return {
      lower: Math.max(tick, roundPriceToTick(previousClose - reach, tick)),
      upper: roundPriceToTick(previousClose + reach, tick),
    };
  }

  #optionQuote(contract: Option, at: number): Quote {
    const { series, right, strike } = contract;
    const { isOpen, time } = this.#market.momentAt(at, series.product);
    const quote = this.#market.optionPrice(series, right, strike, at);
    if (!quote) throw new Error(`${contract.id} does not trade`);
    const { bid, bidVolume, ask, askVolume } = quote;
    return {
      tradingDay: this.#market.tradingDayAt(at, series.product),
      time,
      isOpen,
      last: quote.last,
      open: (quote.volume > 0 && this.#openOf(contract, at)) || quote.last,
      previousClose: quote.previousClose,
      volume: quote.volume,
      openInterest: quote.openInterest,
      previousOpenInterest: quote.previousOpenInterest,
      bids: offersOf(bid, bidVolume),
      asks: offersOf(ask, askVolume),
    };
  }

  /** Worked out once a day: the day goes on, but its first trade stays. */
  #openOf({ id, series, right, strike }: Option, at: number): number | undefined {
    const tradingDay = this.#market.tradingDayAt(at, series.product);
    const known = this.#optionOpens.get(id);
    if (known?.tradingDay === tradingDay) return known.price;
    const price = this.#market.optionOpen(series, right, strike, at);
    if (price !== undefined) this.#optionOpens.set(id, { tradingDay, price });
    return price;
  }

  /** A spread can be had at the prices of its months; where hardly anybody trades it, one side may have no takers. */
  #spreadQuote({ id, near, far, tick }: Spread, at: number): Quote {
    const [first, second] = [this.of(near, at), this.of(far, at)];
    const difference = (one: number, other: number) => roundPriceToTick(one - other, tick);
    const level = (one?: PriceLevel, other?: PriceLevel): PriceLevel[] =>
      one && other
        ? [{ price: difference(one.price, other.price), volume: Math.min(one.volume, other.volume) }]
        : [];
    const [less, more] = [first.volume, second.volume].toSorted((a, b) => a - b) as [number, number];
    const volume = Math.floor((less * less) / Math.max(1, 1000 * more));
    const emptySide = volume > 0 ? undefined : (['bids', 'asks', undefined] as const)[hashOf(id) % 3];
    return {
      ...first,
      last: difference(first.last, second.last),
      open: difference(first.open, second.open),
      previousClose: difference(first.previousClose, second.previousClose),
      volume,
      openInterest: 0,
      previousOpenInterest: 0,
      bids: emptySide === 'bids' ? [] : level(first.bids[0], second.asks[0]),
      asks: emptySide === 'asks' ? [] : level(first.asks[0], second.bids[0]),
    };
  }
}

/** Without lots there is nobody on that side. */
const offersOf = (price: number, volume: number): PriceLevel[] => (volume > 0 ? [{ price, volume }] : []);
