import {
  CTP_CONNECTION_STATUS_MESSAGE,
  type FrontCode,
  recoveredFrom,
} from '@/ctp-trading/vocabulary/connection-status';
import type { AdapterContext } from './adapter-context';
import type { ConnectionStatus } from './connection-status';

interface ConnectionHooks {
  readonly isChangingPassword: () => boolean;
  readonly onLogoutCompleted?: () => void;
  /** The session is over: nothing that was collected or asked for in it counts any more. */
  readonly forgetSession: () => void;
  readonly dropHalfAnswers: () => void;
}

/** What the reports on the fronts and the login mean for the session on the screen. */
export class ConnectionRules {
  readonly #context: AdapterContext;
  readonly #hooks: ConnectionHooks;

  constructor(context: AdapterContext, hooks: ConnectionHooks) {
    this.#context = context;
    this.#hooks = hooks;
  }

  apply(status: ConnectionStatus): void {
    this.#takeSiteAndDay(status);
    if (this.#context.login.isLoggingOut) {
      this.#followLogout(status);
      return;
    }
    this.#context.store.updateFrontConnection(status);
    if (this.#endsHere(status) || this.#needsLogin(status) || this.#losesTrader(status)) return;
    if (status.traderLoggedIn === true) {
      this.#greetTrader();
      if (this.#hooks.isChangingPassword()) return;
    }
    // A session that has ended is not kept open for want of quotes.
    if (this.#losesLogin(status) || this.#losesMarket(status)) return;
    this.#recover(status);
  }

  #takeSiteAndDay({ siteId, tradingDay }: ConnectionStatus): void {
    const { emitter, store } = this.#context;
    if (siteId) {
      const sites = store.getState().sites.map((site) => ({ ...site, isCurrent: site.siteId === siteId }));
      emitter.emit('siteListReceived', { sites, currentSiteId: siteId });
    }
    // Before a front knows its day it names none, or one of long ago. Within a session the day never goes back.
    const { isLoggedIn, tradingDay: known } = store.getState();
    const isDay = /^20\d{6}$/.test(tradingDay);
    if (isDay && (!isLoggedIn || tradingDay > known)) store.updateTradingDay(tradingDay);
  }

  #followLogout(status: ConnectionStatus): void {
    const { login, logger } = this.#context;
    if (status.traderLoggedIn === true || status.mdLoggedIn === true) {
      logger.debug('退出登录进行中，忽略中间连接状态:', status);
      return;
    }
    logger.debug('CTP logout 完成');
    login.isLoggingOut = false;
    this.#hooks.onLogoutCompleted?.();
  }

  /** The gateway ends the session, or has lost the site altogether. */
  #endsHere({ sessionLifecycle, siteConnected }: ConnectionStatus): boolean {
    const { login, store } = this.#context;
    if (sessionLifecycle === 'ENDING') {
      this.#hooks.dropHalfAnswers();
      login.isWaitingCtpReconnect = true;
      login.isManualLoginInFlight = false;
      this.#stopInitializing();
      this.#resetQueries();
      return true;
    }
    if (siteConnected !== false) return false;
    this.#hooks.dropHalfAnswers();
    if (store.getState().isLoggedIn) this.#expireSession();
    return true;
  }

  /** Whatever the state of the fronts: there is nothing to wait for. */
  #needsLogin({ isLoginRequired }: ConnectionStatus): boolean {
    if (!isLoginRequired || !this.#hasLogin()) return false;
    if (!this.#context.login.isManualLoginInFlight) this.#expireSession();
    return true;
  }

  #losesTrader(status: ConnectionStatus): boolean {
    if (status.traderConnected !== false) return false;
    this.#hooks.dropHalfAnswers();
    const { login, emitter } = this.#context;
    login.traderConnected = false;
    login.traderConnectionInitialized = true;
    const marketIsDown = isMarketDown(status);
    if (!this.#hasSession()) {
      this.#showFront('disconnected', marketIsDown ? 'fronts-down' : 'trader-down');
      return true;
    }
    this.#stopInitializing();
    login.isWaitingCtpReconnect = true;
    this.#resetQueries();
    emitter.emit('traderDisconnected');
    if (marketIsDown) emitter.emit('mdDisconnected');
    return true;
  }

  #greetTrader(): void {
    const { login, store, emitter } = this.#context;
    // From now on a logout is the end of this session, no longer that of the one before.
    login.isManualLoginInFlight = false;
    const hasRecovered = login.traderConnectionInitialized && !login.traderConnected;
    login.traderConnectionInitialized = true;
    login.traderConnected = true;
    if (hasRecovered) this.#showFront('connected', 'trader-recovered');
    if (login.loginSuccessEmitted) return;
    login.loginSuccessEmitted = true;
    emitter.emit('loginSuccess', {
      userId: store.getState().account.accountId,
      isChangePassword: this.#hooks.isChangingPassword(),
    });
  }

  #losesMarket(status: ConnectionStatus): boolean {
    if (!isMarketDown(status)) return false;
    if (this.#hasSession()) {
      this.#context.logger.warn('行情前置未连接，保留交易会话并继续恢复/展示交易数据');
      this.#context.emitter.emit('mdDisconnected');
    }
    return true;
  }

  #losesLogin({ traderLoggedIn }: ConnectionStatus): boolean {
    if (traderLoggedIn !== false) return false;
    this.#hooks.dropHalfAnswers();
    const { login, emitter } = this.#context;
    if (login.isWaitingCtpReconnect) emitter.emit('ctpReconnectWaiting');
    else if (this.#hasLogin() && !login.isManualLoginInFlight) this.#expireSession();
    return true;
  }

  #recover({ traderLoggedIn, traderReady }: ConnectionStatus): void {
    const { login, store } = this.#context;
    if (traderLoggedIn === true) login.isWaitingCtpReconnect = false;
    const { isLoggedIn, connectionOverlay, statusCode } = store.getState();
    if (!isLoggedIn || traderReady !== true) return;
    if (connectionOverlay !== 'ctp' && connectionOverlay !== 'backend') return;
    this.#showFront('connected', recoveredFrom(statusCode));
    store.updateConnectionOverlay(null);
  }

  #showFront(status: 'connected' | 'disconnected', code: FrontCode): void {
    this.#context.store.updateWSStatus(status, CTP_CONNECTION_STATUS_MESSAGE[code], code);
  }

  /** There is a session to lose: the user trades in it, or has confirmed its statement. */
  #hasSession(): boolean {
    return this.#context.store.getState().isLoggedIn || this.#context.login.isSettlementConfirmed;
  }

  /** The trader was logged in when he was last heard of, or about to be. */
  #hasLogin(): boolean {
    const { store, login } = this.#context;
    const { isLoggedIn, isInitializing } = store.getState();
    return isLoggedIn || isInitializing || login.loginSuccessEmitted;
  }

  #expireSession(): void {
    this.#hooks.forgetSession();
    this.#resetQueries();
    this.#context.emitter.emit('sessionExpired');
  }

  #stopInitializing(): void {
    this.#context.login.isInitializing = false;
    this.#context.store.updateInitializationQuery('');
  }

  #resetQueries(): void {
    this.#context.queries.reset();
    this.#context.metadataQueries?.reset();
  }
}

function isMarketDown({ mdConnected, mdLoggedIn }: ConnectionStatus): boolean {
  return mdConnected === false || mdLoggedIn === false;
}
