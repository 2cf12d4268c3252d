import type { TradingConnectionStatus } from '@/ctp-trading/records/session';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import {
  type GatewayData,
  type GatewayMessage,
  gatewayUrl,
  redactRequestForLog,
} from '@/gateway-protocol/message';
import type { GatewayRequestType } from '@/gateway-protocol/message-types';
import type { GatewaySender } from '../client/client-context';
import { GatewayPulse } from './gateway-pulse';
import type { GatewaySocket, SocketClose } from './gateway-socket';

export interface GatewayConnectionConfig {
  readonly host: string;
  readonly port: number;
  /** Empty: none is sent. */
  readonly accessToken: string;
  readonly createSocket: (url: string) => GatewaySocket;
  /** How many ports are tried, one after another. */
  readonly maxPortAttempts?: number;
  readonly logger?: TradingLogger;
  readonly onStatusChange?: (status: TradingConnectionStatus, message?: string) => void;
  readonly onMessage?: (message: GatewayMessage) => void;
  /** No port opened. */
  readonly onError?: (error: Error) => void;
  /** The other side has closed an open link. */
  readonly onClose?: () => void;
  /** The gateway behind the open link has stopped answering, or answers again. */
  readonly onPulse?: (isResponsive: boolean) => void;
}

/** Requests that change an order or move money: the log tells later what was sent. */
const DEED =
  /^(order\.(new|cancel|replace)|conditional_order\.(?!query)|exec_order\.|bank_transfer\.(deposit|withdraw))/;

const OPEN = 1;
const CLOSED = 3;
const CLOSE_WAIT_MS = 1500;
const NEXT_PORT_DELAY_MS = 200;

/** One WebSocket link to the gateway. It does not reconnect by itself. */
export class CtpWebSocketManager implements GatewaySender {
  readonly #config: GatewayConnectionConfig;
  readonly #logger: TradingLogger;
  #openPort: number;
  #ws: GatewaySocket | undefined;
  #ctpStatus: TradingConnectionStatus = 'disconnected';
  #reqIdCounter = 0;
  /** Names the latest connect or disconnect: sockets of earlier ones are not listened to. */
  #connectSeq = 0;
  #cancelOpening: (() => void) | undefined;
  #pulse: GatewayPulse | undefined;

  constructor(config: GatewayConnectionConfig) {
    this.#config = config;
    this.#openPort = config.port;
    this.#logger = config.logger ?? console;
  }

  get port(): number {
    return this.#openPort;
  }

  getStatus(): TradingConnectionStatus {
    return this.#ctpStatus;
  }

  isConnected(): boolean {
    return this.#ctpStatus === 'connected' && this.#ws?.readyState === OPEN;
  }

  /** Completes with an open link; replaces the one before. */
  async connect(): Promise<void> {
    const seq = this.#supersede();
    const { host, port: firstPort, maxPortAttempts, onError } = this.#config;
    this.#report('connecting', `正在连接服务器 ${host} (起始端口: ${firstPort})...`);
    // The gateway serves one client at a time.
    await this.#closeCurrentSocket(CLOSE_WAIT_MS);

    const attempts = maxPortAttempts || 1;
    for (let attempt = 1; ; attempt += 1) {
      if (this.#connectSeq !== seq) throw cancelled();
      const port = firstPort + attempt - 1;
      this.#report('connecting', `正在连接服务器 ${host} (端口: ${port})...`);
      const failure = await this.#openSocket(seq, port);
      if (!failure) return;
      if (attempt === attempts) {
        const { code, reason, wasClean } = failure;
        this.#logger.error(`WebSocket 连接失败 (${host}:${firstPort})`, { code, reason, wasClean, attempts });
        this.#report('error', `✗ 连接失败 (${host}:${firstPort})，请检查服务、端口和 Token`);
        const error = new Error(`连接失败: ${host}:${firstPort}, closeCode=${code}, reason=${reason || '-'}`);
        onError?.(error);
        throw error;
      }
      this.#logger.warn(`${host}:${port} 连接失败，尝试下一个端口 ${port + 1}...`);
      await new Promise((resolve) => setTimeout(resolve, NEXT_PORT_DELAY_MS));
    }
  }

  /** Yields the id of the request. */
  send(type: GatewayRequestType, data: GatewayData = {}): string {
    if (this.#ws?.readyState !== OPEN) throw new Error('WebSocket 未连接');
    this.#reqIdCounter += 1;
    const req_id = `sim-${Date.now()}-${this.#reqIdCounter}`;
    this.#logger[DEED.test(type) ? 'info' : 'debug'](`WebSocket send: ${type}`, redactRequestForLog(data));
    this.#ws.send(JSON.stringify({ type, req_id, data }));
    return req_id;
  }

  /** An answer is overdue: is anybody there? */
  checkPulse(): void {
    this.#pulse?.check();
  }

  async disconnectAndWait(timeoutMs = CLOSE_WAIT_MS): Promise<void> {
    const seq = this.#supersede();
    await this.#closeCurrentSocket(timeoutMs);
    if (this.#connectSeq === seq) this.#report('disconnected');
  }

  disconnect(): void {
    void this.disconnectAndWait();
  }

  #supersede(): number {
    this.#connectSeq += 1;
    this.#pulse?.stop();
    this.#cancelOpening?.();
    return this.#connectSeq;
  }

  /** Yields how the socket was closed if it did not open. */
  #openSocket(seq: number, port: number): Promise<SocketClose | undefined> {
    const { host, accessToken, createSocket } = this.#config;
    let socket: GatewaySocket;
    try {
      socket = createSocket(gatewayUrl(host, port, accessToken));
    } catch (error) {
      this.#report('error', '连接失败');
      throw error;
    }
    this.#ws = socket;
    const isCurrent = () => this.#connectSeq === seq;

    return new Promise((resolve, reject) => {
      let hasOpened = false;
      this.#cancelOpening = () => reject(cancelled());
      socket.onopen = () => {
        if (!isCurrent()) {
          socket.close();
          return;
        }
        hasOpened = true;
        this.#openPort = port;
        this.#watchPulse(socket);
        this.#report('connected', `✓ 服务器连接成功 (${host}:${port})`);
        resolve(undefined);
      };
      socket.onmessage = ({ data }) => {
        if (isCurrent()) this.#receive(data);
      };
      socket.onerror = (error) => {
        if (!isCurrent()) return;
        const url = gatewayUrl(host, port, accessToken && '***');
        this.#logger.warn(`WebSocket 连接失败 (${host}:${port})`, error, { state: socket.readyState, url });
      };
      socket.onclose = (event) => {
        if (!isCurrent()) return;
        if (hasOpened) this.#reportLostLink(event);
        else resolve(event);
      };
    });
  }

  #watchPulse(socket: GatewaySocket): void {
    const pulse = new GatewayPulse({
      ping: () => socket.ping(),
      report: (isResponsive) => this.#config.onPulse?.(isResponsive),
    });
    socket.onpong = pulse.takePong;
    this.#pulse = pulse;
  }

  #receive(text: string): void {
    try {
      const message = JSON.parse(text) as GatewayMessage;
      this.#logger.debug('WebSocket message received:', message.type);
      this.#config.onMessage?.(message);
    } catch (error) {
      this.#logger.error('JSON 解析错误:', error);
    }
  }

  #reportLostLink(event: SocketClose): void {
    const { host, onClose } = this.#config;
    this.#pulse?.stop();
    this.#logger.warn(`WebSocket 连接已断开 (${host}:${this.port})`, event);
    this.#report('disconnected', '✗ 连接已断开');
    onClose?.();
  }

  #closeCurrentSocket(timeoutMs: number): Promise<void> {
    const socket = this.#ws;
    if (!socket || socket.readyState === CLOSED) {
      this.#ws = undefined;
      return Promise.resolve();
    }
    return new Promise((resolve) => {
      const finish = () => {
        clearTimeout(timer);
        if (this.#ws === socket) this.#ws = undefined;
        resolve();
      };
      const timer = setTimeout(finish, timeoutMs);
      const { onclose } = socket;
      socket.onclose = (event) => {
        onclose?.(event);
        finish();
      };
      try {
        socket.close();
      } catch {
        finish();
      }
    });
  }

  #report(status: TradingConnectionStatus, message?: string): void {
    this.#ctpStatus = status;
    this.#config.onStatusChange?.(status, message);
  }
}

function cancelled(): Error {
  return new Error('连接已取消');
}
