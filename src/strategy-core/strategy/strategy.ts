import { StrategyDefinition } from '../definitions/strategy-definition';
import type { Equity } from '../instruments/equity';
import { chainOf } from '../instruments/option-chain';
import type { OptionSeries } from '../instruments/option-series';
import type { StrategyContext } from '../instruments/strategy-context';
import { percentDifference, percentOf } from '../math/strategy-math';
import { OptionGreeksCalculator } from '../pricing/option-greeks-calculator';
import type { EquityItem } from './equity-item';
import { createItemFromRecord } from './item-from-record';
import { isEquityItem, isOptionItem } from './item-kinds';
import { IvMultipliers } from './iv-multipliers';
import { countUnits, mergeOptionItems } from './merged-options';
import type { OptionItem } from './option-item';
import { OutputType } from './output-type';
import { Projection } from './projection';
import type { StrategyRecord } from './strategy-dto';
import type { Commissions, PricingMode, StrategyItem } from './strategy-item';
import { StrategyStats } from './strategy-stats';
import { StrategyProperty, StrategyUpdateReason } from './update-reason';

/** The kept properties that each reason outdates; every reason outdates the statistics as well. */
const OUTDATED: readonly (readonly [reason: number, properties: number])[] = [
  [StrategyUpdateReason.AddRemoveItem, StrategyProperty.Collections | StrategyProperty.Definition],
  [
    StrategyUpdateReason.Instrument,
    StrategyProperty.Strikes | StrategyProperty.Series | StrategyProperty.Definition,
  ],
  [StrategyUpdateReason.Quantity, StrategyProperty.Definition],
  [StrategyUpdateReason.OpenClose, StrategyProperty.OpenCollections | StrategyProperty.Definition],
  [StrategyUpdateReason.FallbackSeries, StrategyProperty.Series],
  // New market data can bring and take series of an underlying that is held without options.
  [StrategyUpdateReason.Quote | StrategyUpdateReason.Rates, StrategyProperty.Series],
];

export interface StrategyAccount {
  commissions: Commissions;
}

/**
 * Legs on one underlying, valued at any price and time. What is derived from them is kept until a change of that
 * kind; a batch reports several changes as one.
 */
export class Strategy {
  readonly items: StrategyItem[] = [];
  context?: StrategyContext;
  /** The contract that the strategy was set up on: that of its first leg. Its own legs on the underlying hold it. */
  home?: Equity;
  /** Whether the context tells the strategy of changed quotes and is told of its changes. */
  tracked = false;
  isCashSecured = false;
  /** Without one, commissions are 0. */
  account?: StrategyAccount;
  readonly stats: StrategyStats;

  #ready = false;
  #invalidated: number = StrategyProperty.All;
  readonly #derived = new Map<number, unknown>();
  #batch?: number;
  readonly #ivMultipliers = new IvMultipliers();
  #fallbackSeries?: OptionSeries;

  constructor(context: StrategyContext, items: Iterable<StrategyItem> = [], track = false) {
    this.stats = new StrategyStats(this);
    this.context = context;
    for (const item of items) this.add(item);
    if (track) context.trackStrategy(this);
    this.#ready = true;
  }

  static fromDto(context: StrategyContext, record: StrategyRecord, track = false): Strategy {
    const strategy = new Strategy(context, Strategy.getItemsFromDto(context, record), track);
    strategy.isCashSecured = record.isCashSecured ?? false;
    strategy.home ??= context.instruments.getEquity(record.symbol);
    return strategy;
  }

  static getItemsFromDto(context: StrategyContext, record: StrategyRecord): StrategyItem[] {
    return record.items.map((item) => createItemFromRecord(context, item));
  }

  get symbol(): string | undefined {
    return this.home?.symbol;
  }

  /**
   * What the strategy's prices are prices of: the underlying of its earliest month, whose strikes thus are where the
   * value at expiry turns. Legs of any month may come and go, so this need not be the home contract.
   */
  get underlying(): Equity | undefined {
    return this.series[0]?.chain?.underlying ?? this.home;
  }

  get ready(): boolean {
    return this.#ready;
  }

  /** Legs that are open and enabled. */
  get openItems(): StrategyItem[] {
    return this.derive(StrategyProperty.OpenItems, () =>
      this.items.filter((item) => item.isOpen && item.enabled),
    );
  }

  get options(): OptionItem[] {
    return this.derive(StrategyProperty.Options, () => this.items.filter(isOptionItem));
  }

  get equities(): EquityItem[] {
    return this.derive(StrategyProperty.Equities, () => this.items.filter(isEquityItem));
  }

  get openOptions(): OptionItem[] {
    return this.derive(StrategyProperty.OpenOptions, () => this.openItems.filter(isOptionItem));
  }

  get openEquities(): EquityItem[] {
    return this.derive(StrategyProperty.OpenEquities, () => this.openItems.filter(isEquityItem));
  }

  /** Series of the open option legs, else those of the open underlying legs' chains; soonest expiry first. */
  get series(): OptionSeries[] {
    return this.derive(StrategyProperty.Series, () => {
      const used =
        this.openOptions.length > 0
          ? this.openOptions.map((item) => item.instrument.series)
          : this.openEquities.flatMap((item) => [
              ...(this.context?.instruments.getChain(item.symbol)?.series ?? []),
            ]);
      const distinct = new Map<string, OptionSeries>();
      for (const series of used) if (!distinct.has(series.value)) distinct.set(series.value, series);
      return [...distinct.values()].sort((a, b) => a.dte - b.dte);
    });
  }

  /** Distinct strikes of the open option legs, ascending. */
  get strikes(): number[] {
    return this.derive(StrategyProperty.Strikes, () =>
      [...new Set(this.openOptions.map((item) => item.strike))].sort((a, b) => a - b),
    );
  }

  /** The named kind of strategy that the legs form. */
  get definition(): StrategyDefinition {
    return this.derive(StrategyProperty.Definition, () => StrategyDefinition.detectType(this));
  }

  get earliestSeries(): OptionSeries | undefined {
    return this.#getSeries(0);
  }

  get latestSeries(): OptionSeries | undefined {
    return this.#getSeries(-1);
  }

  /** The month of a strategy without open option legs: that in which one would be added. */
  get fallbackSeries(): OptionSeries | undefined {
    return this.#fallbackSeries;
  }

  set fallbackSeries(series: OptionSeries | undefined) {
    if (series === this.#fallbackSeries) return;
    this.#fallbackSeries = series;
    this.invalidate(StrategyUpdateReason.FallbackSeries);
  }

  /** The month of a new leg: the earliest, and once that has ended the one that the strategy was set up in. */
  get newLegSeries(): OptionSeries | undefined {
    const { earliestSeries } = this;
    return earliestSeries?.expired ? (this.#fallbackSeries ?? earliestSeries) : earliestSeries;
  }

  #getSeries(index: 0 | -1): OptionSeries | undefined {
    const used = this.series.at(index);
    if (this.openOptions.length > 0) return used;
    return this.#fallbackSeries ?? used ?? chainOf(this.home)?.getNearestSeries(30);
  }

  add(item: StrategyItem): void {
    if (item.parent) {
      throw new Error(
        'StrategyItems can only be added to one strategy at a time, as their state depends on the strategy state',
      );
    }
    if (isOptionItem(item)) this.home ??= item.instrument.underlying;
    else if (isEquityItem(item)) this.home ??= item.instrument;
    item.parent = this;
    this.items.push(item);
    this.invalidate(StrategyUpdateReason.AddRemoveItem);
  }

  remove(item: StrategyItem): void {
    const index = this.items.indexOf(item);
    if (index < 0) return;
    this.items.splice(index, 1);
    item.parent = undefined;
    this.invalidate(StrategyUpdateReason.AddRemoveItem);
  }

  /** Drops what the reason outdates and tells the context, at once or at the end of the open batch. */
  invalidate(reason: number): void {
    if (this.#batch !== undefined) {
      this.#batch |= reason;
      return;
    }
    this.#invalidated |= StrategyProperty.Stats;
    for (const [reasons, properties] of OUTDATED) {
      if (reason & reasons) this.#invalidated |= properties;
    }
    if (this.tracked && this.#ready) this.context?.onStrategyUpdated(this, reason);
  }

  isInvalidated(properties: number): boolean {
    return (this.#invalidated & properties) !== 0;
  }

  invalidateProperty(properties: number): void {
    this.#invalidated |= properties;
  }

  revalidate(properties: number): boolean {
    const wasInvalidated = this.isInvalidated(properties);
    this.#invalidated &= ~properties;
    return wasInvalidated;
  }

  /** The kept value of a property, computed first when it is outdated. */
  derive<T>(property: number, compute: () => T): T {
    if (this.isInvalidated(property)) {
      this.#derived.set(property, compute());
      this.revalidate(property);
    }
    return this.#derived.get(property) as T;
  }

  beginBatch(): void {
    if (this.#batch !== undefined) throw new Error('Already in a batch operation');
    this.#batch = StrategyUpdateReason.None;
  }

  endBatch(): void {
    if (this.#batch === undefined) throw new Error('Not in a batch operation');
    const reasons = this.#batch;
    this.#batch = undefined;
    this.invalidate(reasons);
  }

  /** Runs the changes as one batch, which is closed even when they fail. */
  batch<T>(change: () => T): T {
    this.beginBatch();
    try {
      return change();
    } finally {
      this.endBatch();
    }
  }

  resetBasis(mode: PricingMode, force = false, internal = false): void {
    this.batch(() => {
      for (const item of this.items) item.resetBasis(mode, force, internal);
    });
  }

  hasIvMultiplier(): boolean {
    return !this.#ivMultipliers.isNeutral;
  }

  getIvMultiplier(series?: OptionSeries): number {
    return this.#ivMultipliers.get(series);
  }

  /** Of one series, where 1 returns it to the global multiplier, or of all. */
  setIvMultiplier(series: OptionSeries | undefined, value: number): void {
    if (this.#ivMultipliers.set(series, value)) this.invalidate(StrategyUpdateReason.IvMultiplier);
  }

  clearIvMultipliers(): void {
    if (!this.hasIvMultiplier()) return;
    this.#ivMultipliers.clear();
    this.invalidate(StrategyUpdateReason.IvMultiplier);
  }

  /** Worth of all legs when the underlying stands at the price and the earliest series has that many days left. */
  getTheoreticalPrice(price: number, days: number): number {
    const market = new Projection(this, price, days);
    return this.items.reduce((sum, item) => sum + getProjectedValue(item, market, true), 0);
  }

  /** Price of one unit of the strategy: a 1×2 spread held five times counts once. */
  getTheoreticalContractValue(price: number, days: number): number {
    const market = new Projection(this, price, days);
    const merged = mergeOptionItems(this.openOptions, this);
    return merged.reduce((sum, item) => sum + getProjectedValue(item, market, false), 0) / countUnits(merged);
  }

  getTheoreticalAs(price: number, days: number, type: OutputType): number {
    switch (type) {
      case OutputType.ContractValue:
        return this.getTheoreticalContractValue(price, days);
      case OutputType.Delta:
      case OutputType.Gamma:
      case OutputType.Theta:
      case OutputType.Vega:
      case OutputType.Rho:
        return OptionGreeksCalculator.getTheoreticalNetGreek(this, price, days, type);
    }
    const value = this.#getValueAfterCommissions(price, days);
    const profit = value - this.stats.basis;
    switch (type) {
      case OutputType.PercentProfitLoss:
        return percentDifference(this.stats.basis, value);
      case OutputType.PercentMaxRisk:
        return percentOf(profit, this.stats.maxLoss);
      case OutputType.PercentCollateral:
        return percentOf(profit, this.stats.collateral ?? Number.NaN);
      default:
        return profit;
    }
  }

  getTheoreticalProfitAs(price: number, days: number, type: OutputType): { value: number; percent: number } {
    const worth = this.#getValueAfterCommissions(price, days);
    return {
      value:
        type === OutputType.ProfitLoss ? worth - this.stats.basis : this.getTheoreticalAs(price, days, type),
      percent: percentDifference(this.stats.basis, worth),
    };
  }

  #getValueAfterCommissions(price: number, days: number): number {
    return StrategyStats.accountForCommissions(this, this.getTheoreticalPrice(price, days));
  }
}

function getProjectedValue(item: StrategyItem, market: Projection, withMultiplier: boolean): number {
  if (item.close !== undefined) return item.getValue(item.close, withMultiplier);
  if (isOptionItem(item)) {
    const { instrument } = item;
    const price = market.getPrice(instrument.requireUnderlying());
    return item.getTheoreticalValue(price, market.getDays(instrument.series), withMultiplier);
  }
  return isEquityItem(item) ? item.getValue(market.getPrice(item.instrument), withMultiplier) : 0;
}
