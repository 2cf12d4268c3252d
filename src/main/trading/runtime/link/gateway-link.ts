import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { GatewayData, GatewayMessage } from '@/gateway-protocol/message';
import type { GatewayRequestType } from '@/gateway-protocol/message-types';
import type { GatewaySender } from '../../client/client-context';
import { CtpWebSocketManager } from '../../connection/ctp-web-socket-manager';
import type { TradingEventEmitter } from '../../events/trading-event-emitter';
import type { CtpMainRuntimeOptions, GatewayEndpoint } from '../runtime-options';

const FIRST_RECONNECT_DELAY_MS = 500;
const LONGEST_RECONNECT_DELAY_MS = 10_000;

const GATEWAY_ENDED = '本地交易网关已退出，请重新启动应用';

interface LinkHooks {
  /** The user begins anew: ends the session that still runs. */
  readonly leaveSession: () => Promise<void>;
  /** Before a new socket opens. `isSameGateway`: a session there may still run. */
  readonly onNewSocket: (isSameGateway: boolean) => void;
  readonly onMessage: (message: GatewayMessage) => void;
  /** Fails when the request may not go out now. */
  readonly checkRequest: (type: GatewayRequestType, data?: GatewayData) => void;
  readonly onPulse: (isResponsive: boolean) => void;
  /** The gateway has closed the link. True: a session ends by it, and nobody wants the link back. */
  readonly onLinkLost: () => boolean;
  readonly loadSiteList: () => Promise<void>;
  /** False: there is nothing to log in with. */
  readonly reloginLastSession: () => boolean;
}

interface LinkContext {
  readonly options: CtpMainRuntimeOptions;
  readonly emitter: TradingEventEmitter;
  readonly store: TradingStore;
  readonly logger: TradingLogger;
  readonly hooks: LinkHooks;
}

/** Opens, replaces and restores the link to the gateway. */
export class GatewayLink implements GatewaySender {
  readonly #context: LinkContext;
  #connection: CtpWebSocketManager | undefined;
  #currentEndpoint: GatewayEndpoint | undefined;
  #connectInFlight: { readonly endpoint: GatewayEndpoint; readonly done: Promise<void> } | undefined;
  #reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  #reconnectAttempts = 0;
  #reconnectEnabled = false;
  /** Moves on when the link is closed for good: an operation under way then opens nothing any more. */
  #closings = 0;
  /** The started gateway runs no more: whoever listens on its port now is a stranger. */
  #hasGatewayEnded = false;

  constructor(context: LinkContext) {
    this.#context = context;
  }

  send(type: GatewayRequestType, data?: GatewayData): string {
    if (!this.#connection) throw new Error('WebSocket 未连接');
    this.#context.hooks.checkRequest(type, data);
    return this.#connection.send(type, data);
  }

  isConnected(): boolean {
    return this.#connection?.isConnected() ?? false;
  }

  checkPulse(): void {
    this.#connection?.checkPulse();
  }

  /** Callers that ask for the same endpoint at once share one link. */
  async connect(endpoint: GatewayEndpoint, relogin: boolean): Promise<void> {
    if (this.#hasGatewayEnded && this.#isOwnGateway(endpoint)) throw new Error(GATEWAY_ENDED);
    while (this.#connectInFlight) {
      const { endpoint: pending, done } = this.#connectInFlight;
      if (isSameEndpoint(pending, endpoint)) {
        await done;
        if (relogin) this.#context.hooks.reloginLastSession();
        return;
      }
      await done.catch(() => {});
    }
    const done = this.#openConnection(endpoint, relogin).finally(() => {
      this.#connectInFlight = undefined;
    });
    this.#connectInFlight = { endpoint, done };
    await done;
  }

  enableReconnect(): void {
    this.#reconnectEnabled = this.#currentEndpoint !== undefined;
  }

  disableReconnect(): void {
    this.#reconnectEnabled = false;
    this.#clearReconnectTimer();
  }

  /** Closes the link and forgets where it led. */
  async close(): Promise<void> {
    this.#closings += 1;
    this.disableReconnect();
    this.#currentEndpoint = undefined;
    this.#reconnectAttempts = 0;
    await this.#closeSocket();
  }

  async leaveEndedGateway(): Promise<void> {
    const currentEndpoint = this.#currentEndpoint;
    const connectInFlight = this.#connectInFlight;
    this.#hasGatewayEnded = true;
    const endpoint = connectInFlight?.endpoint ?? currentEndpoint;
    if (!endpoint || !this.#isOwnGateway(endpoint)) return;
    const { store } = this.#context;
    await this.close();
    store.updateWSStatus('disconnected', GATEWAY_ENDED, 'gateway-ended');
    store.updateConnectionOverlay('backend');
  }

  #isOwnGateway(endpoint: GatewayEndpoint): boolean {
    return isSameEndpoint(this.#context.options.gatewayEndpoint, endpoint);
  }

  async #openConnection(endpoint: GatewayEndpoint, relogin: boolean): Promise<void> {
    const { store, hooks } = this.#context;
    const closings = this.#closings;
    this.#clearReconnectTimer();
    if (!relogin && this.isConnected()) {
      if (store.getState().isLoggedIn) {
        this.#reconnectEnabled = false;
        await hooks.leaveSession();
        if (this.isConnected()) store.updateWSStatus('connected', '', 'link-open');
      }
      if (this.isConnected() && isSameEndpoint(this.#currentEndpoint, endpoint)) {
        await hooks.loadSiteList();
        return;
      }
    }
    const checkWanted = () => {
      if (this.#closings !== closings) throw new Error('连接已取消');
    };
    await this.#closeSocket();
    store.updateSites([]);
    checkWanted();
    hooks.onNewSocket(isSameEndpoint(this.#currentEndpoint, endpoint));
    await this.#connectSocket(endpoint);
    this.#currentEndpoint = endpoint;
    this.#reconnectEnabled = true;
    this.#reconnectAttempts = 0;
    await hooks.loadSiteList();
    checkWanted();
    if (relogin && !hooks.reloginLastSession()) {
      store.updateWSStatus('connected', '服务器已重连，请重新登录交易账户', 'login-needed');
      store.updateConnectionOverlay(null);
    }
  }

  async #connectSocket({ host, port }: GatewayEndpoint): Promise<void> {
    const { options, emitter, store, logger, hooks } = this.#context;
    const { gatewayEndpoint } = options;
    const connection = new CtpWebSocketManager({
      host,
      port,
      accessToken: (this.#isOwnGateway({ host, port }) && gatewayEndpoint?.token) || '',
      createSocket: options.createSocket,
      logger,
      onStatusChange: (status, message = '') => emitter.emit('connectionChanged', { status, message }),
      onMessage: hooks.onMessage,
      onError: () => {
        options.observeError?.({
          error: 'CTP websocket connection failed',
          category: 'ctp_websocket_error',
          severity: 'error',
          source: 'ctp.websocket.onError',
          errorKind: 'integration',
          domain: 'ctp',
          recoverability: 'user_retryable',
          userImpact: 'blocked',
          safeContext: { host, port },
        });
        store.updateWSStatus('error', '连接失败，请检查服务器', 'link-failed');
        store.updateConnectionOverlay('ctp');
      },
      onClose: () => this.#handleLostLink(),
      onPulse: hooks.onPulse,
    });
    this.#connection = connection;
    try {
      await connection.connect();
    } catch (error) {
      if (this.#connection === connection) this.#connection = undefined;
      throw error;
    }
  }

  #handleLostLink(): void {
    const { options, store, hooks } = this.#context;
    if (hooks.onLinkLost()) return;
    options.addBreadcrumb?.({
      type: 'ctp',
      name: 'websocket_closed',
      status: 'failed',
      safeContext: { reconnectEnabled: this.#reconnectEnabled, endpoint: this.#currentEndpoint },
    });
    store.updateWSStatus('disconnected', '服务器连接已断开，正在重连...', 'link-lost');
    store.updateConnectionOverlay('backend');
    this.#scheduleReconnect();
  }

  #scheduleReconnect(): void {
    if (!this.#reconnectEnabled || this.#reconnectTimer || !this.#currentEndpoint) return;
    const delayMs = Math.min(
      FIRST_RECONNECT_DELAY_MS * 2 ** this.#reconnectAttempts,
      LONGEST_RECONNECT_DELAY_MS,
    );
    this.#reconnectAttempts += 1;
    this.#reconnectTimer = setTimeout(() => {
      this.#reconnectTimer = undefined;
      if (!this.#currentEndpoint) return;
      this.connect(this.#currentEndpoint, true).catch(() => this.#scheduleReconnect());
    }, delayMs);
  }

  #clearReconnectTimer(): void {
    clearTimeout(this.#reconnectTimer);
    this.#reconnectTimer = undefined;
  }

  async #closeSocket(): Promise<void> {
    const connection = this.#connection;
    await connection?.disconnectAndWait();
    if (this.#connection === connection) this.#connection = undefined;
  }
}

function isSameEndpoint(left: GatewayEndpoint | undefined, right: GatewayEndpoint): boolean {
  return left?.host === right.host && left.port === right.port;
}
