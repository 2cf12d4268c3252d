import { chainOf } from '../instruments/option-chain';
import type { OptionSeries } from '../instruments/option-series';
import type { OptionGreeks } from '../pricing/option-greeks';
import { OptionGreeksCalculator } from '../pricing/option-greeks-calculator';
import { OptionPricingCalculator } from '../pricing/option-pricing-calculator';
import { MoneynessType } from '../pricing/option-types';
import { getCollateral } from './collateral';
import { countUnits, mergeOptionItems } from './merged-options';
import type { OptionItem } from './option-item';
import {
  accountForCommissions,
  getBreakevens,
  getMaxProfitAndLoss,
  getProfitableStretches,
  getProfitLossFunctionCharacteristics,
  getRightBound,
  type MaxProfitAndLoss,
  type ProfitLossCharacteristics,
} from './profit-shape';
import { QuoteType } from './strategy-item';
import type { Breakeven, StrategyView } from './strategy-view';
import { StrategyProperty } from './update-reason';
import { ValueChange } from './value-change';

export interface CommissionLoss {
  /** Of closed legs. */
  realized: number;
  /** Of open legs. */
  unrealized: number;
}

export interface Gains {
  realized: ValueChange;
  unrealized: ValueChange;
  total: ValueChange;
}

/** The figures of a strategy as its legs and the market stand; each is kept until the strategy changes. */
export class StrategyStats {
  readonly parent: StrategyView;

  constructor(parent: StrategyView) {
    this.parent = parent;
  }

  /** Worth of the enabled legs, with multipliers. */
  static getValue(strategy: StrategyView, type: QuoteType, optionsOnly = false, openOnly = false): number {
    const items = optionsOnly ? strategy.options : strategy.items;
    return items.reduce(
      (sum, item) => (openOnly && item.isClosed ? sum : sum + item.getValueFrom(type, true)),
      0,
    );
  }

  /** Price of one unit of the strategy that the legs make up. */
  static getContractValue(items: readonly OptionItem[], type: QuoteType): number {
    const merged = mergeOptionItems(items);
    return merged.reduce((sum, item) => sum + item.getValueFrom(type, false), 0) / countUnits(merged);
  }

  static getCommissionLoss(strategy: StrategyView, optionsOnly = false): CommissionLoss {
    const loss = { realized: 0, unrealized: 0 };
    const commissions = strategy.account?.commissions;
    if (!commissions) return loss;
    const trips = commissions.roundTrip ? 2 : 1;
    for (const item of optionsOnly ? strategy.options : strategy.items) {
      if (item.enabled)
        loss[item.isOpen ? 'unrealized' : 'realized'] += item.getCommission(commissions) * trips;
    }
    return loss;
  }

  static getGains(strategy: StrategyView): Gains {
    const value = { realized: 0, unrealized: 0 };
    const basis = { realized: 0, unrealized: 0 };
    for (const item of strategy.items) {
      const part = item.isClosed ? 'realized' : 'unrealized';
      value[part] += item.getValueFrom(QuoteType.Mark, true);
      basis[part] += item.getValueFrom(QuoteType.Basis, true);
    }
    const loss = strategy.stats.commissionLoss;
    value.realized -= loss.realized;
    value.unrealized -= loss.unrealized;
    const total = basis.realized + basis.unrealized;
    return {
      realized: new ValueChange(basis.realized, value.realized, total),
      unrealized: new ValueChange(basis.unrealized, value.unrealized, total),
      total: new ValueChange(total, value.realized + value.unrealized),
    };
  }

  /** Mean volatility of the open option legs by size; only what stands in for a missing quote is multiplied. */
  static getAverageIv(strategy: StrategyView, applyMultiplier = false, series?: OptionSeries): number {
    const ofSeries = (one: OptionSeries) =>
      one.getATMImpliedVol() * (applyMultiplier ? strategy.getIvMultiplier(one) : 1);
    let sum = 0;
    let size = 0;
    for (const item of strategy.openOptions) {
      const own = item.instrument.series;
      if (series && own !== series) continue;
      const quoted = item.quote.iv * 0.01;
      sum += (Number.isNaN(quoted) ? ofSeries(own) : quoted) * item.size;
      size += item.size;
    }
    if (size > 0) return sum / size;
    const standIn = series ?? chainOf(strategy.underlying)?.getNearestSeries(30);
    return standIn ? ofSeries(standIn) : Number.NaN;
  }

  static accountForCommissions = accountForCommissions;
  static getRightBound = getRightBound;
  static getMaxProfitAndLoss = getMaxProfitAndLoss;
  static getBreakevens = getBreakevens;
  static getProfitLossFunctionCharacteristics = getProfitLossFunctionCharacteristics;

  /** Not a number without a price or a volatility, or without the costs of a leg. */
  static getChanceOfProfit(strategy: StrategyView): number {
    const { stats, earliestSeries: series } = strategy;
    if (stats.maxProfit <= 0) return 0;
    if (stats.maxLoss <= 0) return 1;
    const price = strategy.underlying?.quote.last ?? Number.NaN;
    if (!series || Number.isNaN(price) || Number.isNaN(stats.maxLoss)) return Number.NaN;

    const volatility = series.getATMImpliedVol() * strategy.getIvMultiplier(series);
    const chanceBelow = (target: number) =>
      OptionPricingCalculator.chanceOfTarget(price, target, series.dteFromUpdate, volatility).below;
    return getProfitableStretches(strategy).reduce(
      (chance, { from, to }) => chance + chanceBelow(to) - chanceBelow(from),
      0,
    );
  }

  static getMoneyness(strategy: StrategyView): MoneynessType {
    const [first, ...others] = new Set(strategy.openOptions.map((item) => item.instrument.moneyness));
    return first === undefined || others.length > 0 ? MoneynessType.ATM : first;
  }

  get commissionLoss(): CommissionLoss {
    return this.#derive(StrategyProperty.CommissionLoss, StrategyStats.getCommissionLoss);
  }

  get #maxProfitAndLoss(): MaxProfitAndLoss {
    return this.#derive(StrategyProperty.MaxPL, getMaxProfitAndLoss);
  }

  /** Money after commissions at the earliest expiration; may be infinite. */
  get maxProfit(): number {
    return this.#maxProfitAndLoss.maxProfit;
  }

  /** Positive for a loss; may be infinite. */
  get maxLoss(): number {
    return this.#maxProfitAndLoss.maxLoss;
  }

  /** Positive for a debit paid, negative for a credit received. */
  get netCreditDebit(): number {
    return this.#derive(
      StrategyProperty.NetCreditDebit,
      (strategy) =>
        StrategyStats.getValue(strategy, QuoteType.Basis, true, true) +
        StrategyStats.getCommissionLoss(strategy, true).unrealized,
    );
  }

  get basis(): number {
    return this.#deriveValue(StrategyProperty.Basis, QuoteType.Basis);
  }

  get prevClose(): number {
    return this.#deriveValue(StrategyProperty.PrevClose, QuoteType.PrevClose);
  }

  get closeValue(): number {
    return this.#deriveValue(StrategyProperty.CloseValue, QuoteType.ToClose);
  }

  get currentValue(): number {
    return this.#deriveValue(StrategyProperty.CurrentValue, QuoteType.Mark);
  }

  get basisContractValue(): number {
    return this.#deriveContractValue(StrategyProperty.BasisContractValue, QuoteType.Basis);
  }

  get closeContractValue(): number {
    return this.#deriveContractValue(StrategyProperty.CloseContractValue, QuoteType.ToClose);
  }

  get currentContractValue(): number {
    return this.#deriveContractValue(StrategyProperty.CurrentContractValue, QuoteType.Mark);
  }

  get dayReturn(): ValueChange {
    return this.#derive(
      StrategyProperty.DayReturn,
      () => new ValueChange(this.prevClose, this.currentValue, this.basis),
    );
  }

  /** At the earliest expiration, ascending. */
  get breakevens(): Breakeven[] {
    return this.#derive(StrategyProperty.Breakevens, (strategy) =>
      getBreakevens(strategy, 0, () => this.plFunctionCharacteristics),
    );
  }

  /** Chance of a profit at the earliest expiration, 0 to 1. */
  get chance(): number {
    return this.#derive(StrategyProperty.Chance, StrategyStats.getChanceOfProfit);
  }

  /** Cash greeks of the open legs. */
  get netGreeks(): OptionGreeks {
    return this.#derive(StrategyProperty.NetGreeks, OptionGreeksCalculator.getNetGreeks);
  }

  get collateral(): number | undefined {
    return this.#derive(StrategyProperty.Collateral, getCollateral);
  }

  get moneyness(): MoneynessType {
    return this.#derive(StrategyProperty.Moneyness, StrategyStats.getMoneyness);
  }

  get #gains(): Gains {
    return this.#derive(StrategyProperty.Gains, StrategyStats.getGains);
  }

  get realizedGain(): ValueChange {
    return this.#gains.realized;
  }

  get unrealizedGain(): ValueChange {
    return this.#gains.unrealized;
  }

  get return(): ValueChange {
    return this.#gains.total;
  }

  get plFunctionCharacteristics(): ProfitLossCharacteristics {
    return this.#derive(StrategyProperty.PLFunctionCharacteristics, (strategy) =>
      getProfitLossFunctionCharacteristics(strategy, 0),
    );
  }

  #derive<T>(property: number, compute: (strategy: StrategyView) => T): T {
    return this.parent.derive(property, () => compute(this.parent));
  }

  #deriveValue(property: number, type: QuoteType): number {
    return this.#derive(property, (strategy) => StrategyStats.getValue(strategy, type));
  }

  /** Of the open option legs, or of all when none is open. */
  #deriveContractValue(property: number, type: QuoteType): number {
    return this.#derive(property, ({ openOptions, options }) =>
      StrategyStats.getContractValue(openOptions.length > 0 ? openOptions : options, type),
    );
  }
}
