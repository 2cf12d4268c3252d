import type { TradingState } from '@/ctp-trading/state/trading-state';
import { ctpError, toCtpError } from '@/ctp-trading/vocabulary/errors';
import { Listeners } from '@/shared-core/listeners';
import type { CtpSessionTransport } from '../transports/session-transport';
import {
  type CtpSessionState,
  selectCtpSessionState,
  sessionStatesEqual,
  TRANSPORT_FAILED,
} from './session-state';

/**
 * The session as this window sees it. It follows the trading state; between a click and the next word from the
 * main process it says what has been asked for.
 */
export class CtpSessionRuntime {
  readonly #transport: CtpSessionTransport | undefined;
  readonly #listeners = new Listeners<void>();
  #state: CtpSessionState = { status: 'idle' };

  constructor(transport?: CtpSessionTransport) {
    this.#transport = transport;
  }

  readonly getState = (): CtpSessionState => this.#state;

  readonly subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener);

  sync(trading: TradingState): void {
    this.#publish(selectCtpSessionState(trading));
  }

  beginConnect(): boolean {
    if (this.#state.status === 'connecting') return false;
    this.#publish({ status: 'connecting', connection: 'connecting' });
    return true;
  }

  /** Only one login at a time: a second one would end the first. */
  beginLogin(): boolean {
    if (this.#state.status === 'logging-in' || this.#state.status === 'ready') return false;
    this.#publish({ status: 'logging-in', connection: 'connected' });
    return true;
  }

  async connect(host: string, port: number, relogin?: boolean): Promise<void> {
    this.beginConnect();
    try {
      await this.#requireTransport().connect(host, port, relogin);
    } catch (error) {
      this.fail(error, TRANSPORT_FAILED, 'transport-error');
      throw error;
    }
  }

  /** True when the login is on its way. */
  login(userId: string, password: string, siteId: string, startMd?: boolean): boolean {
    if (!this.beginLogin()) return false;
    try {
      this.#requireTransport().login(userId, password, siteId, startMd);
      return true;
    } catch (error) {
      this.fail(error, 'CTP 登录失败', 'login-failed');
      return false;
    }
  }

  async logout(): Promise<void> {
    try {
      await this.#requireTransport().logout();
    } catch (error) {
      this.fail(error, 'CTP 退出失败', 'transport-error');
      throw error;
    }
  }

  fail(failure: unknown, fallback = 'CTP 会话失败', fallbackCode = 'unknown'): void {
    const known = toCtpError(failure, fallback);
    const error =
      known.code === 'unknown'
        ? ctpError(fallbackCode, known.message, { cause: failure, retryable: true })
        : known;
    this.#publish({ status: 'failed', connection: 'error', message: error.message, error });
  }

  #publish(next: CtpSessionState): void {
    if (sessionStatesEqual(this.#state, next)) return;
    this.#state = next;
    this.#listeners.notify();
  }

  #requireTransport(): CtpSessionTransport {
    if (!this.#transport) throw new Error('CTP Session Transport 未配置');
    return this.#transport;
  }
}
