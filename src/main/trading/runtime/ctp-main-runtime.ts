import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { TradingCommand } from '@/ctp-trading/requests/trading-command';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { ProtocolAdapter } from '../adapter/protocol-adapter';
import { TradingClient } from '../client/trading-client';
import { setupStoreEventListeners } from '../events/store-event-listeners';
import { TradingEventEmitter } from '../events/trading-event-emitter';
import { MissingAnswers } from '../queries/missing-answers';
import { QueryManager } from '../queries/query-manager';
import { ReversePositionService } from '../reversal/reverse-position-service';
import { AccountRefresh } from './account-refresh';
import { checkCommand } from './command-checks';
import { type CommandHandlers, createCommandHandlers } from './command-handlers';
import { GatewayLink } from './gateway-link';
import { GatewayWatch } from './gateway-watch';
import { InstrumentRefresh } from './instrument-refresh';
import { LoginSession } from './login-session';
import { MarketFeed } from './market-feed';
import { MarketSubscriptions } from './market-subscriptions';
import { QuoteWatch } from './quote-watch';
import { installRuntimeEvents } from './runtime-events';
import { RuntimeFeedback } from './runtime-feedback';
import type { CtpMainRuntimeOptions } from './runtime-options';
import { SentOrders } from './sent-orders';
import { SiteList } from './site-list';
import { publishStatePatches } from './state-patches';
import { StopOrderWatch } from './stop-order-watch';
import { StrategyBatches } from './strategy-batches';
import { ThresholdTemplates } from './threshold-templates';
import { UnwantedOrders } from './unwanted-orders';

const CANCELS_WAIT = '交易连接已断开，全部撤单尚未发出，恢复后立即撤单';

/**
 * The one place where trading happens: holds the trading state, speaks with the gateway and carries out the
 * commands of all windows.
 */
export class CtpMainRuntime {
  readonly #options: CtpMainRuntimeOptions;
  readonly #store: TradingStore;
  readonly #emitter = new TradingEventEmitter();
  readonly #queryManager: QueryManager;
  readonly #metadataQueryManager: QueryManager;
  readonly #missingAnswers: MissingAnswers;
  readonly #protocolAdapter: ProtocolAdapter;
  readonly #link: GatewayLink;
  readonly #gatewayWatch: GatewayWatch;
  readonly #sites: SiteList;
  readonly #session: LoginSession;
  readonly #marketFeed: MarketFeed;
  readonly #subscriptions: MarketSubscriptions;
  readonly #quoteWatch: QuoteWatch;
  readonly #accountRefresh: AccountRefresh;
  readonly #instrumentRefresh: InstrumentRefresh;
  readonly #strategyBatches: StrategyBatches;
  readonly #thresholds: ThresholdTemplates;
  readonly #feedback: RuntimeFeedback;
  readonly #sentOrders: SentOrders;
  readonly #unwantedOrders: UnwantedOrders;
  readonly #stopOrderWatch: StopOrderWatch;
  readonly #reversePositionService: ReversePositionService;
  readonly #commands: CommandHandlers;
  readonly #unsubscribers: (() => void)[];
  /** Lives as long as the link or the login that it was made for. */
  #client: TradingClient | undefined;

  constructor(options: CtpMainRuntimeOptions) {
    const { logger, storage } = options;
    const emitter = this.#emitter;
    this.#options = options;
    const store = new TradingStore({ logger });
    this.#store = store;
    this.#queryManager = new QueryManager({
      name: 'trading',
      logger,
      onOutcome: (type, isAnswered) => this.#missingAnswers.noteOutcome(type, isAnswered),
    });
    this.#metadataQueryManager = new QueryManager({ name: 'metadata', logger });
    this.#protocolAdapter = new ProtocolAdapter({
      eventEmitter: emitter,
      tradingStore: store,
      queryManager: this.#queryManager,
      metadataQueryManager: this.#metadataQueryManager,
      logger,
      isChangingPassword: () => this.#session.isChangingPassword(),
      onChangePasswordResponse: (success, errorMsg) => this.#session.handlePasswordChanged(success, errorMsg),
      onLogoutCompleted: () => this.#session.finishLogout(),
      onSessionLoginRequired: () => this.#session.handleSessionLoginRequired(),
      onBootstrapDeclineLogout: () => void this.#session.logoutSession(),
      onSessionResumed: () => this.#resumeSession(),
    });

    const findClient = () => this.#client;
    const ensureClient = () => this.#ensureClient();
    this.#marketFeed = new MarketFeed(options.publishMarketBatch, (id) =>
      this.#subscriptions.subscribed.has(id),
    );
    this.#subscriptions = new MarketSubscriptions({
      emitter,
      store,
      logger,
      findClient,
      onUnsubscribed: (symbols) => this.#marketFeed.forget(symbols),
    });
    this.#quoteWatch = new QuoteWatch({
      store,
      marketFeed: this.#marketFeed,
      getSubscribed: () => this.#subscriptions.subscribed,
    });
    this.#gatewayWatch = new GatewayWatch({
      emitter,
      store,
      publishFeedback: options.publishFeedback,
      checkPulse: () => this.#link.checkPulse(),
      settle: () => {
        this.#sentOrders.doubt();
        this.#askForEverything();
      },
    });
    this.#link = new GatewayLink({
      options,
      emitter,
      store,
      logger,
      hooks: {
        leaveSession: () => this.#session.leaveSession(),
        onNewSocket: (isSameGateway) => this.#prepareNewLink(isSameGateway),
        checkRequest: (type, data) => this.#gatewayWatch.requireResponse(type, data),
        onPulse: (isResponsive) => this.#gatewayWatch.take(isResponsive),
        onMessage: (message) => {
          if (message.type === 'md.tick') this.#marketFeed.take(message.data ?? {});
          else this.#protocolAdapter.handleMessage(message);
        },
        onLinkLost: () => {
          this.#instrumentRefresh.finishInstrumentRefresh();
          return this.#session.handleLinkLost();
        },
        loadSiteList: () => this.#sites.loadSiteList(),
        reloginLastSession: () => this.#session.reloginLastSession(),
      },
    });
    for (const queries of [this.#queryManager, this.#metadataQueryManager]) {
      queries.setSendFunction((type, data) => this.#link.send(type, data));
    }
    const isConnected = () => this.#link.isConnected();
    this.#missingAnswers = new MissingAnswers({ store, isConnected, queryManager: this.#queryManager });
    this.#sites = new SiteList({
      emitter,
      logger,
      isConnected,
      sendQuery: () => void this.#ensureClient().querySites(),
    });
    this.#session = new LoginSession({
      store,
      logger,
      link: this.#link,
      adapter: this.#protocolAdapter,
      getClient: ensureClient,
      saveCredentials: (credentials) => storage.saveCredentials(credentials),
      resetMarketData: () => this.#resetMarketData(),
      resetQueries: () => this.#resetQueries(),
      endSession: () => this.#endSession(),
    });
    this.#instrumentRefresh = new InstrumentRefresh({ store, logger, isConnected, getClient: ensureClient });
    this.#strategyBatches = new StrategyBatches(this.#protocolAdapter);
    this.#thresholds = new ThresholdTemplates(store, storage);
    this.#feedback = new RuntimeFeedback({ options, store, isLeaving: () => this.#session.isLeaving() });

    // For every event the state changes first, then the runtime follows, last the trading client.
    this.#unsubscribers = [
      setupStoreEventListeners(emitter, store, {
        logger,
        onOrderCommitted: (commit, { eventSource }) => this.#feedback.tellOrderChange(commit, eventSource),
      }),
      publishStatePatches(store, options.publishStatePatch),
      installRuntimeEvents({
        options,
        emitter,
        store,
        link: this.#link,
        session: this.#session,
        subscriptions: this.#subscriptions,
        instrumentRefresh: this.#instrumentRefresh,
        thresholds: this.#thresholds,
        feedback: this.#feedback,
        missingAnswers: this.#missingAnswers,
        ensureClient,
        noteInsertRejected: (clientOrderId, message) =>
          this.#reversePositionService.noteInsertRejected(clientOrderId, message),
        onSessionExpired: () => this.#expireSession(),
      }),
    ];
    this.#sentOrders = new SentOrders(emitter, store, () => this.#client?.refreshOrders());
    this.#unwantedOrders = new UnwantedOrders(emitter, store, (order) =>
      this.#ensureClient().cancelReported(order),
    );
    this.#stopOrderWatch = new StopOrderWatch(store, options.publishFeedback);
    this.#accountRefresh = new AccountRefresh({
      store,
      logger,
      queryManager: this.#queryManager,
      findClient,
    });
    this.#reversePositionService = new ReversePositionService({
      store,
      storage,
      logger,
      getClient: ensureClient,
      getMarketData: (instrumentId) => this.#marketFeed.get(instrumentId),
      requestRisk: options.requestRisk,
      publishFeedback: options.publishFeedback,
    });
    this.#commands = createCommandHandlers({
      link: this.#link,
      gatewayWatch: this.#gatewayWatch,
      sites: this.#sites,
      session: this.#session,
      subscriptions: this.#subscriptions,
      accountRefresh: this.#accountRefresh,
      instrumentRefresh: this.#instrumentRefresh,
      strategyBatches: this.#strategyBatches,
      thresholds: this.#thresholds,
      reversals: this.#reversePositionService,
      ensureClient,
      findClient,
      unwantedOrders: this.#unwantedOrders,
      cancelAllOrders: () => this.#cancelAllOrders(),
      confirmWith: (senderId) => (request) => options.requestRisk(senderId, request),
    });
  }

  getSnapshot(): TradingState {
    return this.#store.getState();
  }

  getLatestMarketData(): MarketTick[] {
    return this.#marketFeed.getAll();
  }

  async execute(senderId: number, unchecked: TradingCommand): Promise<unknown> {
    const command = checkCommand(unchecked);
    if (command.type !== 'place-order') return this.#executeCommand(senderId, command);
    const { logger } = this.#options;
    const { clientOrderId, instrumentId, submissionSource = 'MANUAL' } = command.input;
    const order = { senderId, clientOrderId, instrumentId };
    const startedAt = Date.now();
    logger.info('CtpMainRuntime place-order IPC start', { ...order, submissionSource });
    try {
      const result = await this.#executeCommand(senderId, command);
      const elapsedMs = Date.now() - startedAt;
      logger.info('CtpMainRuntime place-order IPC complete', { ...order, elapsedMs });
      return result;
    } catch (error) {
      const elapsedMs = Date.now() - startedAt;
      const message = error instanceof Error ? error.message : String(error);
      logger.warn('CtpMainRuntime place-order IPC failed', { ...order, elapsedMs, error: message });
      throw error;
    }
  }

  /** The window can no longer be served. */
  clearSender(senderId: number): void {
    this.#strategyBatches.clearSender(senderId);
    this.#subscriptions.clearSender(senderId);
    this.#accountRefresh.clearSender(senderId);
  }

  /** Serves the windows as the runtime before did. */
  takeOwners(from: CtpMainRuntime): void {
    this.#subscriptions.takeOwners(from.#subscriptions);
    this.#accountRefresh.takeOwners(from.#accountRefresh);
  }

  /** The started gateway has ended: its port may be anybody's by now. */
  leaveEndedGateway(): void {
    this.#session.forgetCredentials();
    void this.#link.leaveEndedGateway();
  }

  async shutdown(): Promise<void> {
    try {
      if (this.#store.getState().isLoggedIn) await this.#session.logoutSession();
    } finally {
      await this.dispose();
    }
  }

  async dispose(): Promise<void> {
    this.#sites.dispose();
    this.#marketFeed.dispose();
    this.#quoteWatch.dispose();
    this.#subscriptions.dispose();
    this.#accountRefresh.dispose();
    this.#instrumentRefresh.dispose();
    this.#reversePositionService.dispose();
    this.#sentOrders.dispose();
    this.#unwantedOrders.dispose();
    this.#stopOrderWatch.dispose();
    for (const unsubscribe of this.#unsubscribers.splice(0)) unsubscribe();
    this.#dropClient();
    this.#resetQueries();
    this.#protocolAdapter.resetInitState();
    this.#missingAnswers.dispose();
    this.#gatewayWatch.dispose();
    await this.#link.close();
    this.#session.dispose();
  }

  async #executeCommand(senderId: number, command: TradingCommand): Promise<unknown> {
    const execute = this.#commands[command.type] as (command: TradingCommand, senderId: number) => unknown;
    return execute(command, senderId);
  }

  #ensureClient(): TradingClient {
    if (!this.#link.isConnected()) throw new Error('未连接到服务器，请先登录');
    this.#client ??= new TradingClient({
      wsManager: this.#link,
      queryManager: this.#queryManager,
      metadataQueryManager: this.#metadataQueryManager,
      eventEmitter: this.#emitter,
      tradingStore: this.#store,
      confirmOrderRisk: async () => true,
      logger: this.#options.logger,
      isOrderAckWaitEnabled: this.#options.isOrderAckWaitEnabled,
      orderAckTimeoutMs: this.#options.orderAckTimeoutMs,
    });
    return this.#client;
  }

  /** While the session is away nothing can be sent; the orders are cancelled as soon as it is back. */
  #cancelAllOrders(): void {
    const isAway = !this.#link.isConnected() || !this.#store.getState().isLoggedIn;
    if (isAway && this.#unwantedOrders.hasSession) {
      this.#emitter.emit('allOrdersCancelled');
      throw new Error(CANCELS_WAIT);
    }
    this.#ensureClient().cancelAll();
  }

  #dropClient(): void {
    this.#client?.dispose();
    this.#client = undefined;
  }

  #expireSession(): void {
    this.#instrumentRefresh.finishInstrumentRefresh();
    this.#resetMarketData();
    // Before it goes: whoever waits for an answer reads why none comes.
    this.#client?.loseSession();
    this.#dropClient();
    this.#session.handleSessionExpired();
  }

  #prepareNewLink(isSameGateway: boolean): void {
    this.#dropClient();
    this.#gatewayWatch.reset();
    this.#resetQueries();
    // Nobody knows how the prices have moved meanwhile.
    this.#resetMarketData();
    if (isSameGateway) this.#protocolAdapter.beginNewLink();
    else this.#protocolAdapter.resetInitState();
  }

  /** The link was gone for a while: asks for everything that may have happened in the meantime. */
  #resumeSession(): void {
    this.#ensureClient();
    this.#subscriptions.resubscribe();
    this.#accountRefresh.syncAccountRefreshTimer();
    this.#askForEverything();
  }

  #askForEverything(): void {
    const client = this.#client;
    if (!client) return;
    client.refreshPositions();
    client.refreshOrders();
    client.refreshTrades();
    client.refreshExecOrders();
    client.refreshAccount();
    client.refreshConditionalOrders();
  }

  #resetMarketData(): void {
    this.#subscriptions.forgetSubscribed();
    this.#marketFeed.reset();
  }

  #resetQueries(): void {
    this.#queryManager.reset();
    this.#metadataQueryManager.reset();
  }

  /** The owners of quotes stay: their windows still show the same instruments when the next login comes. */
  #endSession(): void {
    this.#instrumentRefresh.finishInstrumentRefresh();
    this.#resetMarketData();
    this.#dropClient();
    this.#thresholds.forget();
    this.#unwantedOrders.reset();
    this.#sentOrders.reset();
    this.#stopOrderWatch.reset();
    this.#feedback.leaveSession();
    this.#resetQueries();
    this.#protocolAdapter.leaveSession();
  }
}
