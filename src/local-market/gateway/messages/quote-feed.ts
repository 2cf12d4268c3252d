import { readText } from '@/main/trading/protocol/read-values';
import type { PriceLevel } from '../../market/futures/underlying-market';
import type { Quote } from '../contracts/quote';
import type { Counter } from '../counter';
import type { TradingSession } from '../session/trading-session';
import { dateField, timeField } from './order-rows';
import type { Handlers, Push } from './reply';

/** Sends the quotes that the client has asked for, whenever they have changed. */
export class QuoteFeed {
  readonly #counter: Counter;
  readonly #session: TradingSession;
  readonly #push: Push;
  /** With the instant of the quote that was sent last. */
  readonly #subscribed = new Map<string, number>();

  #isMute = false;

  constructor(counter: Counter, session: TradingSession, push: Push) {
    this.#counter = counter;
    this.#session = session;
    this.#push = push;
  }

  readonly handlers: Handlers<'md.subscribe' | 'md.unsubscribe'> = {
    'md.subscribe': ({ symbols }, reply) => {
      reply.ack();
      for (const symbol of readSymbols(symbols)) this.#subscribed.set(symbol, 0);
      this.pushQuotes();
    },
    'md.unsubscribe': ({ symbols }, reply) => {
      reply.ack();
      for (const symbol of readSymbols(symbols)) this.#subscribed.delete(symbol);
    },
  };

  forgetSubscriptions(): void {
    this.#subscribed.clear();
  }

  mute(ms: number): void {
    this.#isMute = true;
    setTimeout(() => {
      this.#isMute = false;
    }, ms);
  }

  pushQuotes(): void {
    const { isLoggedIn, isMarketUp, hasQuotes } = this.#session.status;
    if (!isLoggedIn || !isMarketUp || !hasQuotes || this.#isMute) return;
    const { contracts, quotes, now } = this.#counter;
    const at = now();
    for (const [id, sentTime] of this.#subscribed) {
      const contract = contracts.find(id, at);
      if (!contract || quotes.timeOf(contract, at) === sentTime) continue;
      const quote = quotes.of(contract, at);
      this.#subscribed.set(id, quote.time);
      this.#push('md.tick', tickRow(id, quote));
    }
  }
}

const readSymbols = (symbols: unknown) => (Array.isArray(symbols) ? symbols.map((id) => readText(id)) : []);

export function tickRow(id: string, quote: Quote) {
  return {
    instrument_id: id,
    last_price: quote.last,
    open_price: quote.open,
    pre_settlement_price: quote.previousClose,
    pre_close_price: quote.previousClose,
    ...levelFields('bid', quote.bids),
    ...levelFields('ask', quote.asks),
    volume: quote.volume,
    open_interest: quote.openInterest,
    pre_open_interest: quote.previousOpenInterest,
    trading_day: quote.tradingDay,
    action_day: dateField(quote.time),
    update_time: timeField(quote.time),
    update_millisec: quote.time % 1000,
  };
}

function levelFields(side: 'bid' | 'ask', levels: readonly PriceLevel[]) {
  const fields: Record<string, number> = {};
  levels.forEach(({ price, volume }, index) => {
    fields[`${side}_price${index + 1}`] = price;
    fields[`${side}_volume${index + 1}`] = volume;
  });
  return fields;
}
