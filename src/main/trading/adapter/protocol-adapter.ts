import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import { readLoginRefusal } from '@/ctp-trading/vocabulary/login-refusals';
import type { GatewayData, GatewayMessage } from '@/gateway-protocol/message';
import { readError, readFlag, readText } from '@/gateway-protocol/read-values';
import { isRecord } from '@/shared-core/records';
import type { TradingEventEmitter } from '../events/trading-event-emitter';
import { mapSites } from '../mapping/map-sites';
import type { QueryManager } from '../queries/query-manager';
import { AccountMessages } from './account-messages';
import { type AdapterContext, type MessageHandler, NO_LOGIN } from './adapter-context';
import { BootstrapTracker } from './bootstrap-tracker';
import { CatalogMessages } from './catalog-messages';
import { ConnectionRules } from './connection-rules';
import { LOGIN_REQUIRED, readConnectionStatus } from './connection-status';
import { endFailedLogin } from './failed-login';
import { FollowUpQueries } from './follow-up-queries';
import { GatewayErrors } from './gateway-errors';
import { OrderMessages } from './order-messages';
import { ReconciliationHold } from './reconciliation-hold';
import { createRequestAnswerHandlers } from './request-answers';

export interface ProtocolAdapterConfig {
  readonly eventEmitter: TradingEventEmitter;
  readonly tradingStore: TradingStore;
  readonly queryManager: QueryManager;
  readonly metadataQueryManager?: QueryManager;
  readonly logger?: TradingLogger;
  readonly isChangingPassword?: () => boolean;
  readonly onChangePasswordResponse?: (success: boolean, errorMsg: string) => void;
  /** After a logout: the gateway has ended both sessions. */
  readonly onLogoutCompleted?: () => void;
  readonly onSessionLoginRequired?: () => void;
  readonly onBootstrapDeclineLogout?: () => void;
  /** A login is refused because the session that the user has left still stands at the gateway. */
  readonly onLeftSessionFound?: () => void;
  /** A login was sent to a session that is ready already. */
  readonly onReadySessionFound?: () => void;
  /** The session has outlived a lost link: what happened meanwhile has to be asked for. */
  readonly onSessionResumed?: () => void;
}

/** What belongs to somebody's account. */
const RECORD_TYPES: readonly string[] = [
  'investor.info',
  'account.update',
  'position.update',
  'position.combine',
  'order.update',
  'auto_order.update',
  'trade.update',
  'exec_order.update',
  'conditional_order.update',
  'conditional_order.snapshot',
];

const IGNORED_TYPES = ['md.unsubscribe.ack', 'instrument_commission_rate.info'];

/**
 * Reads everything that the gateway says, except quotes: changes the trading state, tells the trading client
 * and the runtime by events, and tells the query queues when an answer is complete. It never writes to the
 * gateway.
 */
export class ProtocolAdapter {
  readonly #config: ProtocolAdapterConfig;
  readonly #context: AdapterContext;
  readonly #followUps: FollowUpQueries;
  readonly #reconciliation: ReconciliationHold;
  readonly #catalog: CatalogMessages;
  readonly #account: AccountMessages;
  readonly #orders: OrderMessages;
  readonly #bootstrap: BootstrapTracker;
  readonly #connectionRules: ConnectionRules;
  readonly #handlers: ReadonlyMap<string, MessageHandler>;
  /** The user has logged out: what is told of his account until the next login is not for whoever that is. */
  #hasLeft = false;
  /** The link was lost and replaced under a running session, or under the login that leads to it. */
  #hasNewLink = false;

  constructor(config: ProtocolAdapterConfig) {
    this.#config = config;
    const context: AdapterContext = {
      emitter: config.eventEmitter,
      store: config.tradingStore,
      queries: config.queryManager,
      ...(config.metadataQueryManager && { metadataQueries: config.metadataQueryManager }),
      logger: config.logger ?? console,
      login: { ...NO_LOGIN },
    };
    this.#context = context;
    const getSessionGeneration = () => this.#bootstrap.sessionGeneration;

    this.#followUps = new FollowUpQueries(context);
    this.#reconciliation = new ReconciliationHold(context);
    this.#account = new AccountMessages(context, this.#followUps, this.#reconciliation, getSessionGeneration);
    this.#orders = new OrderMessages(context, this.#followUps, this.#reconciliation);
    this.#catalog = new CatalogMessages(context, getSessionGeneration, (batch) =>
      this.#bootstrap.noteMainTdInstrumentQueryCount(batch),
    );
    this.#bootstrap = new BootstrapTracker(context, {
      onBootstrapDeclineLogout: () => config.onBootstrapDeclineLogout?.(),
      onNewSession: () => this.#catalog.dropInstruments(),
      onReady: () => this.#followUps.continueAfterLogin(),
    });
    this.#connectionRules = new ConnectionRules(context, {
      isChangingPassword: () => this.#isChangingPassword(),
      onLogoutCompleted: () => config.onLogoutCompleted?.(),
      forgetSession: () => this.resetInitState(),
      // The other half of an answer will never come, and the next one begins with its own first row.
      dropHalfAnswers: () => this.#account.reset(),
    });
    this.#handlers = this.#createHandlers();
  }

  handleMessage({ type, req_id, data }: GatewayMessage): void {
    const { logger } = this.#context;
    logger.debug(`ProtocolAdapter type=${type}`, data?.is_last);
    if (this.#hasLeft && RECORD_TYPES.includes(type)) return;
    const handle = this.#handlers.get(type);
    if (!handle) logger.warn('ProtocolAdapter ignored unknown message type', type);
    else if (isRecord(data)) handle(data, readText(req_id));
  }

  /** Begins as for a new login; the trading state stays as it is. */
  resetInitState(): void {
    Object.assign(this.#context.login, NO_LOGIN);
    this.#followUps.reset();
    this.#reconciliation.reset();
    this.#catalog.reset();
    this.#account.reset();
    this.#orders.reset();
    this.#bootstrap.reset();
    this.#hasNewLink = false;
  }

  /** After a logout. The gateway may speak of the session for a while; it does not come back by that. */
  leaveSession(): void {
    const { sessionGeneration } = this.#bootstrap;
    this.resetInitState();
    this.#orders.leaveSession();
    this.#bootstrap.ignoreSession(sessionGeneration);
    this.#hasLeft = true;
  }

  get isLoginInFlight(): boolean {
    return this.#context.login.isManualLoginInFlight;
  }

  /** Answers that the old link had begun will not be finished, and a login that it carried may never have arrived. */
  beginNewLink(): void {
    const { login, store } = this.#context;
    const { isLoggedIn, isInitializing } = store.getState();
    this.#hasNewLink = isLoggedIn || isInitializing || login.isManualLoginInFlight;
    login.isManualLoginInFlight = false;
    this.#catalog.reset();
    this.#account.reset();
    this.#bootstrap.beginNewLink();
  }

  /** The runtime is about to send a login. */
  markManualLoginInFlight(): void {
    this.#context.login.isManualLoginInFlight = true;
  }

  /** The runtime is about to send a logout. */
  markLogoutInFlight(): void {
    this.#context.login.isLoggingOut = true;
  }

  beginStrategyBatch(batchId: string): void {
    this.#followUps.beginStrategyBatch(batchId);
  }

  noteBatchOrder(batchId: string, clientOrderId: string): void {
    this.#followUps.noteBatchOrder(batchId, clientOrderId);
  }

  endStrategyBatch(batchId: string): void {
    this.#followUps.endStrategyBatch(batchId);
  }

  #isChangingPassword(): boolean {
    return this.#config.isChangingPassword?.() ?? false;
  }

  #createHandlers(): Map<string, MessageHandler> {
    const context = this.#context;
    const bootstrap = this.#bootstrap;
    const catalog = this.#catalog;
    const account = this.#account;
    const orders = this.#orders;
    const { settlement } = bootstrap;
    const errors = new GatewayErrors(context, {
      dropInstruments: () => catalog.dropInstruments(),
      dropPositions: () => account.reset(),
      onPositionQueryFailed: () => this.#followUps.continueAfterPositionQuery(),
      onLoginRefused: (reason) => this.#refuseLogin(reason),
      getLatestStatus: () => bootstrap.latestStatus,
    });
    const handlers: Record<string, MessageHandler> = {
      ...createRequestAnswerHandlers(context),
      ...errors.queryAckHandlers,
      error: (data, reqId) => errors.handleError(data, reqId),

      'site.list.ack': (data) => this.#handleSiteList(data),
      'user.login.ack': (data) => this.#handleLoginAck(data),
      'user.logout.ack': (data) => this.#handleLogoutAck(data),
      'user.change_password.ack': (data) => this.#handleChangePasswordAck(data),
      'connection.status': (data) => this.#handleConnectionStatus(data),

      'bootstrap.progress': (data) => bootstrap.handleFrame(data),
      'bootstrap.complete': (data) => bootstrap.handleFrame(data),
      'bootstrap.failed': (data) => bootstrap.handleFrame(data),
      'bootstrap.settlement.decline.ack': (data) => settlement.handleDeclineAck(data),
      'settlement.info': (data) => settlement.handleInfo(data),
      'settlement.confirm': (data) => settlement.handleConfirm(data),
      'settlement.confirm.ack': (data) => settlement.handleConfirmAck(data),

      'exchange.list': (data) => catalog.handleExchanges(data),
      'product.list': (data) => catalog.handleProducts(data),
      'instrument.list': (data) => catalog.handleInstruments(data),
      'investor.info': (data) => catalog.handleInvestor(data),
      'broker_trading_params.info': (data) => catalog.handleBrokerTradingParams(data),

      'account.update': (data) => account.handleAccount(data),
      'position.update': (data) => account.handlePosition(data),
      'position.combine': (data) => account.handlePositionCombine(data),
      'position_detail.update': (data) => account.handlePositionDetail(data),

      'order.update': (data) => orders.handleOrder(data),
      'trade.update': (data) => orders.handleTrade(data),
      'exec_order.update': (data) => orders.handleExecOrder(data),
    };
    for (const type of IGNORED_TYPES) handlers[type] = () => {};
    return new Map(Object.entries(handlers));
  }

  #handleSiteList(data: GatewayData): void {
    const { emitter } = this.#context;
    if (!readFlag(data.success)) {
      emitter.emit('siteListFailed', {
        reason: '站点列表加载失败，请检查后端配置',
        code: 'site-list-failed',
      });
      return;
    }
    const sites = mapSites(data);
    const [first] = sites;
    if (first) {
      emitter.emit('siteListReceived', { sites, currentSiteId: readText(data.site_id) || first.siteId });
    } else {
      emitter.emit('siteListFailed', {
        reason: '未发现 CTP 站点配置，请检查站点 catalog / 安装资源',
        code: 'no-sites',
      });
    }
  }

  /** Only a refusal decides anything: how a login goes on is told by the connection status. */
  #handleLoginAck(data: GatewayData): void {
    const { logger, store } = this.#context;
    if (readFlag(data.success)) {
      this.#hasLeft = false;
      // Every gateway counts its sessions from 1: the new one may have the number of the one that was left.
      this.#bootstrap.ignoreSession(0);
      logger.debug('登录请求已确认，等待 connection.status');
      return;
    }
    const { errorCode, errorMessage } = readError(data);
    if (errorCode !== 'ALREADY_LOGGED_IN') {
      this.#refuseLogin(errorMessage || '登录失败');
    } else if (this.#isChangingPassword()) {
      this.#askForNewPassword();
    } else if (this.#hasLeft) {
      this.#config.onLeftSessionFound?.();
    } else if (store.getState().isLoggedIn) {
      this.#takeReadySession();
    } else {
      logger.debug('登录请求已在进行中，等待 connection.status');
      // It went out over the link before, and part of what it has brought may have gone by.
      this.#hasNewLink = true;
    }
  }

  /** It was ready before the login was sent, and nothing more is said of it. */
  #takeReadySession(): void {
    this.#context.login.isManualLoginInFlight = false;
    this.#config.onReadySessionFound?.();
  }

  /** The login under way leads to nothing. */
  failLogin(reason: string): void {
    if (this.#context.store.getState().isLoggedIn) this.#takeReadySession();
    else this.#refuseLogin(reason);
  }

  #refuseLogin(reason: string): void {
    const { emitter, store, login } = this.#context;
    const refusal = readLoginRefusal(reason);
    if (refusal === 'must-change-password' && this.#isChangingPassword()) {
      this.#askForNewPassword();
      return;
    }
    // The gateway brings a session back by itself. It goes on trying, or asks for a login in the end.
    const isOwnLogin = login.isManualLoginInFlight || !store.getState().isLoggedIn;
    if (!isOwnLogin && (refusal === 'not-yet' || refusal === 'other')) {
      store.updateWSStatus('disconnected', `交易前置尚未就绪: ${reason}`, 'reconnecting');
      return;
    }
    store.updateWSStatus('disconnected', `登录失败: ${reason}`, 'login-refused');
    endFailedLogin(this.#context);
    emitter.emit('loginFailed', { reason, refusal });
  }

  /** The old password has served its purpose. */
  #askForNewPassword(): void {
    const { emitter, store } = this.#context;
    emitter.emit('loginSuccess', { userId: store.getState().account.accountId, isChangePassword: true });
  }

  #handleLogoutAck(data: GatewayData): void {
    const { emitter, store, login, logger } = this.#context;
    const isUnderWay = readFlag(data.success) && (store.getState().isLoggedIn || login.isLoggingOut);
    login.isLoggingOut = isUnderWay;
    if (isUnderWay) logger.debug('退出登录请求已发送，等待 CTP logout 完成');
    emitter.emit('logoutAcknowledged', { success: data.success !== false });
  }

  #handleChangePasswordAck(data: GatewayData): void {
    const errorMsg = readText(data.error_msg) || readError(data).errorMessage;
    this.#config.onChangePasswordResponse?.(readFlag(data.success), errorMsg);
  }

  #handleConnectionStatus(data: GatewayData): void {
    const bootstrap = this.#bootstrap;
    const status = bootstrap.accept(readConnectionStatus(data));
    if (!status) return;
    const isNewLogin = status.traderLoggedIn === true && this.isLoginInFlight;
    if (isNewLogin && !bootstrap.isOfLeftSession(status)) this.#hasLeft = false;
    this.#connectionRules.apply(status);
    if (status.sessionLifecycle === LOGIN_REQUIRED) this.#config.onSessionLoginRequired?.();
    // Nobody is let into a session that has outlived its user at the gateway.
    if (!this.#isChangingPassword() && !this.#hasLeft) bootstrap.noteBootstrap(status);
    bootstrap.settlement.consumePendingInfo(status);
    this.#reconciliation.update(status.startupReconciliation === 'PENDING');
    if (status.traderReady !== true) return;
    // Positions that were held back until now may lack the trades that followed them.
    this.#followUps.continueAfterPositionQuery();
    if (this.#hasNewLink && this.#context.store.getState().isLoggedIn) {
      this.#hasNewLink = false;
      this.#config.onSessionResumed?.();
    }
  }
}
