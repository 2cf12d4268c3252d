import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { StrategyMetrics } from '../display/strategy-metrics';
import type { PriceFormat } from '../format/price-format';
import type { MarketDataDto } from '../instruments/market-data';
import type { StrikePair } from '../instruments/strike-pair';
import type { OptionLeg, UnderlyingLeg } from '../legs/leg-types';
import type { OptionType } from '../pricing/option-types';
import type { EquityItem } from '../strategy/equity-item';
import type { OptionItem } from '../strategy/option-item';
import type { OutputType } from '../strategy/output-type';
import type { StrategyRecord } from '../strategy/strategy-dto';
import type { StrategyItem } from '../strategy/strategy-item';
import type { ImpliedRange } from '../table/implied-range';
import type { FormattedTable, ProfitCell } from '../table/profit-table';
import type { StrategyTimeline } from '../table/timeline';
import type { VendorStrategyAdapter } from './vendor-strategy-adapter';

/** The values of one calendar day. */
export interface DailyTimeSeries {
  time: { year: number; month: number; day: number };
  /** By price. */
  timelineData: Record<string, ProfitCell>;
}

export interface BundleRequest {
  outputType: OutputType;
  impliedRange: ImpliedRange;
  tableWidth: number;
  tableHeight: number;
  includeFullSeries: boolean;
  /** Results are good for one version of the strategy. */
  version: number;
}

export interface ComputedBundle {
  timeline: StrategyTimeline;
  table: FormattedTable;
  fullTimeSeries?: { fullTimeSeries: DailyTimeSeries[] } | null;
}

/** What computes a session's chart, table and figures. */
export interface StrategySessionDeps {
  adapter: VendorStrategyAdapter;
  computeBundle(request: BundleRequest): ComputedBundle | null | undefined;
  getMetrics(
    underlyingPriceFormat: PriceFormat | undefined,
    profile: SessionProfile | null | undefined,
  ): StrategyMetrics | null | undefined;
  clearCache(): void;
}

export type SessionProfile = Pick<
  ProductProfile,
  'productUnd' | 'productOpt' | 'productAlias' | 'availableExpirations'
> &
  Partial<Pick<ProductProfile, 'isOverseas'>>;

/** A leg without a price costs what the market asks; one with null has a cost that nobody knows. */
type WithCost<Leg extends { price?: number }> = Omit<Leg, 'price'> & { price?: number | null };
export type SessionOptionLeg = WithCost<OptionLeg>;
export type SessionUnderlyingLeg = WithCost<UnderlyingLeg>;

export interface StructureRequest {
  definitionId: number;
  optionLegs: readonly SessionOptionLeg[];
  underlyingLegs: readonly SessionUnderlyingLeg[];
  marketDataDto?: MarketDataDto | null;
  activeProfile?: SessionProfile | null;
  activeExpiration?: string | null;
  ivMultiplier: number;
}

/** What shapes the outputs of an unchanged strategy. */
interface ViewRequest {
  outputType: OutputType;
  /** The earliest series' own range when absent. */
  range?: ImpliedRange | null;
  ivMultiplier: number;
  /** Raised by the session with every change of the strategy or its market. */
  revision: number;
  tableWidth?: number | null;
  tableHeight?: number | null;
  includeFullSeries: boolean;
}

export interface RecomputeCommand extends ViewRequest {
  activeProfile?: SessionProfile | null;
  /** They name the strategy. */
  optionLegs: readonly Pick<OptionLeg, 'productUnd'>[];
}

export interface InitializeRequest extends ViewRequest {
  definitionId: number;
  marketDataDto?: MarketDataDto | null;
  activeProfile?: SessionProfile | null;
  activeExpiration?: string | null;
  availableExpirations: ProductProfile['availableExpirations'];
  productUnd: string;
  initialStrategyDto?: StrategyRecord | null;
  /** Goes before the initial one. */
  overrideDto?: StrategyRecord | null;
  /** Starts from the definition, whatever records are given. */
  clearStrategyDto?: boolean;
}

export interface StrategySessionOutput {
  metrics: StrategyMetrics | Record<string, never>;
  timelinePoints: StrategyTimeline['points'];
  fullTimeSeries: DailyTimeSeries[];
  tableData: FormattedTable;
  underlyingPrice: number;
  underlyingPreClose: number;
  optionPriceFormat: PriceFormat;
  underlyingPriceFormat?: PriceFormat;
  impliedRange: ImpliedRange;
  /** Mean volatility of the options; not a number when none is known. */
  currentIv: number;
  strategyName: string;
  /** Name of the earliest series. */
  settlementDate: string;
  openItems: StrategyItem[];
  strikeMaps: ReadonlyMap<number, StrikePair>;
}

export type MutationCommand =
  | { type: 'update-option-strike'; item: OptionItem; desiredStrike: number }
  | { type: 'update-option-basis'; item: StrategyItem; basis: number }
  | { type: 'update-option-quantity'; item: OptionItem; quantity: number }
  | { type: 'update-equity-quantity'; item: EquityItem; quantity: number }
  | { type: 'switch-option-type'; item: OptionItem }
  | { type: 'update-batch-option-strike'; items: readonly OptionItem[] }
  | { type: 'add-option'; strike?: number | null; optionType: OptionType; quantity: number }
  | { type: 'add-equity'; quantity: number }
  | { type: 'remove-item'; item: StrategyItem }
  | { type: 'update-option-expiration'; item: OptionItem; newExpirationDate: string }
  | { type: 'set-iv-multiplier'; value: number };

export interface MutationOutcome {
  /** Whether the legs changed. */
  structuralChange: boolean;
  /** The leg in its new month. */
  mutationResult?: OptionItem;
}
