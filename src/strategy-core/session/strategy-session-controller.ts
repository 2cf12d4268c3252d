import { isDisplayablePrice } from '@/shared-core/format/prices';
import { calculateDTE } from '@/shared-core/instruments/days-to-expiry';
import { findSymbolWithOptions, getContractsSymbol, withReadableMonths } from '../instruments/market-checks';
import type { MarketDataDto } from '../instruments/market-data';
import type { OptionSeries } from '../instruments/option-series';
import { getSignedQuantity } from '../legs/leg-types';
import { OptionType } from '../pricing/option-types';
import type { OptionItem } from '../strategy/option-item';
import type { Strategy } from '../strategy/strategy';
import { getImpliedRange, type ImpliedRange } from '../table/implied-range';
import { createBuildKey } from './build-key';
import { buildStrategyDisplayName } from './display-name';
import { type Fingerprint, isSameFingerprint } from './fingerprint';
import type {
  InitializeRequest,
  MutationCommand,
  MutationOutcome,
  RecomputeCommand,
  SessionOptionLeg,
  SessionProfile,
  SessionUnderlyingLeg,
  StrategySessionDeps,
  StrategySessionOutput,
  StructureRequest,
} from './session-types';
import {
  asStrategySessionError,
  StrategySessionErrorCode as Code,
  StrategySessionError,
} from './strategy-session-error';
import { resolveTargetSeriesExpiration } from './target-expiration';

const DEFAULT_TABLE_WIDTH = 1200;
const DEFAULT_TABLE_HEIGHT = 400;
const DEFAULT_DTE = 30;

interface Market {
  productUnd: string;
  expiration: string;
}

/** One strategy session: decides when a strategy is built anew, changes it, and computes what its views show. */
export class StrategySessionController {
  readonly #deps: StrategySessionDeps;
  #fingerprint?: Fingerprint;
  #currentDefinitionId?: number;
  #currentBuildKey?: string;
  /** What the current strategy was built on, to read newer data of it the same way. */
  #market?: Market;

  constructor(deps: StrategySessionDeps) {
    this.#deps = deps;
  }

  getCurrentStrategy(): Strategy | undefined {
    return this.#deps.adapter.getCurrentStrategy();
  }

  clearCache(): void {
    this.#deps.clearCache();
  }

  clearSession(): void {
    this.clearCache();
    this.#deps.adapter.clearCurrentStrategy();
    this.#fingerprint = undefined;
    this.#currentBuildKey = undefined;
  }

  /** New quotes for the same strategy, unless they lack a leg. The caller raises its revision afterwards. */
  refreshMarketData(marketDataDto: MarketDataDto): boolean {
    if (!this.getCurrentStrategy()) return false;
    const market = this.#market;
    return this.#deps.adapter.refreshMarketData(
      market ? withReadableMonths(market.productUnd, market.expiration, marketDataDto) : marketDataDto,
    );
  }

  ensureDefinition(definitionId: number): void {
    if (definitionId === this.#currentDefinitionId) return;
    this.#deps.adapter.changeDefinition(definitionId);
    this.clearCache();
    this.#currentDefinitionId = definitionId;
    this.#fingerprint = undefined;
    this.#currentBuildKey = undefined;
  }

  /** Builds the strategy of an order's legs, unless it is the current one; tells whether it did. */
  syncStructureFromLegs(request: StructureRequest): boolean {
    const { marketDataDto, activeProfile, activeExpiration } = request;
    const buildKey = createBuildKey(request);
    if (!marketDataDto || !activeProfile || !activeExpiration) return false;
    try {
      this.ensureDefinition(request.definitionId);
      if (buildKey === this.#currentBuildKey && this.getCurrentStrategy()) return false;
      const market = { productUnd: activeProfile.productUnd, expiration: activeExpiration };
      this.#initialize(market, marketDataDto, DEFAULT_DTE, request.optionLegs.length === 0);
      this.#addUnderlyingLegs(request.underlyingLegs);
      if (request.underlyingLegs.length + request.optionLegs.length === 0) {
        throw new StrategySessionError(Code.InvalidInput, '没有有效的策略腿');
      }
      this.#requireStrategy('策略初始化失败');
      for (const leg of request.optionLegs) this.#addOptionLeg(leg, activeExpiration, activeProfile);
      this.#applyIvMultiplier(request.ivMultiplier);
    } catch (error) {
      this.clearSession();
      throw asStrategySessionError(error, Code.BuildFailed, '策略构建失败');
    }
    this.#currentBuildKey = buildKey;
    this.#fingerprint = undefined;
    return true;
  }

  /** Builds the definition's strategy or restores a recorded one, and computes it. */
  initializeFromDto(request: InitializeRequest): StrategySessionOutput {
    const { marketDataDto, activeProfile, activeExpiration, availableExpirations } = request;
    const buildKey = createBuildKey({ ...request, optionLegs: [], underlyingLegs: [] });
    try {
      if (!marketDataDto || !activeProfile || !activeExpiration) {
        throw new StrategySessionError(Code.InvalidInput, '策略输入缺失，无法初始化 DTO');
      }
      this.ensureDefinition(request.definitionId);
      const month = availableExpirations.find(({ exp }) => String(exp) === activeExpiration);
      const defaultDte = month ? calculateDTE(month.expDate) : DEFAULT_DTE;
      this.#initialize(
        { productUnd: request.productUnd, expiration: activeExpiration },
        marketDataDto,
        defaultDte,
      );

      const record = request.overrideDto ?? request.initialStrategyDto;
      if (record && !request.clearStrategyDto) this.#deps.adapter.resetStrategyDto(record);
      this.#requireStrategy('策略初始化失败');
      this.#applyIvMultiplier(request.ivMultiplier);
      const output = this.recompute({ ...request, optionLegs: [] }, true);
      if (!output) throw new StrategySessionError(Code.ComputeFailed, '策略计算失败');
      this.#currentBuildKey = buildKey;
      return output;
    } catch (error) {
      this.clearSession();
      throw asStrategySessionError(error, Code.BuildFailed, '策略初始化失败');
    }
  }

  /** Changes the strategy. The caller raises its revision afterwards. */
  runMutation(command: MutationCommand): MutationOutcome {
    const strategy = this.#requireStrategy();
    try {
      if (command.type === 'set-iv-multiplier') {
        strategy.setIvMultiplier(undefined, command.value);
        return { structuralChange: false };
      }
      return { structuralChange: true, ...this.#changeStructure(command) };
    } catch (error) {
      throw asStrategySessionError(error, Code.MutationFailed, '策略变更失败');
    }
  }

  /** The outputs for the view, or none when nothing that shapes them changed. */
  recompute(command: RecomputeCommand, force = false): StrategySessionOutput | undefined {
    const strategy = this.#requireStrategy();
    const { earliestSeries } = strategy;
    if (!earliestSeries) throw new StrategySessionError(Code.StrategyDataIncomplete, '策略数据不完整');
    const impliedRange = getImpliedRange(earliestSeries);
    const fingerprint: Fingerprint = {
      outputType: command.outputType,
      range: command.range ?? impliedRange,
      ivMultiplier: command.ivMultiplier,
      revision: command.revision,
      tableWidth: command.tableWidth ?? DEFAULT_TABLE_WIDTH,
      tableHeight: command.tableHeight ?? DEFAULT_TABLE_HEIGHT,
      includeFullSeries: command.includeFullSeries,
    };
    if (!force && this.#fingerprint && isSameFingerprint(this.#fingerprint, fingerprint)) return undefined;
    const output = this.#recomputeAll(strategy, earliestSeries, impliedRange, fingerprint, command);
    this.#fingerprint = fingerprint;
    return output;
  }

  /** On request in any month with options, where that of the market has none. */
  #initialize(market: Market, marketDataDto: MarketDataDto, defaultDte: number, inAnyMonth = false): void {
    const { productUnd, expiration } = market;
    const symbol =
      getContractsSymbol(productUnd, expiration, marketDataDto) ??
      (inAnyMonth ? findSymbolWithOptions(marketDataDto) : undefined);
    if (!symbol) throw new StrategySessionError(Code.MissingSymbol, '无法生成策略符号');
    const data = withReadableMonths(productUnd, expiration, marketDataDto);
    this.#deps.adapter.initialize(symbol, data, defaultDte);
    this.#market = market;
  }

  #addUnderlyingLegs(legs: readonly SessionUnderlyingLeg[]): void {
    for (const leg of legs) {
      const { price } = leg;
      this.#deps.adapter.addEquity(
        getSignedQuantity(leg),
        price === 0 ? undefined : price,
        leg.contract_code,
      );
      if (price === null) this.#requireStrategy().equities.at(-1)!.basis = Number.NaN;
    }
  }

  #addOptionLeg(leg: SessionOptionLeg, activeExpiration: string, profile: SessionProfile): void {
    const { adapter } = this.#deps;
    const before = this.#requireStrategy().options.length;
    const type = leg.optionType === 'C' ? OptionType.Call : OptionType.Put;
    adapter.addOption(leg.strike, type, getSignedQuantity(leg));
    let item: OptionItem | undefined = this.#requireStrategy().options[before];
    if (!item) return;
    const target = resolveTargetSeriesExpiration(
      leg.expiration,
      activeExpiration,
      item.instrument.series.expiration.string,
      profile.availableExpirations,
    );
    if (target) {
      item = adapter.updateOptionExpiration(item, target);
      if (!item) {
        throw new StrategySessionError(Code.InvalidInput, `缺少 ${leg.expiration} 到期月的期权数据`);
      }
    }
    if (leg.price === null) item.basis = Number.NaN;
    else if (isDisplayablePrice(leg.price)) item.basis = leg.price;
  }

  #applyIvMultiplier(value: number): void {
    if (value !== 1) this.#requireStrategy().setIvMultiplier(undefined, value);
  }

  #changeStructure(
    command: Exclude<MutationCommand, { type: 'set-iv-multiplier' }>,
  ): Partial<MutationOutcome> {
    const { adapter } = this.#deps;
    switch (command.type) {
      case 'update-option-strike':
        adapter.updateOptionStrike(command.item, command.desiredStrike);
        break;
      case 'update-option-basis':
        adapter.updateOptionBasis(command.item, command.basis);
        break;
      case 'update-option-quantity':
        adapter.updateOptionQuantity(command.item, command.quantity);
        break;
      case 'update-equity-quantity':
        adapter.updateEquityQuantity(command.item, command.quantity);
        break;
      case 'switch-option-type':
        adapter.switchOptionType(command.item);
        break;
      case 'update-batch-option-strike':
        adapter.updateBatchOptionStrike(command.items);
        break;
      case 'add-option':
        adapter.addOption(command.strike, command.optionType, command.quantity);
        break;
      case 'add-equity':
        adapter.addEquity(command.quantity);
        break;
      case 'remove-item':
        adapter.removeItem(command.item);
        break;
      case 'update-option-expiration':
        return { mutationResult: adapter.updateOptionExpiration(command.item, command.newExpirationDate) };
    }
    return {};
  }

  #recomputeAll(
    strategy: Strategy,
    earliestSeries: OptionSeries,
    impliedRange: ImpliedRange,
    view: Fingerprint,
    { outputType, activeProfile, optionLegs }: RecomputeCommand,
  ): StrategySessionOutput {
    const { underlying } = strategy;
    if (!underlying) throw new StrategySessionError(Code.StrategyDataIncomplete, '策略数据不完整');
    const bundle = this.#deps.computeBundle({
      outputType,
      impliedRange: view.range,
      tableWidth: view.tableWidth,
      tableHeight: view.tableHeight,
      includeFullSeries: view.includeFullSeries,
      version: view.revision,
    });
    if (!bundle) throw new StrategySessionError(Code.ComputeFailed, '策略计算失败');
    const underlyingPriceFormat = earliestSeries.chain?.underlying?.profile.priceFormat;
    return {
      metrics: this.#deps.getMetrics(underlyingPriceFormat, activeProfile) ?? {},
      timelinePoints: bundle.timeline.points,
      fullTimeSeries: bundle.fullTimeSeries?.fullTimeSeries ?? [],
      tableData: bundle.table,
      underlyingPrice: underlying.quote.last,
      underlyingPreClose: Number.isFinite(underlying.quote.prevClose) ? underlying.quote.prevClose : 0,
      optionPriceFormat: earliestSeries.priceFormat,
      underlyingPriceFormat,
      impliedRange,
      currentIv: this.#deps.adapter.getAverageIv(),
      strategyName: buildStrategyDisplayName(strategy, activeProfile, optionLegs),
      settlementDate: earliestSeries.value,
      openItems: strategy.openItems,
      strikeMaps: earliestSeries.strikes,
    };
  }

  #requireStrategy(message = '策略尚未初始化'): Strategy {
    const strategy = this.getCurrentStrategy();
    if (!strategy) throw new StrategySessionError(Code.StrategyNotInitialized, message);
    return strategy;
  }
}
