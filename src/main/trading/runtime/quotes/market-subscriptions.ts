import { deriveMarketSubscriptionSymbols } from '@/ctp-trading/state/instrument-lookups';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { TradingClient } from '../../client/trading-client';
import type { TradingEventEmitter } from '../../events/trading-event-emitter';
import { isOwnedBy, ownerKey } from '../owner-keys';

const ACTIVE_TRADING_SYNC_MS = 200;
/** What takes another's place on the screen asks for the same quotes a moment after that one has let go of them. */
const RELEASE_DELAY_MS = 1000;
/** Without an answer by then, the gateway streams nothing of what was asked for. */
const ANSWER_OVERDUE_MS = 5_000;

interface SubscriptionContext {
  readonly emitter: TradingEventEmitter;
  readonly store: TradingStore;
  readonly logger: TradingLogger;
  readonly findClient: () => TradingClient | undefined;
  readonly onUnsubscribed: (symbols: readonly string[]) => void;
}

/** Asks the gateway for the quotes that the windows show, and for those of all open positions. */
export class MarketSubscriptions {
  readonly #context: SubscriptionContext;
  #owners = new Map<string, ReadonlySet<string>>();
  readonly #subscribedSymbols = new Set<string>();
  /** By request: symbols that the gateway has not confirmed yet. */
  readonly #unconfirmed = new Map<string, readonly string[]>();
  readonly #stopListening: () => void;
  #activeTradingTimer: ReturnType<typeof setTimeout> | undefined;
  #releaseTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(context: SubscriptionContext) {
    this.#context = context;
    this.#stopListening = context.emitter.on('marketSubscriptionAck', ({ reqId, success }) => {
      if (success) this.#unconfirmed.delete(reqId);
    });
  }

  /** Fails when the subscription cannot be sent; the next change sends it again. */
  setMarketOwner(senderId: number, ownerId: string, symbols: readonly string[]): void {
    const wanted = new Set(symbols.map((symbol) => symbol.trim()).filter(Boolean));
    const key = ownerKey(senderId, ownerId);
    if (wanted.size > 0) this.#owners.set(key, wanted);
    else this.#owners.delete(key);
    this.#syncMarketSubscriptions();
  }

  clearSender(senderId: number): void {
    for (const key of this.#owners.keys()) {
      if (isOwnedBy(key, senderId)) this.#owners.delete(key);
    }
    this.#trySync();
  }

  /** The windows tell what they show only when it changes, not when the runtime does. */
  takeOwners(from: MarketSubscriptions): void {
    this.#owners = new Map(from.#owners);
  }

  get subscribed(): ReadonlySet<string> {
    return this.#subscribedSymbols;
  }

  /** The gateway streams nothing any more. */
  forgetSubscribed(): void {
    this.#subscribedSymbols.clear();
    this.#unconfirmed.clear();
  }

  resubscribe(): void {
    this.forgetSubscribed();
    this.#trySync();
  }

  scheduleActiveTradingSync(): void {
    this.#activeTradingTimer ??= setTimeout(() => {
      this.#activeTradingTimer = undefined;
      if (!this.#isInStep()) this.#trySync();
    }, ACTIVE_TRADING_SYNC_MS);
  }

  dispose(): void {
    clearTimeout(this.#activeTradingTimer);
    clearTimeout(this.#releaseTimer);
    this.#stopListening();
    this.#unconfirmed.clear();
    this.#owners.clear();
  }

  #syncMarketSubscriptions(): void {
    const client = this.#findReadyClient();
    if (!client) return;
    const added = [...this.#readWanted()].filter((symbol) => !this.#subscribedSymbols.has(symbol));
    if (added.length > 0) this.#awaitAnswer(client.subscribeMarketData(added), added);
    for (const symbol of added) this.#subscribedSymbols.add(symbol);
    clearTimeout(this.#releaseTimer);
    this.#releaseTimer = setTimeout(() => this.#attempt(() => this.#releaseUnwanted()), RELEASE_DELAY_MS);
  }

  #releaseUnwanted(): void {
    const client = this.#findReadyClient();
    const wanted = this.#readWanted();
    const removed = [...this.#subscribedSymbols].filter((symbol) => !wanted.has(symbol));
    if (!client || removed.length === 0) return;
    client.unsubscribeMarketData(removed);
    for (const symbol of removed) this.#subscribedSymbols.delete(symbol);
    this.#context.onUnsubscribed(removed);
  }

  #findReadyClient(): TradingClient | undefined {
    const { isLoggedIn, traderLoggedIn } = this.#context.store.getState();
    return isLoggedIn && traderLoggedIn !== false ? this.#context.findClient() : undefined;
  }

  #readWanted(): ReadonlySet<string> {
    const held = deriveMarketSubscriptionSymbols(this.#context.store.getState());
    return new Set([...held, ...[...this.#owners.values()].flatMap((symbols) => [...symbols])]);
  }

  /** A refused subscription has failed as much as a lost one: both are sent again. */
  #awaitAnswer(reqId: string, symbols: readonly string[]): void {
    this.#unconfirmed.set(reqId, symbols);
    setTimeout(() => {
      if (!this.#unconfirmed.delete(reqId)) return;
      const wanted = this.#readWanted();
      // The others are let go as usual.
      for (const symbol of symbols) if (wanted.has(symbol)) this.#subscribedSymbols.delete(symbol);
      this.#trySync();
    }, ANSWER_OVERDUE_MS);
  }

  #trySync(): void {
    this.#attempt(() => this.#syncMarketSubscriptions());
  }

  /** For changes that nobody has asked for: a lost link is no news then, and a new one subscribes anew. */
  #attempt(send: () => void): void {
    try {
      send();
    } catch (error) {
      this.#context.logger.warn('Market subscriptions could not be sent', error);
    }
  }

  #isInStep(): boolean {
    const wanted = this.#readWanted();
    const subscribed = this.#subscribedSymbols;
    return wanted.size === subscribed.size && [...wanted].every((symbol) => subscribed.has(symbol));
  }
}
