import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { accountKey, type LoginAccount } from '@/ctp-trading/requests/session';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import { isInstrumentQueryContext } from '@/ctp-trading/vocabulary/query-types';
import type { GatewayMessage } from '@/gateway-protocol/message';
import { ProtocolAdapter } from '../adapter/protocol-adapter';
import { URGENT_NOTICE } from '../feedback/trading-feedback';
import type { RuntimeLink } from './link/runtime-link';
import { LoginSession } from './login-session';
import { MarketFeed } from './quotes/market-feed';
import { MarketSubscriptions } from './quotes/market-subscriptions';
import { QuoteWatch } from './quotes/quote-watch';
import { AccountRefresh } from './refresh/account-refresh';
import { InstrumentRefresh } from './refresh/instrument-refresh';
import { MarginRefresh } from './refresh/margin-refresh';
import type { CtpMainRuntimeOptions } from './runtime-options';
import { ThresholdTemplates } from './threshold-templates';

/** The login and what it brings: quotes, the account, the catalogue, the limits on orders. */
export class RuntimeSession {
  readonly adapter: ProtocolAdapter;
  readonly login: LoginSession;
  readonly marketFeed: MarketFeed;
  readonly subscriptions: MarketSubscriptions;
  readonly accountRefresh: AccountRefresh;
  readonly instrumentRefresh: InstrumentRefresh;
  readonly thresholds: ThresholdTemplates;
  readonly #link: RuntimeLink;
  readonly #quoteWatch: QuoteWatch;
  readonly #marginRefresh: MarginRefresh;
  readonly #endTrading: () => void;
  readonly #publishFeedback: CtpMainRuntimeOptions['publishFeedback'];
  /** Accounts whose user has read that nobody trades for him any more. */
  readonly #toldEnds = new Set<string>();
  readonly #undo: readonly (() => void)[];

  /** `endTrading`: orders and stops that only make sense within a session end with it. */
  constructor(options: CtpMainRuntimeOptions, link: RuntimeLink, endTrading: () => void) {
    const { logger, storage, publishMarketBatch, publishFeedback } = options;
    const { emitter, store, isConnected, ensureClient, findClient } = link;
    this.#link = link;
    this.#endTrading = endTrading;
    this.#publishFeedback = publishFeedback;
    this.adapter = new ProtocolAdapter({
      eventEmitter: emitter,
      tradingStore: store,
      queryManager: link.queries,
      metadataQueryManager: link.metadataQueries,
      logger,
      isChangingPassword: () => this.login.isChangingPassword(),
      onChangePasswordResponse: (success, errorMsg) => this.login.handlePasswordChanged(success, errorMsg),
      onLogoutCompleted: () => this.login.finishLogout(),
      onSessionLoginRequired: () => this.login.handleSessionLoginRequired(),
      onBootstrapDeclineLogout: () => void this.login.logoutSession(),
      onLeftSessionFound: () => void this.login.replaceLeftSession(),
      onReadySessionFound: () => this.login.handleReady(),
      onSessionResumed: () => this.#resume(),
    });
    this.marketFeed = new MarketFeed(publishMarketBatch, (id) => this.subscriptions.subscribed.has(id));
    this.subscriptions = new MarketSubscriptions({
      emitter,
      store,
      logger,
      findClient,
      onUnsubscribed: (symbols) => this.marketFeed.forget(symbols),
    });
    this.#quoteWatch = new QuoteWatch({
      store,
      marketFeed: this.marketFeed,
      getSubscribed: () => this.subscriptions.subscribed,
    });
    this.accountRefresh = new AccountRefresh({ store, logger, queryManager: link.queries, findClient });
    this.#marginRefresh = new MarginRefresh({ store, queryManager: link.queries, findClient });
    this.instrumentRefresh = new InstrumentRefresh({ store, logger, isConnected, getClient: ensureClient });
    this.thresholds = new ThresholdTemplates(store, storage);
    this.login = new LoginSession({
      store,
      logger,
      link: link.gateway,
      adapter: this.adapter,
      getClient: ensureClient,
      saveCredentials: (credentials) => storage.saveCredentials(credentials),
      resetMarketData: () => this.#resetMarketData(),
      resetQueries: () => link.resetQueries(),
      endSession: () => this.#end(),
      onReloginEnded: (reason) => {
        const { account } = this.login;
        if (!account) return;
        this.#toldEnds.add(this.#account);
        tellReloginEnded(store, publishFeedback, account, reason);
      },
    });
    this.#undo = this.#followEvents();
  }

  handleMessage(message: GatewayMessage): void {
    if (message.type === 'md.tick') this.marketFeed.take(message.data ?? {});
    else this.adapter.handleMessage(message);
  }

  /** True when the lost link ends a session that was about to end anyway. */
  handleLinkLost(): boolean {
    this.instrumentRefresh.finishInstrumentRefresh();
    return this.login.handleLinkLost();
  }

  prepareNewLink(isSameGateway: boolean): void {
    // Nobody knows how the prices have moved meanwhile.
    this.#resetMarketData();
    if (isSameGateway) this.adapter.beginNewLink();
    else this.adapter.resetInitState();
  }

  /** The window can no longer be served. */
  clearSender(senderId: number): void {
    this.subscriptions.clearSender(senderId);
    this.accountRefresh.clearSender(senderId);
  }

  /** Serves the windows as the session of the runtime before did. */
  takeOwners(from: RuntimeSession): void {
    this.subscriptions.takeOwners(from.subscriptions);
    this.accountRefresh.takeOwners(from.accountRefresh);
  }

  dispose(): void {
    this.marketFeed.dispose();
    this.#quoteWatch.dispose();
    this.subscriptions.dispose();
    this.accountRefresh.dispose();
    this.#marginRefresh.dispose();
    this.instrumentRefresh.dispose();
    for (const remove of this.#undo) remove();
  }

  #followEvents(): readonly (() => void)[] {
    const { login, subscriptions, instrumentRefresh, thresholds } = this;
    const { emitter, store, gateway, ensureClient } = this.#link;
    return [
      emitter.on('loginSuccess', ({ isChangePassword }) => login.handleLoginSuccess(isChangePassword)),
      emitter.on('loginFailed', (failure) => login.handleLoginFailed(failure)),
      emitter.on('logoutAcknowledged', ({ success }) => {
        if (!success) login.handleLogoutRefused();
      }),
      emitter.on('sessionExpired', () => this.#expire()),
      emitter.on('traderDisconnected', () => instrumentRefresh.finishInstrumentRefresh()),
      emitter.on('bootstrapCompleted', ({ refreshInstrumentCatalog }) => {
        login.handleReady();
        // At another one's login the end stays what it was.
        if (this.#toldEnds.delete(this.#account))
          this.#publishFeedback({ ...SESSION_BACK, id: noticeId(this.#account) });
        gateway.enableReconnect();
        subscriptions.resubscribe();
        if (refreshInstrumentCatalog) instrumentRefresh.refreshInstrumentCatalog();
        const client = ensureClient();
        thresholds.begin(client);
        // The gateway has kept them, and may have carried some out meanwhile.
        client.refreshConditionalOrders();
      }),
      emitter.on('positionsSnapshotCommitted', () => subscriptions.scheduleActiveTradingSync()),
      emitter.on('instrumentsQueried', ({ isLast, source, queryPhase }) => {
        if (isLast && source === 'query' && queryPhase === 'background') {
          instrumentRefresh.finishInstrumentRefresh();
        }
      }),
      emitter.on('thresholdRulesUpdated', ({ productThresholdConfig }) =>
        thresholds.takeReported(productThresholdConfig),
      ),
      emitter.on('queryError', ({ context, message }) => {
        if (!isInstrumentQueryContext(context)) return;
        instrumentRefresh.finishInstrumentRefresh();
        store.updateInstrumentCatalogStatus({ loading: false, error: message });
      }),
    ];
  }

  get #account(): string {
    const { account } = this.login;
    return account ? accountKey(account) : '';
  }

  #expire(): void {
    this.instrumentRefresh.finishInstrumentRefresh();
    this.#resetMarketData();
    // Before it goes: whoever waits for an answer reads why none comes.
    this.#link.findClient()?.loseSession();
    this.#link.dropClient();
    this.login.handleSessionExpired();
  }

  /** The link was gone for a while: asks for everything that may have happened in the meantime. */
  #resume(): void {
    this.#link.ensureClient();
    this.subscriptions.resubscribe();
    this.accountRefresh.syncAccountRefreshTimer();
    this.#link.askForEverything();
  }

  #resetMarketData(): void {
    this.subscriptions.forgetSubscribed();
    this.marketFeed.reset();
  }

  /** The owners of quotes stay: their windows still show the same instruments when the next login comes. */
  #end(): void {
    this.instrumentRefresh.finishInstrumentRefresh();
    this.#resetMarketData();
    this.#link.dropClient();
    this.thresholds.forget();
    this.#endTrading();
    this.#link.resetQueries();
    this.adapter.leaveSession();
  }
}

const noticeId = (account: string) => `automatic-login:${account}`;

const SESSION_BACK = {
  type: 'notification',
  title: '交易账户已重新登录',
  description: '委托、持仓和条件单已恢复',
  tone: 'success',
} as const;

/** Nobody trades any more for somebody who may not sit before the screen. */
function tellReloginEnded(
  store: TradingStore,
  publishFeedback: CtpMainRuntimeOptions['publishFeedback'],
  account: LoginAccount,
  reason: string,
): void {
  const stops = countWatchedStops(store.getState());
  const description = [`${reason}，请重新登录交易账户`, stops > 0 && `此前监控的 ${stops} 个条件单已停止监控`]
    .filter(Boolean)
    .join('；');
  store.updateWSStatus('disconnected', `自动登录已停止: ${description}`, 'login-refused');
  // Another account may log in before it is closed.
  publishFeedback({
    ...URGENT_NOTICE,
    id: noticeId(accountKey(account)),
    title: '自动登录已停止',
    description: `${account.userId}：${description}`,
  });
}
