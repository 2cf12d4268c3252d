import {
  formatDtoExpirationUnavailableMessage,
  hasContract,
  inspectMonth,
} from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import type { SessionProfile } from '@/strategy-core/session/session-types';
import type { StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import { SharedStrategySession } from '../../../shared/payoff/sessions/SharedStrategySession';
import { createSessionStore } from '../../../shared/payoff/sessions/session-store';
import { splitRecord } from './missing-legs';

/** What the builder works on. */
export interface BuilderInput {
  productProfile?: SessionProfile | null;
  definitionId: number;
  /** YYYYMM */
  activeExpiration: string;
  /** Restored in place of the template. */
  initialStrategyDto?: StrategyRecord | null;
  /** Its ended legs are restored, too, as long as the market has them. */
  isSavedTrade?: boolean;
  /** Hears the names of legs that were left out. */
  onLegsLeftOut?: (names: readonly string[]) => void;
  marketDataDto?: MarketDataDto | null;
}

/** A strategy that the user builds: it begins with a template or a record and lives through all new market data. */
export class BuilderStrategySession {
  readonly shared = new SharedStrategySession(createSessionStore());
  /** Product, month and template of the strategy. */
  #key?: string;
  #isInitialized = false;
  /** The data that were last taken over, or failed. */
  #marketData?: MarketDataDto;
  /** The record that was last restored, or could not be. */
  #record?: StrategyRecord | null;

  /** What the strategy stands on: older data, as long as the newest lack one of its legs. */
  get marketData(): MarketDataDto | undefined {
    return this.#marketData;
  }

  isInitializedFor(input: BuilderInput): boolean {
    return this.#isInitialized && this.#key === getKey(input);
  }

  sync(input: BuilderInput): void {
    const { productProfile, marketDataDto, initialStrategyDto } = input;
    const key = getKey(input);
    if (key !== this.#key) {
      this.#key = key;
      this.#isInitialized = false;
      this.#marketData = undefined;
      this.shared.reset();
    }
    if (!productProfile || !marketDataDto) return;
    const isSameStart = this.#isInitialized || initialStrategyDto === this.#record;
    if (marketDataDto === this.#marketData && isSameStart) return;
    const legs = this.#isInitialized ? (this.shared.controller.getCurrentStrategy()?.items ?? []) : [];
    if (!legs.every(({ isClosed, symbol }) => isClosed || hasContract(symbol, marketDataDto))) return;
    this.#marketData = marketDataDto;
    this.#record = initialStrategyDto;
    if (!this.#isInitialized) this.#initialize(input, productProfile, marketDataDto);
    else this.#refresh(marketDataDto);
  }

  /** The strategy outlives data that can't be read. */
  #refresh(marketDataDto: MarketDataDto): void {
    try {
      if (this.shared.controller.refreshMarketData(marketDataDto)) this.shared.computeAnew();
    } catch (error) {
      console.error('更新市场数据失败:', error);
      this.shared.setError('更新市场数据失败');
    }
  }

  #initialize(
    { definitionId, activeExpiration, initialStrategyDto, isSavedTrade = false, onLegsLeftOut }: BuilderInput,
    { productUnd, availableExpirations }: SessionProfile,
    marketDataDto: MarketDataDto,
  ): void {
    const month = inspectMonth(productUnd, activeExpiration, availableExpirations, marketDataDto);
    if (month.status === 'unavailable') {
      this.shared.setError(`${formatDtoExpirationUnavailableMessage(month.reason)}，无法显示策略`);
      return;
    }
    let record = initialStrategyDto;
    if (record) {
      const { items, missing, awaited } = splitRecord(
        record,
        marketDataDto,
        isSavedTrade,
        availableExpirations,
      );
      if (awaited.length > 0) {
        // Without its bought leg a spread would be a sold one, and stay so.
        this.shared.setError(`缺少 ${awaited.join('、')} 的行情，无法显示策略`);
        return;
      }
      // One that the user has emptied stays empty.
      if (items.length > 0 || missing.length === 0) record = { ...record, items };
      // Without any of its legs it begins with the template; no trade does.
      else if (!isSavedTrade) record = undefined;
      if (missing.length > 0) onLegsLeftOut?.(missing);
    }
    this.#isInitialized = this.shared.initialize({
      definitionId,
      marketDataDto,
      activeExpiration,
      availableExpirations,
      productUnd,
      initialStrategyDto: record,
    });
    if (!this.#isInitialized) this.shared.setError('该月份缺失数据，无法显示策略');
  }
}

/** The list of months is no part of it: a strategy outlives a month that is added or has ended. */
const getKey = ({ productProfile, activeExpiration, definitionId }: BuilderInput) =>
  `${productProfile?.productUnd ?? ''}|${activeExpiration}|${definitionId}`;
