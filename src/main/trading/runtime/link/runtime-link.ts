import { TradingStore } from '@/ctp-trading/state/trading-store';
import type { GatewayMessage } from '@/gateway-protocol/message';
import { TradingClient } from '../../client/trading-client';
import { type StoreEventConfig, setupStoreEventListeners } from '../../events/store-event-listeners';
import { TradingEventEmitter } from '../../events/trading-event-emitter';
import { MissingAnswers } from '../../queries/missing-answers';
import { QueryManager } from '../../queries/query-manager';
import type { CtpMainRuntimeOptions } from '../runtime-options';
import { publishStatePatches } from '../state-patches';
import { GatewayLink } from './gateway-link';
import { GatewayWatch } from './gateway-watch';
import { SiteList } from './site-list';

/** What the link needs of the session and the trading that run over it. */
interface RuntimeLinkHooks {
  /** The user begins anew: ends the session that still runs. */
  readonly leaveSession: () => Promise<void>;
  /** Before a new socket opens. `isSameGateway`: a session there may still run. */
  readonly onNewSocket: (isSameGateway: boolean) => void;
  readonly onMessage: (message: GatewayMessage) => void;
  /** The gateway has closed the link. True: a session ends by it, and nobody wants the link back. */
  readonly onLinkLost: () => boolean;
  /** False: there is nothing to log in with. */
  readonly reloginLastSession: () => boolean;
  readonly onOrderCommitted: NonNullable<StoreEventConfig['onOrderCommitted']>;
  /** The gateway was silent: nobody knows what became of the orders that were on their way. */
  readonly doubtOrders: () => void;
}

/** The way to the gateway and back: the link, the queries that are paced over it, the client that writes to it. */
export class RuntimeLink {
  readonly emitter: TradingEventEmitter;
  readonly store: TradingStore;
  readonly gateway: GatewayLink;
  readonly watch: GatewayWatch;
  readonly sites: SiteList;
  readonly queries: QueryManager;
  readonly metadataQueries: QueryManager;
  readonly missingAnswers: MissingAnswers;
  readonly #options: CtpMainRuntimeOptions;
  readonly #undo: readonly (() => void)[];
  /** Lives as long as the link or the login that it was made for. */
  #client: TradingClient | undefined;

  constructor(options: CtpMainRuntimeOptions, hooks: RuntimeLinkHooks) {
    const { logger } = options;
    const emitter = new TradingEventEmitter(logger);
    this.emitter = emitter;
    this.#options = options;
    const store = new TradingStore({ logger });
    this.store = store;
    // For every event the state changes first, then the runtime follows, last the trading client.
    this.#undo = [
      setupStoreEventListeners(emitter, store, { logger, onOrderCommitted: hooks.onOrderCommitted }),
      publishStatePatches(store, options.publishStatePatch),
    ];
    this.queries = new QueryManager({
      name: 'trading',
      logger,
      onOutcome: (type, isAnswered) => this.missingAnswers.noteOutcome(type, isAnswered),
    });
    this.metadataQueries = new QueryManager({ name: 'metadata', logger });
    this.missingAnswers = new MissingAnswers({
      store,
      isConnected: this.isConnected,
      queryManager: this.queries,
    });
    this.sites = new SiteList({
      emitter,
      logger,
      isConnected: this.isConnected,
      sendQuery: () => void this.ensureClient().querySites(),
    });
    this.watch = new GatewayWatch({
      emitter,
      store,
      publishFeedback: options.publishFeedback,
      checkPulse: () => this.gateway.checkPulse(),
      settle: () => {
        hooks.doubtOrders();
        this.askForEverything();
      },
    });
    this.gateway = new GatewayLink({
      options,
      emitter,
      store,
      logger,
      hooks: {
        leaveSession: hooks.leaveSession,
        onNewSocket: (isSameGateway) => {
          this.dropClient();
          this.watch.reset();
          this.resetQueries();
          hooks.onNewSocket(isSameGateway);
        },
        checkRequest: (type, data) => this.watch.requireResponse(type, data),
        onPulse: (isResponsive) => this.watch.take(isResponsive),
        onMessage: hooks.onMessage,
        onLinkLost: hooks.onLinkLost,
        loadSiteList: () => this.sites.loadSiteList(),
        reloginLastSession: hooks.reloginLastSession,
      },
    });
    for (const queries of [this.queries, this.metadataQueries]) {
      queries.setSendFunction((type, data) => this.gateway.send(type, data));
    }
  }

  readonly isConnected = (): boolean => this.gateway.isConnected();

  readonly findClient = (): TradingClient | undefined => this.#client;

  /** Fails when there is no link. */
  readonly ensureClient = (): TradingClient => {
    if (!this.isConnected()) throw new Error('未连接到服务器，请先登录');
    this.#client ??= new TradingClient({
      wsManager: this.gateway,
      queryManager: this.queries,
      metadataQueryManager: this.metadataQueries,
      eventEmitter: this.emitter,
      tradingStore: this.store,
      confirmOrderRisk: async () => true,
      logger: this.#options.logger,
      isOrderAckWaitEnabled: this.#options.isOrderAckWaitEnabled,
      orderAckTimeoutMs: this.#options.orderAckTimeoutMs,
    });
    return this.#client;
  };

  dropClient(): void {
    this.#client?.dispose();
    this.#client = undefined;
  }

  resetQueries(): void {
    this.queries.reset();
    this.metadataQueries.reset();
  }

  /** After a while in which news may have been lost. */
  askForEverything(): void {
    const client = this.#client;
    if (!client) return;
    client.refreshPositions();
    client.refreshOrders();
    client.refreshTrades();
    client.refreshExecOrders();
    client.refreshAccount();
    client.refreshConditionalOrders();
  }

  /** First the state goes quiet, and nobody is left waiting for an answer. */
  stop(): void {
    for (const remove of this.#undo) remove();
    this.dropClient();
    this.resetQueries();
  }

  async close(): Promise<void> {
    this.missingAnswers.dispose();
    this.watch.dispose();
    await this.gateway.close();
  }
}
