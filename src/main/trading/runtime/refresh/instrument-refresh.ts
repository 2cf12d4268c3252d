import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { TradingClient } from '../../client/trading-client';

const INSTRUMENT_REFRESH_TIMEOUT_MS = 180_000;

interface RefreshContext {
  readonly store: TradingStore;
  readonly logger: TradingLogger;
  readonly isConnected: () => boolean;
  readonly getClient: () => TradingClient;
}

/** Brings the instrument catalogue up to date behind a running session, once at a time. */
export class InstrumentRefresh {
  readonly #context: RefreshContext;
  #instrumentRefreshTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(context: RefreshContext) {
    this.#context = context;
  }

  refreshInstrumentCatalog(): void {
    const { store, isConnected, getClient } = this.#context;
    if (this.#instrumentRefreshTimer || !isConnected()) return;
    const startedAt = Date.now();
    this.#instrumentRefreshTimer = setTimeout(() => {
      this.#instrumentRefreshTimer = undefined;
      this.#handleInstrumentRefreshTimeout(Date.now() - startedAt);
    }, INSTRUMENT_REFRESH_TIMEOUT_MS);
    store.updateInstrumentCatalogStatus({ loading: true, error: '' });
    getClient().queryInstruments({ route: 'metadata', source: 'metadata_background' });
  }

  /** Also when it is broken off: then the catalogue stays as it was, but it no longer loads. */
  finishInstrumentRefresh(): void {
    if (!this.#instrumentRefreshTimer) return;
    this.dispose();
    this.#context.store.updateInstrumentCatalogStatus({ loading: false });
  }

  dispose(): void {
    clearTimeout(this.#instrumentRefreshTimer);
    this.#instrumentRefreshTimer = undefined;
  }

  #handleInstrumentRefreshTimeout(durationMs: number): void {
    const { store, logger } = this.#context;
    const { instruments, instrumentCatalogStatus: catalogStatus } = store.getState();
    logger.warn('合约列表刷新超时', { durationMs, instrumentCount: instruments.length, catalogStatus });
    const error =
      catalogStatus.source === 'cache' ? '合约列表刷新超时，继续使用已有目录' : '合约列表刷新超时';
    store.updateInstrumentCatalogStatus({ loading: false, error });
  }
}
