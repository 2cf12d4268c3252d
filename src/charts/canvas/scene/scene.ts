import type { ChartTheme, PaneView, PriceScaleOptions, PriceScaleView } from '../contract';
import type { ChartModel } from '../model/chart-model';
import type { CanvasPriceLineController } from '../price-line-controller';
import { type ChartScales, createChartPriceScale } from '../scales/chart-scales';
import type { CanvasDataController } from '../store/data-controller';
import type { ManagedSeries } from './managed-series';
import type { PaneWeights } from './pane-weights';

/** What those share who add panes, scales and series to a chart. */
export type Scene = {
  model: ChartModel;
  scales: ChartScales;
  weights: PaneWeights;
  dataController: CanvasDataController;
  priceLines: CanvasPriceLineController;
  theme: ChartTheme;
  barWidthRatio: number;
  /** In the order in which they came. */
  managedSeries: Map<string, ManagedSeries>;
  /** Added through the chart's interface, or for a series: these can be removed one by one. */
  publicScaleIds: Set<string>;
  plotHeight(): number;
  hasBoundDrawing(paneId: string, priceScaleId?: string): boolean;
  assertMutable(): void;
  /** Panes, scales or series came or went. */
  changed(): void;
  invalidate(mask: number): void;
  emitVisibleRangeChange(reason: string): void;
};

/** The numerical scale of a pane that belongs to one study or series. */
export function registerOwnedPaneScale(
  { scales, plotHeight }: Pick<Scene, 'scales' | 'plotHeight'>,
  scale: PriceScaleView,
  options: PriceScaleOptions = {},
): void {
  scales.addIndependent(scale.id, createChartPriceScale(plotHeight(), 'linear', options), options);
}

/** Takes away all that stands beside the model for a pane that is no more. */
export function forgetPane(
  { scales, weights, priceLines }: Scene,
  paneId: string,
  scaleIds: readonly string[],
): void {
  for (const id of scaleIds) scales.remove(id);
  weights.remove(paneId);
  priceLines.removeOwnedByPane(paneId);
}

export const scaleIdsOf = (pane: PaneView): string[] => pane.priceScales.map(({ id }) => id);
