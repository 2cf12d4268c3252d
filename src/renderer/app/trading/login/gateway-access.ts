import { CTP_DESKTOP_ONLY_ERROR } from '../../../shared/trading/desktop-only';
import { isSiteProbeGatewayReady } from '../sites/site-probe';
import { type Endpoint, isSameEndpoint, saveLastCtpEndpoint, validateEndpoint } from './endpoint';
import type { CtpLoginDeps } from './login-deps';
import { CTP_CONNECTION_ERROR, CTP_SITES_CATALOG_ERROR } from './login-messages';
import { createErrorStatus, INITIAL_LOGIN_STATUS } from './login-status';
import type { LoginStore } from './login-store';

const ENDPOINT_POLL_MS = 250;
const RECONNECT_AFTER_EDIT_MS = 500;
/** The main process leaves a second question within a second unheard. */
const SITES_PATIENCE_MS = 1200;

/** Connects the login to its gateway: when the dialog opens, after the address was edited, and before sending. */
export class GatewayAccess {
  readonly #deps: CtpLoginDeps;
  readonly #login: LoginStore;
  /** Once per login: a dialog that is opened again finds the gateway connected. */
  #hasAutoConnected = false;
  /** The gateway had not started for want of the brokers' sites. */
  #lacksSites = false;
  #isOpen = false;
  #connectedEndpoint: Endpoint | undefined;
  #hasEditedEndpoint = false;
  #reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  #sitesTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(deps: CtpLoginDeps, login: LoginStore) {
    this.#deps = deps;
    this.#login = login;
  }

  /** Only an open dialog has a use for the gateway. Returns the undo. */
  open(): () => void {
    this.#isOpen = true;
    const stopWaiting = this.#awaitGateway();
    return () => {
      this.#isOpen = false;
      stopWaiting();
      clearTimeout(this.#reconnectTimer);
      clearTimeout(this.#sitesTimer);
    };
  }

  noteEndpointEdit(): void {
    this.#hasEditedEndpoint = true;
    this.considerReconnect();
  }

  /** Once the user has stopped typing, the gateway that he has named is the one to talk to. */
  considerReconnect(): void {
    clearTimeout(this.#reconnectTimer);
    const { form, status } = this.#login.getState();
    const server = validateEndpoint(form);
    const isWanted =
      this.#isOpen && this.#hasEditedEndpoint && this.#hasAutoConnected && this.#deps.bridge !== null;
    if (!isWanted || status.stage !== 'idle' || !server.ok) return;
    const { wsStatus } = this.#deps.store.getState();
    if (wsStatus === 'connected' && isSameEndpoint(this.#connectedEndpoint, server.endpoint)) {
      this.#hasEditedEndpoint = false;
      this.#login.change({ connectionSettingsError: '' });
    } else {
      this.#reconnectTimer = setTimeout(() => void this.#reconnect(server.endpoint), RECONNECT_AFTER_EDIT_MS);
    }
  }

  /** A session that has ended takes the list of sites along, and sometimes the link as well. */
  restoreSites(): void {
    if (!this.#isOpen) return;
    this.#deps.actions.querySites();
    clearTimeout(this.#sitesTimer);
    this.#sitesTimer = setTimeout(() => {
      const { status, siteListState } = this.#login.getState();
      if (this.#deps.store.getState().sites.length > 0 || status.stage !== 'idle') return;
      const endpoint = this.#connectedEndpoint;
      if (endpoint) void this.#connectForSites(endpoint, '正在连接服务器...');
      // The session that the dialog was opened over has ended: now it connects as it would have done then.
      else if (siteListState !== 'error') this.#autoConnect();
    }, SITES_PATIENCE_MS);
  }

  /** True with a link to that gateway, old or new. */
  async ensureConnected(endpoint: Endpoint): Promise<boolean> {
    const isUsable =
      isSameEndpoint(this.#connectedEndpoint, endpoint) &&
      isSiteProbeGatewayReady(this.#deps.store.getState());
    return isUsable || this.#connect(endpoint);
  }

  #awaitGateway(): () => void {
    // The service may be back, and another window may have noticed it first.
    this.#deps.bridge?.restartCtpGateway();
    if (this.#lacksSites) this.#hasAutoConnected = false;
    this.#lacksSites = false;
    if (this.#hasAutoConnected) {
      this.considerReconnect();
      if (this.#deps.store.getState().sites.length === 0) this.restoreSites();
      return () => {};
    }
    if (this.#tryAutoConnect()) return () => {};
    this.#login.change({ siteListState: 'loading' });
    this.#login.begin('connecting', '正在获取站点目录...');
    const poll = setInterval(() => {
      if (this.#tryAutoConnect()) clearInterval(poll);
    }, ENDPOINT_POLL_MS);
    return () => clearInterval(poll);
  }

  /** False while the gateway is still starting. */
  #tryAutoConnect(): boolean {
    this.#hasAutoConnected ||= this.#autoConnect();
    return this.#hasAutoConnected;
  }

  #autoConnect(): boolean {
    const deps = this.#deps;
    const login = this.#login;
    if (!deps.bridge) {
      login.change({ siteListState: 'error', status: createErrorStatus(CTP_DESKTOP_ONLY_ERROR) });
      return true;
    }
    const { isLoggedIn, isInitializing, wsStatus, sites } = deps.store.getState();
    if (isLoggedIn || (isInitializing && wsStatus === 'connected')) {
      // Connecting anew would log that session out before anybody has asked for another.
      login.takeSites(sites);
      return true;
    }
    const { host, port, gatewayDisabled, sitesCatalogStatus } = deps.bridge.getCtpRuntimeEndpoint();
    if (gatewayDisabled) {
      login.change({
        siteListState: 'idle',
        status: { ...INITIAL_LOGIN_STATUS, message: '请设置服务器后登录' },
      });
      return true;
    }
    if (sitesCatalogStatus === 'failed') {
      this.#lacksSites = true;
      login.change({ siteListState: 'error', status: createErrorStatus(CTP_SITES_CATALOG_ERROR) });
      return true;
    }
    if (!port) return false;
    login.change({ form: { ...login.getState().form, server: host, port: String(port) } });
    void this.#connectForSites({ host, port }, '正在连接服务器...');
    return true;
  }

  async #reconnect(endpoint: Endpoint): Promise<void> {
    if (this.#login.getState().status.stage !== 'idle') return;
    this.#hasEditedEndpoint = false;
    this.#login.change({ connectionSettingsError: '' });
    const isConnected = await this.#connectForSites(endpoint, '服务器设置已修改，正在重新连接服务器...');
    if (!isConnected) this.#login.change({ connectionSettingsError: CTP_CONNECTION_ERROR });
  }

  async #connectForSites(endpoint: Endpoint, message: string): Promise<boolean> {
    const login = this.#login;
    login.change({ siteListState: 'loading' });
    login.begin('connecting', message);
    const isConnected = await this.#connect(endpoint);
    if (isConnected) {
      login.changeStatus({ isLoading: false });
      // The list may have come before the word that the link stands.
      login.takeSites(this.#deps.store.getState().sites);
    } else {
      login.change({ siteListState: 'error', status: createErrorStatus(CTP_CONNECTION_ERROR) });
    }
    return isConnected;
  }

  async #connect(endpoint: Endpoint): Promise<boolean> {
    this.#connectedEndpoint = undefined;
    try {
      await this.#deps.actions.connect(endpoint.host, endpoint.port);
    } catch {
      // The main process has told the user why.
      return false;
    }
    this.#connectedEndpoint = endpoint;
    saveLastCtpEndpoint(endpoint);
    return true;
  }
}
