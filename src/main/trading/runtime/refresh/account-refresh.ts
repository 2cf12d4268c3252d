import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingLogger } from '@/ctp-trading/trading-logger';
import type { TradingClient } from '../../client/trading-client';
import type { QueryManager } from '../../queries/query-manager';
import { isOwnedBy, ownerKey } from '../owner-keys';

const ACCOUNT_REFRESH_INTERVAL_MS = 5_000;
const ACCOUNT_REFRESH_FRESHNESS_MS = 3_000;

interface RefreshContext {
  readonly store: TradingStore;
  readonly queryManager: QueryManager;
  readonly logger: TradingLogger;
  readonly findClient: () => TradingClient | undefined;
}

/** Keeps the account's funds fresh while a window shows them. */
export class AccountRefresh {
  readonly #context: RefreshContext;
  #accountRefreshOwners = new Set<string>();
  #accountRefreshTimer: ReturnType<typeof setInterval> | undefined;
  readonly #unsubscribe: () => void;

  constructor(context: RefreshContext) {
    this.#context = context;
    this.#unsubscribe = context.store.subscribe((_state, patch) => {
      if ('wsStatus' in patch || 'isLoggedIn' in patch) this.syncAccountRefreshTimer();
    });
  }

  setAccountRefreshOwner(senderId: number, ownerId: string, enabled: boolean): void {
    const key = ownerKey(senderId, ownerId);
    if (enabled) this.#accountRefreshOwners.add(key);
    else this.#accountRefreshOwners.delete(key);
    this.syncAccountRefreshTimer();
  }

  clearSender(senderId: number): void {
    for (const key of this.#accountRefreshOwners) {
      if (isOwnedBy(key, senderId)) this.#accountRefreshOwners.delete(key);
    }
    this.syncAccountRefreshTimer();
  }

  takeOwners(from: AccountRefresh): void {
    this.#accountRefreshOwners = new Set(from.#accountRefreshOwners);
  }

  syncAccountRefreshTimer(): void {
    const { wsStatus, isLoggedIn } = this.#context.store.getState();
    const isWanted =
      this.#accountRefreshOwners.size > 0 &&
      wsStatus === 'connected' &&
      isLoggedIn &&
      this.#context.findClient() !== undefined;
    if (!isWanted) {
      clearInterval(this.#accountRefreshTimer);
      this.#accountRefreshTimer = undefined;
    } else if (!this.#accountRefreshTimer) {
      this.#accountRefreshTimer = setInterval(
        () => this.#refreshAccountForOwners(),
        ACCOUNT_REFRESH_INTERVAL_MS,
      );
      this.#refreshAccountForOwners();
    }
  }

  dispose(): void {
    this.#unsubscribe();
    this.#accountRefreshOwners.clear();
    clearInterval(this.#accountRefreshTimer);
  }

  #refreshAccountForOwners(): void {
    const client = this.#context.findClient();
    if (!client) this.syncAccountRefreshTimer();
    else if (!this.#shouldSkipOwnerAccountRefresh()) client.refreshAccount();
  }

  #shouldSkipOwnerAccountRefresh(): boolean {
    const { queryManager, logger } = this.#context;
    if (queryManager.hasPending('query.account')) {
      logger.debug('Skipping owner account refresh because query.account is already pending');
      return true;
    }
    const lastSendTime = queryManager.getLastSendTime('query.account');
    // The clock may have been set back since.
    if (Math.abs(Date.now() - lastSendTime) >= ACCOUNT_REFRESH_FRESHNESS_MS) return false;
    logger.debug('Skipping owner account refresh because query.account was sent recently');
    return true;
  }
}
