import type { PaneView, PriceScaleView, StudyDefinition } from '../contract';
import type { ChartModel } from '../model/chart-model';
import type { CandlestickStore } from '../store/candlestick-store';
import type { ResolvedPlotStyle } from './plot-styles';
import {
  StudyFillSeriesRenderer,
  StudyHistogramSeriesRenderer,
  StudyLineSeriesRenderer,
  type StudySeriesRenderer,
} from './study-series';

/** Where a study stands on the chart. */
export interface StudyResources {
  readonly pane: 'overlay' | 'separate';
  readonly paneId: string;
  readonly scaleId: string;
  readonly series: readonly { id: string; renderer: StudySeriesRenderer }[];
}

export interface StudyPlaces {
  store: CandlestickStore;
  model: Pick<ChartModel, 'addPane' | 'addPriceScale' | 'addSeries' | 'removeSeries' | 'removePane'>;
  mainPane: PaneView;
  /** Gives a pane of its own its numerical scale, and takes it back. */
  registerPaneScale(scale: PriceScaleView, pane: PaneView): void;
  unregisterPaneScale(scaleId: string, paneId: string): void;
}

const RENDERERS = {
  line: StudyLineSeriesRenderer,
  histogram: StudyHistogramSeriesRenderer,
  fill: StudyFillSeriesRenderer,
};

/** A pane if the study wants one, and a series for each plot that is drawn as one. */
export function addStudyResources(
  places: StudyPlaces,
  name: string,
  pane: 'overlay' | 'separate',
  { plots }: StudyDefinition,
  plotStyles: ReadonlyMap<string, ResolvedPlotStyle>,
): StudyResources {
  const { model, mainPane, store } = places;
  let [paneId, priceScaleId] = [mainPane.id, mainPane.priceScales[0]!.id];
  if (pane === 'separate') {
    const own = model.addPane({ id: name });
    const scale = model.addPriceScale(own.id, { id: `${name}-right`, position: 'right' });
    places.registerPaneScale(scale, own);
    [paneId, priceScaleId] = [own.id, scale.id];
  }
  const series: { id: string; renderer: StudySeriesRenderer }[] = [];
  for (const plot of plots) {
    const style = plotStyles.get(plot.id)!;
    if (!style.visible || plot.kind === 'shape') continue;
    const renderer = new RENDERERS[plot.kind](store, plot, style);
    const id = `${name}-${series.length + 1}`;
    model.addSeries({ id, paneId, priceScaleId, implementation: renderer });
    series.push({ id, renderer });
  }
  return { pane, paneId, scaleId: priceScaleId, series };
}

export function removeStudyResources(places: StudyPlaces, { series, pane, paneId, scaleId }: StudyResources) {
  for (const { id } of series) places.model.removeSeries(id);
  if (pane !== 'separate') return;
  places.model.removePane(paneId);
  places.unregisterPaneScale(scaleId, paneId);
}
