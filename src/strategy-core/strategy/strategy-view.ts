import type { Equity } from '../instruments/equity';
import type { OptionSeries } from '../instruments/option-series';
import type { EquityItem } from './equity-item';
import type { OptionItem } from './option-item';
import type { Commissions, ItemOwner, StrategyItem } from './strategy-item';

export interface Breakeven {
  /** Price of the underlying. */
  at: number;
  /** +1 where a loss turns into a profit as the price rises. */
  direction: 1 | -1;
}

/** What the figures of a strategy are worked out from: its legs, their market, and figures found before. */
export interface StrategyView extends ItemOwner {
  readonly items: readonly StrategyItem[];
  readonly options: readonly OptionItem[];
  readonly equities: readonly EquityItem[];
  readonly openItems: readonly StrategyItem[];
  readonly openOptions: readonly OptionItem[];
  readonly openEquities: readonly EquityItem[];
  readonly series: readonly OptionSeries[];
  readonly strikes: readonly number[];
  readonly underlying?: Equity;
  readonly earliestSeries?: OptionSeries;
  readonly latestSeries?: OptionSeries;
  readonly isCashSecured: boolean;
  readonly account?: { readonly commissions: Commissions };
  readonly definition: { readonly id: number };
  readonly stats: {
    readonly basis: number;
    readonly maxProfit: number;
    readonly maxLoss: number;
    readonly breakevens: readonly Breakeven[];
    readonly commissionLoss: { readonly realized: number; readonly unrealized: number };
    readonly plFunctionCharacteristics: {
      readonly low: number;
      readonly high: number;
      readonly lowest: number;
      readonly highest: number;
    };
  };
  getTheoreticalPrice(price: number, days: number): number;
  derive<T>(property: number, compute: () => T): T;
}
