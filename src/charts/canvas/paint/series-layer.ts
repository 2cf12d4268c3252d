import { DevicePixels } from '@/charts/surface/device-pixels';
import type { LegendItem } from '../options';
import { drawAxes, drawTickAlignedGrid } from './axes';
import type { CoveredFigures } from './crosshair-labels';
import { drawLegend, drawTitle } from './headings';
import type { PaintFrame } from './paint-frame';
import { Pen } from './pen';
import { drawLastValues, drawPriceLines } from './price-marks';

function drawSeries(frame: PaintFrame, context: CanvasRenderingContext2D): void {
  const { indexRange, plotLeft, plotWidth, timeScale, scales } = frame;
  if (!indexRange) return;
  for (const { pane, top, height } of frame.layouts) {
    context.save();
    context.translate(plotLeft, top);
    context.beginPath();
    context.rect(0, 0, plotWidth, height);
    context.clip();
    const pixels = new DevicePixels(context);
    for (const { implementation, priceScaleId } of pane.series) {
      const priceScale = scales.require(priceScaleId);
      implementation.draw({ context, pixels, width: plotWidth, height, indexRange, timeScale, priceScale });
    }
    context.restore();
  }
}

export function drawSeriesLayer(
  frame: PaintFrame,
  context: CanvasRenderingContext2D,
  legend: readonly LegendItem[],
  coveredFigures: CoveredFigures,
): void {
  const pen = new Pen(context);
  // Whoever paints a layer finds the context as it was at first.
  context.save();
  drawTickAlignedGrid(frame, pen);
  context.restore();
  frame.drawLayers('underlay', context);
  drawSeries(frame, context);
  frame.drawLayers('series', context);
  context.save();
  drawAxes(frame, pen, coveredFigures);
  drawPriceLines(frame, pen);
  drawLastValues(frame, pen);
  drawTitle(frame, pen);
  drawLegend(frame, pen, legend);
  context.restore();
}
