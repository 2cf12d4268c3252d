import { mergeProductThresholdConfig, type ProductThresholdConfig } from '@/ctp-trading/records/info-rate';
import type { SaveThresholdsInput, SaveThresholdsResult } from '@/ctp-trading/requests/thresholds';
import type { TradingStore } from '@/ctp-trading/state/trading-store';
import type { TradingClient } from '../client/trading-client';
import type { RuntimeStorage } from './runtime-options';

/** Each account's own thresholds per product, laid over those that the gateway reports. */
export class ThresholdTemplates {
  readonly #store: TradingStore;
  readonly #storage: RuntimeStorage;
  #backendProductThresholdConfig: ProductThresholdConfig = {};

  constructor(store: TradingStore, storage: RuntimeStorage) {
    this.#store = store;
    this.#storage = storage;
  }

  /** A login is complete: what the account has saved holds at once, whatever becomes of the gateway's answer. */
  begin(client: TradingClient): void {
    this.#applySaved();
    client.queryThresholdRules();
  }

  /** The store has taken what the gateway reports already. */
  takeReported(reported: ProductThresholdConfig): void {
    this.#backendProductThresholdConfig = reported;
    this.#applySaved();
  }

  async save(client: TradingClient, input: SaveThresholdsInput): Promise<SaveThresholdsResult> {
    const wasShown = Object.keys(this.#store.getState().productThresholdConfig).length > 0;
    const result = await client.saveInfoRateThresholds(input);
    const accountId = this.currentAccountId();
    if (result.success && accountId && input.templateConfig) {
      // What no window has shown yet, because the gateway still owes its rules, nobody has taken away.
      const kept = wasShown ? {} : this.#storage.readThresholdConfig(accountId);
      const template = mergeProductThresholdConfig(kept, input.templateConfig);
      this.#storage.saveThresholdConfig(accountId, template);
      this.#apply(template);
    }
    return result;
  }

  forget(): void {
    this.#backendProductThresholdConfig = {};
  }

  /** Empty before the account is known. */
  currentAccountId(): string {
    const { accountId } = this.#store.getState().account;
    return accountId === '-' ? '' : accountId;
  }

  #applySaved(): void {
    const accountId = this.currentAccountId();
    const persisted = accountId ? this.#storage.readThresholdConfig(accountId) : {};
    if (Object.keys(persisted).length > 0) this.#apply(persisted);
  }

  #apply(persisted: ProductThresholdConfig): void {
    this.#store.updateProductThresholdConfig(
      mergeProductThresholdConfig(this.#backendProductThresholdConfig, persisted),
    );
  }
}
