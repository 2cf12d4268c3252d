import type { ColorSource, PriceFormatOptions } from '../contract';
import type { CanvasChartOptions } from '../options';
import { MovingAverageSeriesRenderer } from '../paint/series/line-series';
import { resolveSmooth } from '../paint/series/store-line';
import { MAIN_PANE_ID } from './chart-geometry';
import { DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT } from './pane-weights';
import { registerOwnedPaneScale, type Scene } from './scene';

type AverageOptions = NonNullable<CanvasChartOptions['movingAverage']>;

/** The average that belongs to a chart from its beginning: over the bars, or in a pane below them. */
export function addMovingAverage(
  scene: Scene,
  { pane, color, lineWidth = 1.5, smooth }: AverageOptions,
  defaultColor: ColorSource,
  format: PriceFormatOptions,
): void {
  const { model, weights, dataController } = scene;
  const { movingAverage, store } = dataController;
  if (!movingAverage) return;
  let paneId = MAIN_PANE_ID;
  if (pane === 'secondary') {
    paneId = model.addPane({ id: 'secondary' }).id;
    const scale = model.addPriceScale(paneId, { id: 'secondary-right', position: 'right' });
    registerOwnedPaneScale(scene, scale, format);
    weights.set(paneId, DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT);
  }
  model.addSeries({
    id: 'moving-average',
    paneId,
    priceScaleId: model.pane(paneId).priceScales[0]!.id,
    implementation: new MovingAverageSeriesRenderer({
      movingAverage,
      store,
      color: color ?? defaultColor,
      lineWidth,
      smoothFactor: resolveSmooth(smooth),
    }),
  });
}
