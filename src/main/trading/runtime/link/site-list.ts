import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { TradingEventEmitter } from '../../events/trading-event-emitter';

const SITE_LIST_WAIT_TIMEOUT_MS = 5_000;
const SITE_LIST_QUERY_RETRY_MS = 250;
const SITE_QUERY_THROTTLE_MS = 1_000;

interface SiteListContext {
  readonly emitter: TradingEventEmitter;
  readonly logger: TradingLogger;
  readonly isConnected: () => boolean;
  readonly sendQuery: () => void;
}

/** Asks for the brokers' sites, which the gateway may need a moment to know. */
export class SiteList {
  readonly #context: SiteListContext;
  #lastSiteQueryAt = 0;
  #cancelWait: ((reason: string) => void) | undefined;

  constructor(context: SiteListContext) {
    this.#context = context;
  }

  querySites(): void {
    const { isConnected, sendQuery } = this.#context;
    // The clock may have been set back since.
    const hasJustAsked = Math.abs(Date.now() - this.#lastSiteQueryAt) < SITE_QUERY_THROTTLE_MS;
    if (!isConnected() || hasJustAsked) return;
    this.#lastSiteQueryAt = Date.now();
    sendQuery();
  }

  /** Completes with the first list that holds a site. */
  loadSiteList(): Promise<void> {
    this.#cancelWait?.('连接已取消');
    const { emitter } = this.#context;
    return new Promise((resolve, reject) => {
      const end = () => {
        clearInterval(retryTimer);
        clearTimeout(timeout);
        stopReceived();
        stopFailed();
        this.#cancelWait = undefined;
      };
      const fail = (reason: string) => {
        end();
        reject(new Error(reason));
      };
      const retryTimer = setInterval(() => this.#tryQuery(), SITE_LIST_QUERY_RETRY_MS);
      const timeout = setTimeout(() => fail('加载站点列表超时'), SITE_LIST_WAIT_TIMEOUT_MS);
      const stopReceived = emitter.on('siteListReceived', ({ sites }) => {
        if (sites.length === 0) return;
        end();
        resolve();
      });
      const stopFailed = emitter.on('siteListFailed', ({ reason }) => fail(reason));
      this.#cancelWait = fail;
      this.#tryQuery();
    });
  }

  dispose(): void {
    this.#cancelWait?.('CTP runtime disposed');
  }

  #tryQuery(): void {
    const { isConnected, sendQuery, logger } = this.#context;
    if (!isConnected()) return;
    this.#lastSiteQueryAt = Date.now();
    try {
      sendQuery();
    } catch (error) {
      logger.warn('加载站点列表请求发送失败', error);
    }
  }
}
