import type { TradingState } from '@/ctp-trading/state/trading-state';
import { CTP_DESKTOP_ONLY_ERROR } from '../../../shared/trading/desktop-only';
import { PasswordChangeResults, refusePasswordChange } from '../password/password-change';
import { createPasswordForm, type PasswordForm, validatePasswordChangeForm } from '../password/password-form';
import { type Endpoint, resolveInitialEndpoint } from './endpoint';
import { followTrading } from './follow-trading';
import { GatewayAccess } from './gateway-access';
import type { CtpLoginDeps } from './login-deps';
import {
  type CtpLoginForm,
  createInitialFormData,
  type LoginFieldErrors,
  plainAccount,
  validateLoginForm,
} from './login-form';
import { CTP_CONNECTION_ERROR } from './login-messages';
import {
  type CtpLoginStage,
  clearLoginFailureStatus,
  createErrorStatus,
  INITIAL_LOGIN_STATUS,
} from './login-status';
import { LoginStore } from './login-store';
import { loadRememberedCtpAccount, saveLastCtpSiteId, saveRememberedCtpAccount } from './remembered-account';

/**
 * Logs a trading account in: connects to the gateway, learns the brokers' sites, sends the login and follows the
 * trading state until the session is ready or has failed. It never tries again by itself.
 */
export class CtpLoginMachine {
  readonly store: LoginStore;
  readonly #deps: CtpLoginDeps;
  readonly #gateway: GatewayAccess;
  readonly #passwordResults: PasswordChangeResults;
  #isAttemptSent = false;
  #settlementCancelled = false;
  /** What the login form named when the password dialog was opened last. */
  #passwordDialogAccount = '';

  constructor(deps: CtpLoginDeps) {
    const { account, remember } = loadRememberedCtpAccount();
    const form = createInitialFormData(resolveInitialEndpoint(deps.bridge));
    this.#deps = deps;
    this.store = new LoginStore({
      status: INITIAL_LOGIN_STATUS,
      form: { ...form, account, rememberAccount: remember },
      fieldErrors: {},
      siteListState: 'idle',
      connectionSettingsError: '',
      passwordForm: createPasswordForm(),
      passwordChangeError: '',
      isChangePasswordOpen: false,
    });
    this.#gateway = new GatewayAccess(deps, this.store);
    this.#passwordResults = new PasswordChangeResults(deps, this.store);
  }

  /** For as long as the dialog is there, open or not. Returns the undo. */
  follow(): () => void {
    const trading = this.#deps.store;
    void this.#fillRememberedAccount();
    let previous = trading.getState();
    this.#onTradingChange(previous, previous);
    return trading.subscribe((current) => {
      const before = previous;
      previous = current;
      this.#onTradingChange(before, current);
    });
  }

  /** For as long as the dialog is open. */
  open(): () => void {
    return this.#gateway.open();
  }

  readonly editForm = (part: Partial<CtpLoginForm>): void => {
    const { form, fieldErrors, status } = this.store.getState();
    this.store.change({
      form: { ...form, ...part },
      fieldErrors: withoutFields(fieldErrors, Object.keys(part)),
      status: clearLoginFailureStatus(status),
    });
    if (part.server !== undefined || part.port !== undefined) this.#gateway.noteEndpointEdit();
  };

  /** Back to the gateway that the desktop host has started. */
  readonly restoreEndpoint = (): void => {
    const { host, port } = resolveInitialEndpoint(this.#deps.bridge);
    this.editForm({ server: host, port: String(port) });
  };

  readonly editPasswordForm = (part: Partial<PasswordForm>): void => {
    this.store.change({ passwordForm: { ...this.store.getState().passwordForm, ...part } });
  };

  readonly setIsChangePasswordOpen = (isChangePasswordOpen: boolean): void => {
    const { passwordForm, form } = this.store.getState();
    // What was typed for one account means nothing to the next.
    const isOutdated = !passwordForm.account || form.account !== this.#passwordDialogAccount;
    if (isChangePasswordOpen) this.#passwordDialogAccount = form.account;
    this.store.change({
      isChangePasswordOpen,
      passwordChangeError: '',
      passwordForm: isChangePasswordOpen && isOutdated ? createPasswordForm(form.account) : passwordForm,
    });
  };

  /** The login will stop now, and that is no failure. */
  readonly markSettlementCancelRequested = (): void => {
    this.#settlementCancelled = true;
  };

  readonly submitLogin = async (): Promise<void> => {
    const deps = this.#deps;
    const { store } = this;
    const { form, status } = store.getState();
    if (status.stage !== 'idle') return;
    if (!deps.bridge) {
      store.change({ status: createErrorStatus(CTP_DESKTOP_ONLY_ERROR) });
      return;
    }
    const { wsStatus, sites } = deps.store.getState();
    const validation = validateLoginForm(form, sites);
    if (!validation.ok) {
      store.change({ fieldErrors: validation.errors });
      return;
    }
    this.#settlementCancelled = false;
    store.change({ fieldErrors: {}, connectionSettingsError: '' });
    const message = wsStatus === 'connected' ? '正在登录...' : '正在连接服务器...';
    if (!(await this.#beginAttempt('authenticating', message, validation.endpoint))) return;

    const account = plainAccount(form.account);
    saveRememberedCtpAccount(account, form.rememberAccount);
    saveLastCtpSiteId(form.siteId);
    store.changeStatus({ message: '正在登录...' });
    // An earlier login may have ended without a word: only the trading state says whether one is running.
    deps.sessionRuntime.sync(deps.store.getState());
    deps.actions.login(account, form.password, form.siteId);
  };

  readonly submitPasswordChange = async (): Promise<void> => {
    const deps = this.#deps;
    const { store } = this;
    const { form, passwordForm, status } = store.getState();
    if (status.stage !== 'idle') return;
    if (!deps.bridge) {
      refusePasswordChange(store, CTP_DESKTOP_ONLY_ERROR);
      return;
    }
    const validation = validatePasswordChangeForm(form, passwordForm);
    if (!validation.ok) {
      refusePasswordChange(store, validation.message, validation.field);
      return;
    }
    store.change({ passwordChangeError: '' });
    if (!(await this.#beginAttempt('changing-password', '正在修改密码...', validation.endpoint))) {
      refusePasswordChange(store, CTP_CONNECTION_ERROR);
      return;
    }
    const { account, oldPassword, newPassword } = passwordForm;
    saveLastCtpSiteId(form.siteId);
    deps.actions.changePassword(plainAccount(account), oldPassword, newPassword, form.siteId);
  };

  /** True once there is a link to send over. */
  async #beginAttempt(stage: CtpLoginStage, message: string, endpoint: Endpoint): Promise<boolean> {
    this.#isAttemptSent = false;
    this.store.begin(stage, message);
    this.#isAttemptSent = await this.#gateway.ensureConnected(endpoint);
    if (!this.#isAttemptSent) {
      this.store.change({ siteListState: 'error', status: createErrorStatus(CTP_CONNECTION_ERROR) });
    }
    return this.#isAttemptSent;
  }

  /** The first use of this window's storage: the desktop host may remember who traded last. */
  async #fillRememberedAccount(): Promise<void> {
    if (!loadRememberedCtpAccount().useCredentialAccountFallback) return;
    const remembered = await this.#deps.bridge?.readRememberedCtpLoginAccount().catch(() => null);
    const { form } = this.store.getState();
    if (remembered && !form.account) this.store.change({ form: { ...form, account: remembered.account } });
  }

  #onTradingChange(previous: TradingState, current: TradingState): void {
    const { store } = this;
    if (current.passwordChangeResult !== previous.passwordChangeResult) {
      this.#passwordResults.take(current.passwordChangeResult);
    }
    const { status } = store.getState();
    const next = followTrading(status, previous, current, {
      isSent: this.#isAttemptSent,
      settlementCancelled: this.#settlementCancelled,
    });
    if (next !== status) store.change({ status: next });
    if (current.sites !== previous.sites) {
      store.takeSites(current.sites);
      if (current.sites.length === 0 && next.stage === 'idle') this.#gateway.restoreSites();
    }
    if (current.wsStatus !== previous.wsStatus) this.#gateway.considerReconnect();
  }
}

function withoutFields(errors: LoginFieldErrors, fields: readonly string[]): LoginFieldErrors {
  return Object.fromEntries(Object.entries(errors).filter(([field]) => !fields.includes(field)));
}
