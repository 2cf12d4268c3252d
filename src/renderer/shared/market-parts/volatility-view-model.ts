/*
 * Turns raw volatility and futures data into all that the views draw, without keeping any state.
 * The smile charts are built twice from the same data, once simple and once full, and past smiles
 * are laid over each set afterwards. Term structures and time labels are derived beside them from
 * the same volatility data.
 */
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import { expiriesOf, type VolatilityData } from './smile/expiry-data';
import { applyPastSmileDataToCharts, type VolatilityHistoryOverlay } from './smile/past-smiles';
import { createVolatilityCharts, type VolatilityChart } from './smile/smile-charts';
import type { SmileChartType } from './smile/smile-looks';
import type { FutureDataByExpiry } from './term-structure/futures-data';
import { buildTermStructureBundle, type TermStructureBundle } from './term-structure/term-bundle';

interface VolatilityTimeLabels {
  readonly lastTimeValue: string;
  /** YYYY-MM-DD */
  readonly priorDateValue: string;
}

/** All that a view of one product's volatilities draws. */
export interface VolatilityViewModel {
  readonly termStructure: TermStructureBundle;
  readonly simpleCharts: VolatilityChart[];
  readonly fullCharts: VolatilityChart[];
  readonly timeLabels: VolatilityTimeLabels;
}

export function getTimeLabels(volatilityData: VolatilityData): VolatilityTimeLabels {
  // Only the first month is asked; without months `first` is undefined and both labels become
  // empty.
  const [, first] = expiriesOf(volatilityData)[0] ?? [];
  // "2024-6-3" splits into "2024", "6" and "3" and is joined again as "2024-06-03". An empty text
  // gives one empty part, hence an empty label and no stray dashes.
  const [year = '', ...rest] = String(first?.prior_date ?? '').split('-');
  return {
    lastTimeValue: String(first?.last_time ?? ''),
    priorDateValue: [year, ...rest.map((part) => part.padStart(2, '0'))].join('-'),
  };
}

interface ViewModelOptions {
  readonly activeExpiry?: string;
  /**
   * Without it an empty overlay is applied, to both the simple and the full charts.
   */
  readonly historyOverlay?: VolatilityHistoryOverlay;
  readonly enableTooltip?: boolean;
  /** The months as the product lists them. */
  readonly expirations?: readonly AvailableExpiration[];
}

export function createVolatilityViewModel(
  volatilityData: VolatilityData,
  futureData: FutureDataByExpiry,
  { activeExpiry, historyOverlay = {}, enableTooltip, expirations }: ViewModelOptions = {},
): VolatilityViewModel {
  // Both sets share the active month and tooltip setting, so they differ only in chart type.
  const charts = (chartType: SmileChartType) =>
    applyPastSmileDataToCharts(
      volatilityData,
      createVolatilityCharts(volatilityData, { chartType, activeExpiration: activeExpiry, enableTooltip }),
      historyOverlay,
    );
  return {
    termStructure: buildTermStructureBundle(volatilityData, futureData, activeExpiry, expirations),
    simpleCharts: charts('simple'),
    fullCharts: charts('full'),
    timeLabels: getTimeLabels(volatilityData),
  };
}
