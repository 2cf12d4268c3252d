import type { PasswordChangeResult } from '@/ctp-trading/records/session';
import {
  accountKey,
  type ChangePasswordInput,
  type LoginAccount,
  type LoginInput,
} from '@/ctp-trading/requests/session';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { LoginRefusal } from '@/ctp-trading/vocabulary/login-refusals';
import type { ProtocolAdapter } from '../adapter/protocol-adapter';
import type { TradingClient } from '../client/trading-client';
import type { GatewayLink } from './link/gateway-link';
import { ReloginPatience } from './link/relogin-patience';

const CTP_LOGOUT_ACK_TIMEOUT_MS = 1_500;
const RELOGIN_ANSWER_MS = 15_000;
/** A broker's front takes its time on a busy morning. */
const LOGIN_ANSWER_MS = 60_000;
const PASSWORD_ANSWER_MS = 20_000;
const PASSWORD_IN_DOUBT = '结果未知，密码可能已经修改，请重新登录确认';

interface SessionContext {
  readonly store: TradingStore;
  readonly logger: TradingLogger;
  readonly link: GatewayLink;
  readonly adapter: ProtocolAdapter;
  /** Fails when there is no link. */
  readonly getClient: () => TradingClient;
  readonly saveCredentials: (credentials: LoginInput) => void;
  /** Quotes of the session before are void. */
  readonly resetMarketData: () => void;
  /** Queries of the session before will not be answered. */
  readonly resetQueries: () => void;
  /** Everything that only makes sense within a session ends. */
  readonly endSession: () => void;
  /** The session will not come back by itself. */
  readonly onReloginEnded: (reason: string) => void;
}

interface LogoutWait {
  readonly promise: Promise<void>;
  readonly resolve: () => void;
  readonly reject: (error: Error) => void;
}

/** Logs the trading account in and out, changes its password, and brings a lost session back. */
export class LoginSession {
  readonly #context: SessionContext;
  /** Held as long as this run may log in again by itself. */
  #lastLoginCredentials: LoginInput | undefined;
  #lastAccount: LoginAccount | undefined;
  #pendingSessionRelogin = false;
  #reloginTimer: ReturnType<typeof setTimeout> | undefined;
  #isUnattended = false;
  #hasComeByHand = false;
  readonly #patience = new ReloginPatience();
  /** The login under way has ended the session that was left once already. */
  #hasReplacedSession = false;
  /** The next automatic login waits for its time. */
  #isReloginPlanned = false;
  #passwordTimer: ReturnType<typeof setTimeout> | undefined;
  #pendingPasswordChange: Omit<ChangePasswordInput, 'siteId'> | undefined;
  /** Outlives the reset that follows every change. */
  #pendingPasswordChangeResult: PasswordChangeResult | undefined;
  #isLoggingOut = false;
  #disconnectAfterLogout = false;
  #logoutWaiter: LogoutWait | undefined;
  /** Ends when nothing is left of the session that the user has left last. */
  #departure: Promise<void> = Promise.resolve();

  constructor(context: SessionContext) {
    this.#context = context;
  }

  isChangingPassword(): boolean {
    return this.#pendingPasswordChange !== undefined;
  }

  /** Errors of a session that is being left are of no interest. */
  isLeaving(): boolean {
    return this.#isLoggingOut || this.#disconnectAfterLogout;
  }

  /** As the user asks for it. */
  async login(credentials: LoginInput): Promise<void> {
    // He has not waited for the answer, and may be refused with the password that he knows.
    if (this.isChangingPassword()) {
      clearTimeout(this.#passwordTimer);
      this.#keepPasswordChangeResult({ success: false, errorMsg: PASSWORD_IN_DOUBT, isUnknown: true });
    }
    await this.#makeRoomFor(credentials);
    this.#isUnattended = false;
    this.#hasReplacedSession = false;
    this.#sendLogin(credentials);
  }

  /** The logout before has never arrived: it is sent again, and the login after it. */
  async replaceLeftSession(): Promise<void> {
    const { store, adapter } = this.#context;
    const credentials = this.#lastLoginCredentials;
    if (!credentials) return;
    if (this.#hasReplacedSession) {
      adapter.failLogin('上一个账户尚未退出，请稍后重试');
      return;
    }
    this.#hasReplacedSession = true;
    const { sites, currentSiteId } = store.getState();
    await this.leaveSession();
    store.updateSites(sites, currentSiteId);
    if (this.#context.link.isConnected()) this.#sendLogin(credentials);
  }

  /** Whose login is under way, or was the last one: his records may be in the state. */
  get account(): LoginAccount | undefined {
    return this.#lastAccount;
  }

  /** Nobody sits before the login that is under way, or the session that it has brought. */
  get isUnattended(): boolean {
    return this.#isUnattended;
  }

  /** The user himself has logged in for the session that is ready now. */
  get hasComeByHand(): boolean {
    return this.#hasComeByHand;
  }

  async changePassword({ userId, oldPassword, newPassword, siteId }: ChangePasswordInput): Promise<void> {
    const { store } = this.#context;
    const change = { userId, oldPassword, newPassword };
    if (store.getState().isLoggedIn) {
      this.#sendPasswordChange(change);
    } else {
      await this.#makeRoomFor({ userId, siteId });
      this.#isUnattended = false;
      this.#sendLogin({ userId, password: oldPassword, siteId, startMd: false });
    }
    this.#pendingPasswordChange = change;
  }

  handleLoginSuccess(isChangePassword: boolean): void {
    if (isChangePassword) {
      if (this.#pendingPasswordChange) this.#sendPasswordChange(this.#pendingPasswordChange);
    } else if (this.#lastLoginCredentials) {
      this.#context.saveCredentials(this.#lastLoginCredentials);
      this.#patience.reset();
    }
  }

  /** From now on a login that brings the session back is nobody's wish of this moment. */
  handleReady(): void {
    this.#hasComeByHand = !this.#isUnattended;
    this.#isUnattended = true;
  }

  /** A busy front ends no automatic login: positions stand open, and stop orders are not watched. */
  handleLoginFailed({ reason, refusal }: { readonly reason: string; readonly refusal: LoginRefusal }): void {
    this.#pendingPasswordChange = undefined;
    if (this.#isUnattended) {
      // The same refusal may be told twice.
      if (this.#isReloginPlanned && refusal !== 'final') return;
      const pauseMs = this.#patience.takeRefusal(refusal);
      if (pauseMs !== undefined) {
        this.#reloginLater(reason, pauseMs);
        return;
      }
    }
    const hadSession = this.#isUnattended && this.#lastLoginCredentials !== undefined;
    clearTimeout(this.#reloginTimer);
    this.#lastLoginCredentials = undefined;
    this.#patience.reset();
    if (hadSession) this.#context.onReloginEnded(reason);
  }

  /** Whatever the broker says, the session ends: it was opened with the old password. */
  handlePasswordChanged(success: boolean, errorMsg: string, isUnknown = false): void {
    clearTimeout(this.#passwordTimer);
    // Told already that nobody knows, the user has gone on.
    if (!this.isChangingPassword()) return;
    this.#keepPasswordChangeResult({ success, errorMsg, isUnknown });
    // The broker may ask for another password before it lets anybody in: then there is no session to leave.
    if (this.#context.store.getState().traderLoggedIn !== true) {
      this.finishLogout();
      return;
    }
    this.#isLoggingOut = true;
    this.#context.link.disableReconnect();
    this.#sendLogout();
  }

  /** Completes when the gateway has ended the session. */
  logoutSession(): Promise<void> {
    if (this.#logoutWaiter) return this.#logoutWaiter.promise;
    const { link } = this.#context;
    const waiter = createLogoutWait();
    this.#logoutWaiter = waiter;
    link.disableReconnect();
    if (link.isConnected()) {
      this.#isLoggingOut = true;
      this.#sendLogout();
    } else if (!this.#disconnectAfterLogout) {
      this.finishLogout();
    }
    return waiter.promise;
  }

  handleLogoutRefused(): void {
    const waiter = this.#logoutWaiter;
    this.#logoutWaiter = undefined;
    this.#isLoggingOut = false;
    this.#context.link.enableReconnect();
    waiter?.reject(new Error('CTP logout request failed'));
  }

  /** Whoever wants a link for the next login waits for it: the one that stands is about to close. */
  get departure(): Promise<void> {
    return this.#departure;
  }

  /** The user goes: with or without the gateway's word, nothing of the session stays. */
  logoutAndDisconnect(): Promise<void> {
    const leaving = this.#leave();
    this.#departure = leaving.catch(() => {});
    return leaving;
  }

  async #leave(): Promise<void> {
    const { store, link } = this.#context;
    const { isLoggedIn, isInitializing } = store.getState();
    // One that is still under way would stand at the gateway, for whoever comes next.
    const mayStand = this.#hasUnpreparedLogin() || this.#awaitsLogin();
    this.#disconnectAfterLogout = true;
    try {
      if (isLoggedIn || isInitializing || mayStand) await this.#logoutInTime();
    } finally {
      this.#isLoggingOut = true;
      await link.close();
      this.#disconnectAfterLogout = false;
      this.finishLogout();
    }
  }

  /** Makes room for another login over the same link. */
  async leaveSession(): Promise<void> {
    try {
      await this.#logoutInTime();
    } catch (error) {
      this.#context.logger.warn('The session before did not end in time', error);
      this.finishLogout();
    }
  }

  finishLogout(): void {
    const { store } = this.#context;
    const result = this.#pendingPasswordChangeResult;
    this.#forgetLogin();
    this.#lastAccount = undefined;
    this.#context.endSession();
    store.reset();
    if (result) store.setPasswordChangeResult(result);
    // A link that stays open is wanted for the next login.
    this.#context.link.enableReconnect();
    this.#releaseLogout();
  }

  /** True when the lost link ends a session that was about to end anyway. */
  handleLinkLost(): boolean {
    if (this.isChangingPassword()) {
      this.#keepPasswordChangeResult({
        success: false,
        errorMsg: '连接已断开，密码可能已经修改，请重新登录确认',
        isUnknown: true,
      });
    } else if (!this.isLeaving()) {
      return false;
    }
    if (!this.#disconnectAfterLogout) this.finishLogout();
    return true;
  }

  handleSessionExpired(): void {
    this.#pendingSessionRelogin = this.#context.link.isConnected();
    if (!this.#pendingSessionRelogin) this.#askForLogin();
  }

  handleSessionLoginRequired(): void {
    if (!this.#pendingSessionRelogin) return;
    this.#pendingSessionRelogin = false;
    if (!this.reloginLastSession()) this.#askForLogin();
  }

  /** False: there is nothing to log in with, or no way to do it. */
  reloginLastSession(): boolean {
    const { store, link, adapter, resetQueries } = this.#context;
    const credentials = this.#lastLoginCredentials;
    if (!credentials || this.isLeaving() || this.isChangingPassword() || !link.isConnected()) return false;
    const { isLoggedIn, isInitializing } = store.getState();
    if (isLoggedIn || isInitializing || adapter.isLoginInFlight) return true;
    resetQueries();
    adapter.resetInitState();
    store.updateConnectionOverlay('recovering');
    this.#sendLogin(credentials);
    this.#watchRelogin();
    return true;
  }

  /** Nobody sits before a login that goes on by itself: without an answer it is sent again. */
  #watchRelogin(): void {
    clearTimeout(this.#reloginTimer);
    this.#reloginTimer = setTimeout(() => {
      const { adapter } = this.#context;
      if (!adapter.isLoginInFlight) return;
      adapter.resetInitState();
      this.reloginLastSession();
    }, RELOGIN_ANSWER_MS);
  }

  #reloginLater(reason: string, pauseMs: number): void {
    const { store } = this.#context;
    this.#isReloginPlanned = true;
    store.updateWSStatus(
      'disconnected',
      `自动登录未成功（${reason}），${pauseMs / 1000} 秒后重试`,
      'reconnecting',
    );
    store.updateConnectionOverlay('recovering');
    clearTimeout(this.#reloginTimer);
    this.#reloginTimer = setTimeout(() => {
      this.#isReloginPlanned = false;
      this.reloginLastSession();
    }, pauseMs);
  }

  #sendPasswordChange(change: Omit<ChangePasswordInput, 'siteId'>): void {
    this.#context.getClient().changePassword(change);
    clearTimeout(this.#passwordTimer);
    this.#passwordTimer = setTimeout(
      () => this.handlePasswordChanged(false, PASSWORD_IN_DOUBT, true),
      PASSWORD_ANSWER_MS,
    );
  }

  /** Nobody is there any more who may get the password. */
  forgetCredentials(): void {
    this.#lastLoginCredentials = undefined;
    this.#pendingPasswordChange = undefined;
  }

  dispose(): void {
    this.#forgetLogin();
    this.#releaseLogout();
  }

  /** What is left of an earlier login would be in the way, or look like this account's. */
  async #makeRoomFor(account: LoginAccount): Promise<void> {
    const { store } = this.#context;
    const { sites, currentSiteId } = store.getState();
    const isAnother =
      this.#lastAccount !== undefined && accountKey(this.#lastAccount) !== accountKey(account);
    // The answer to another account's login would be taken for this one's.
    const isStanding = this.#hasUnpreparedLogin() || (isAnother && this.#awaitsLogin());
    if (!isStanding && !isAnother) return;
    if (isStanding) await this.leaveSession();
    else this.finishLogout();
    store.updateSites(sites, currentSiteId);
  }

  /** It still stands at the gateway, which would take no other one. */
  #hasUnpreparedLogin(): boolean {
    const { isLoggedIn, isInitializing, traderLoggedIn } = this.#context.store.getState();
    return traderLoggedIn === true && !isLoggedIn && !isInitializing && this.#context.link.isConnected();
  }

  #awaitsLogin(): boolean {
    return this.#context.adapter.isLoginInFlight && this.#context.link.isConnected();
  }

  #sendLogin(credentials: LoginInput): void {
    const { store, adapter, getClient, resetMarketData } = this.#context;
    const client = getClient();
    // A session may stand already, opened by a terminal before this one: its quotes go on.
    if (!store.getState().isLoggedIn) resetMarketData();
    clearTimeout(this.#reloginTimer);
    this.#isReloginPlanned = false;
    this.#pendingSessionRelogin = false;
    this.#lastLoginCredentials = credentials;
    // Not the password, which is forgotten earlier.
    this.#lastAccount = { siteId: credentials.siteId, userId: credentials.userId };
    adapter.markManualLoginInFlight();
    client.login(credentials);
    this.#reloginTimer = setTimeout(() => {
      if (adapter.isLoginInFlight) adapter.failLogin('没有回应，请重试');
    }, LOGIN_ANSWER_MS);
  }

  #sendLogout(): void {
    const { adapter, getClient } = this.#context;
    adapter.markLogoutInFlight();
    getClient().logout();
  }

  #logoutInTime(): Promise<void> {
    return new Promise((resolve, reject) => {
      const timer = setTimeout(
        () => reject(new Error(`CTP logout ack timed out after ${CTP_LOGOUT_ACK_TIMEOUT_MS}ms`)),
        CTP_LOGOUT_ACK_TIMEOUT_MS,
      );
      this.logoutSession()
        .finally(() => clearTimeout(timer))
        .then(resolve, reject);
    });
  }

  #keepPasswordChangeResult(outcome: Omit<PasswordChangeResult, 'id'>): void {
    const { store } = this.#context;
    const result = { id: store.getState().passwordChangeResult.id + 1, ...outcome };
    this.#pendingPasswordChange = undefined;
    this.#pendingPasswordChangeResult = result;
    store.setPasswordChangeResult(result);
  }

  #askForLogin(): void {
    const { store } = this.#context;
    store.updateWSStatus('disconnected', 'CTP 连接已重置，请重新登录交易账户', 'login-needed');
    store.updateConnectionOverlay('ctp');
  }

  #forgetLogin(): void {
    clearTimeout(this.#reloginTimer);
    clearTimeout(this.#passwordTimer);
    this.#isUnattended = false;
    this.#patience.reset();
    this.#isLoggingOut = false;
    this.#pendingPasswordChange = undefined;
    this.#pendingPasswordChangeResult = undefined;
    this.#lastLoginCredentials = undefined;
    this.#pendingSessionRelogin = false;
  }

  #releaseLogout(): void {
    const waiter = this.#logoutWaiter;
    this.#logoutWaiter = undefined;
    waiter?.resolve();
  }
}

function createLogoutWait(): LogoutWait {
  let resolve = () => {};
  let reject = (_error: Error) => {};
  const promise = new Promise<void>((onDone, onFailed) => {
    resolve = onDone;
    reject = onFailed;
  });
  // Not every logout has somebody who waits for it.
  promise.catch(() => {});
  return { promise, resolve, reject };
}
