import { findStrategyDefinition, type StrategyDefinition } from '../definitions/catalog';
import type { MarketDataDto } from '../instruments/market-data';
import { MarketDataBuilder } from '../instruments/market-data-builder';
import type { StrategyContext } from '../instruments/strategy-context';
import type { OptionType } from '../pricing/option-types';
import * as edits from '../strategy/edits';
import type { EquityItem } from '../strategy/equity-item';
import { isEquityItem, isOptionItem } from '../strategy/item-kinds';
import type { OptionItem } from '../strategy/option-item';
import type { OutputType } from '../strategy/output-type';
import { Strategy, type StrategyAccount } from '../strategy/strategy';
import type { StrategyRecord } from '../strategy/strategy-dto';
import { PricingMode, type StrategyItem } from '../strategy/strategy-item';
import { StrategyStats } from '../strategy/strategy-stats';
import { StrategyUpdateReason } from '../strategy/update-reason';
import type { PriceRow } from '../table/price-points';
import { calculateStrategyTable, type ProfitTable } from '../table/profit-table';
import type { TimelinePoint } from '../table/timeline';
import { StrategySessionErrorCode as Code, StrategySessionError } from './strategy-session-error';

const DEFAULT_ACCOUNT: StrategyAccount = {
  commissions: { roundTrip: true, perTrade: 0, perOptionContract: 0 },
};

const NO_STRATEGY = '策略尚未初始化';

/**
 * The way of the strategy pages into the engine: one market, the definition that the next strategy is built from,
 * and the strategy that is shown and edited.
 */
export class VendorStrategyAdapter {
  static readonly DEFAULT_ACCOUNT = DEFAULT_ACCOUNT;

  /** Made by the first market data; newer data updates it in place. */
  currentContext?: StrategyContext;
  currentDefinition!: StrategyDefinition;
  #currentStrategy?: Strategy;

  constructor(definitionId = 1) {
    this.changeDefinition(definitionId);
  }

  getCurrentStrategy(): Strategy | undefined {
    return this.#currentStrategy;
  }

  clearCurrentStrategy(): void {
    this.#setCurrentStrategy(undefined);
  }

  /** For the next strategy; the current one stays. */
  changeDefinition(definitionId: number): void {
    const definition = findStrategyDefinition(definitionId);
    if (!definition) throw new StrategySessionError(Code.InvalidInput, `未找到策略定义: ${definitionId}`);
    this.currentDefinition = definition;
  }

  /** Builds the definition's strategy on the underlying. */
  initialize(
    underlyingSymbol: string,
    marketData: MarketDataDto | null | undefined,
    defaultDte = 30,
  ): Strategy {
    if (!underlyingSymbol || !marketData) {
      throw new StrategySessionError(Code.InvalidInput, '缺少 underlyingSymbol 或 dto，无法初始化策略');
    }
    const { template } = this.currentDefinition;
    if (!template) throw new StrategySessionError(Code.InvalidInput, '策略定义缺失 template.create');
    const { context } = new MarketDataBuilder(marketData, this.currentContext);
    this.currentContext = context;
    const strategy = template.create(underlyingSymbol, context, { track: true, defaultDte });
    strategy.fallbackSeries = context.instruments.getChain(underlyingSymbol)?.getOwnNearestSeries(defaultDte);
    this.applyDefaults(strategy);
    this.#setCurrentStrategy(strategy);
    return strategy;
  }

  /**
   * New quotes for the same legs, and new costs where nobody typed one. False when there is nothing to refresh, or
   * when the data lack an open leg, or the price that the underlying had: then the old ones stay.
   */
  refreshMarketData(marketData: MarketDataDto): boolean {
    const strategy = this.#currentStrategy;
    if (!this.currentContext || !strategy) return false;
    const { context } = new MarketDataBuilder(marketData);
    const open = strategy.items.filter((item) => item.isOpen);
    if (!open.every((item) => context.instruments.hasSymbol(item.symbol))) return false;
    const { underlying } = strategy;
    const price = context.instruments.getEquity(underlying?.symbol ?? '')?.quote.last ?? 0;
    if (underlying && underlying.quote.last > 0 && !(price > 0)) return false;
    this.currentContext.update(context);
    strategy.resetBasis(PricingMode.Expensive);
    strategy.invalidate(StrategyUpdateReason.Quote);
    return true;
  }

  /** Restores a strategy from its record. */
  resetStrategyDto(dto: StrategyRecord | null | undefined): void {
    if (!dto) throw new StrategySessionError(Code.InvalidInput, 'strategyDto 不能为空');
    const context = this.#requireContext('缺少 market-data context，无法恢复策略 DTO');
    const strategy = Strategy.fromDto(context, dto);
    strategy.fallbackSeries = this.#currentStrategy?.fallbackSeries;
    // The first leg may be of another month than the page.
    strategy.home = this.#currentStrategy?.home ?? strategy.home;
    this.applyDefaults(strategy);
    this.#setCurrentStrategy(this.asStrategyRuntime(strategy));
  }

  calculateStrategyTableData(request: {
    pricingTimes: readonly Pick<TimelinePoint, 'dte'>[];
    pricePoints: PriceRow[];
    outputType: OutputType;
  }): ProfitTable {
    const { pricingTimes, pricePoints, outputType } = request;
    return calculateStrategyTable(this.assertCurrentStrategy(), pricingTimes, pricePoints, outputType);
  }

  updateOptionStrike(item: OptionItem, desiredStrike: number): void {
    edits.updateOptionStrike(this.assertCurrentStrategy(), item, desiredStrike);
  }

  updateBatchOptionStrike(items: readonly OptionItem[]): void {
    edits.updateOptionStrikeBatch(this.assertCurrentStrategy(), items);
  }

  /** The leg in its new month; none when that month or strike is not listed. */
  updateOptionExpiration(item: OptionItem, expiration: string): OptionItem | undefined {
    const strategy = this.assertCurrentStrategy();
    const context = this.#requireContext('缺少 market-data context，无法更新到期日');
    return edits.updateOptionExpiration(strategy, context, item, expiration).item;
  }

  updateOptionBasis(item: StrategyItem, basis: number): void {
    edits.updateOptionBasis(item, basis);
  }

  updateOptionQuantity(item: OptionItem, quantity: number): void {
    edits.updateOptionQuantity(item, quantity);
  }

  updateEquityQuantity(item: EquityItem, quantity: number): void {
    edits.updateEquityQuantity(item, quantity);
  }

  switchOptionType(item: OptionItem): void {
    edits.switchOptionType(item);
  }

  addOption(strike: number | null | undefined, type: OptionType, quantity: number): void {
    edits.addOption(this.assertCurrentStrategy(), strike, type, quantity);
  }

  /** On the contract with that code; a product's letters name none, but that which the strategy was set up on. */
  addEquity(quantity: number, basis?: number | null, contractCode?: string): void {
    const strategy = this.assertCurrentStrategy();
    const isNamed = contractCode && /\d/.test(contractCode);
    const underlying = isNamed ? strategy.context?.instruments.findContract(contractCode) : strategy.home;
    if (!underlying) throw new StrategySessionError(Code.InvalidInput, `缺少 ${contractCode} 的行情`);
    edits.addEquity(strategy, quantity, basis, underlying);
  }

  removeItem(item: StrategyItem): void {
    this.assertCurrentStrategy().remove(item);
  }

  getAverageIv(): number {
    return StrategyStats.getAverageIv(this.assertCurrentStrategy());
  }

  isOptionItem(item: unknown): item is OptionItem {
    return isOptionItem(item);
  }

  isEquityItem(item: unknown): item is EquityItem {
    return isEquityItem(item);
  }

  /** The default account, and every option leg at its price to open. */
  applyDefaults(strategy: Strategy): void {
    strategy.account = DEFAULT_ACCOUNT;
    strategy.batch(() => {
      for (const item of strategy.options) {
        item.desiredStrike = item.strike;
        item.resetBasis(PricingMode.Expensive);
      }
    });
  }

  assertCurrentStrategy(): Strategy {
    if (!this.#currentStrategy) throw new StrategySessionError(Code.StrategyNotInitialized, NO_STRATEGY);
    return this.#currentStrategy;
  }

  asStrategyRuntime(value: unknown): Strategy {
    if (value instanceof Strategy && value.earliestSeries) return value;
    throw new StrategySessionError(Code.StrategyNotInitialized, '恢复后的策略对象结构无效');
  }

  #requireContext(message: string): StrategyContext {
    if (!this.currentContext) throw new StrategySessionError(Code.StrategyNotInitialized, message);
    return this.currentContext;
  }

  /** The one before no longer follows the market: the context would keep every strategy ever built. */
  #setCurrentStrategy(strategy: Strategy | undefined): void {
    const previous = this.#currentStrategy;
    if (previous && previous !== strategy) this.currentContext?.untrackStrategy(previous);
    this.#currentStrategy = strategy;
  }
}
