import { readText } from '@/gateway-protocol/read-values';
import type { Counter } from '../counter';
import type { TradingSession } from '../session/trading-session';
import type { Handlers, Push } from './reply';
import { tickRow } from './tick-row';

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
      if (!contract || quotes.timeOf(contract, at) === sentTime || !quotes.hasBegun(contract, at)) continue;
      const quote = quotes.of(contract, at);
      this.#subscribed.set(id, quote.time);
      this.#push('md.tick', tickRow(contract, quote));
    }
  }
}

const readSymbols = (symbols: unknown) => (Array.isArray(symbols) ? symbols.map((id) => readText(id)) : []);
