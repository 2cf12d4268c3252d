import type { StatusKind } from '../options';
import { BADGE_HEIGHT, paneY } from './axis-places';
import { drawAxisLabel } from './badges';
import { placeCrosshairLabels } from './crosshair-labels';
import { drawCrosshairReadout } from './crosshair-readout';
import type { PaintFrame } from './paint-frame';
import { Pen } from './pen';
import { drawPulses } from './price-marks';

const DASH = [4, 4];

/** Over the whole chart, while there are no data to show. */
function drawStatusOverlay(frame: PaintFrame, pen: Pen, kind: Exclude<StatusKind, 'ready'>): void {
  const { theme, look, fonts, width, height } = frame;
  const { context } = pen;
  pen.box(0, 0, width, height, theme.status.background);
  const color = theme.status[`${kind}Text`];
  const phase = (Math.sin(performance.now() / 300) + 1) / 2;
  context.save();
  context.fillStyle = color;
  context.globalAlpha = kind === 'loading' ? 0.4 + 0.6 * phase : 1;
  context.beginPath();
  const radius = { loading: 4 + 3 * phase, error: 5, empty: 4 }[kind];
  context.arc(Math.round(width / 2), Math.round(height / 2) - 28, radius, 0, Math.PI * 2);
  context.fill();
  context.globalAlpha = 1;
  context.font = fonts.label;
  context.textBaseline = 'middle';
  pen.write(look.statusMessages[kind], width / 2, height / 2, color, 'center');
  context.restore();
}

function drawDot({ theme, plotLeft }: PaintFrame, { context }: Pen, x: number, y: number, color: string) {
  for (const [radius, fill] of [
    [5, theme.surface.overlay],
    [3, color],
  ] as const) {
    context.fillStyle = fill;
    context.beginPath();
    context.arc(plotLeft + x, y, radius, 0, Math.PI * 2);
    context.fill();
  }
}

function drawCrosshair(frame: PaintFrame, pen: Pen): void {
  const { theme, fonts, plotLeft, plotWidth, plotHeight, timeAxisHeight, crosshair } = frame;
  const labels = placeCrosshairLabels(frame);
  if (!crosshair.visible || !labels) return;
  const { x, y } = crosshair.point;
  const { verticalLine, horizontalLine, labelBackground, labelText } = theme.crosshair;
  if (frame.isVerticalVisible) pen.vertical(0, plotHeight, plotLeft + x, { color: verticalLine, dash: DASH });
  pen.horizontal(plotLeft, plotLeft + plotWidth, y, { color: horizontalLine, dash: DASH });

  const { context } = pen;
  const { price, time } = labels;
  context.save();
  context.font = fonts.axis;
  context.textBaseline = 'middle';
  drawAxisLabel(frame, pen, { ...price, color: labelBackground }, labelText);
  const { border } = theme;
  const priceWidth = frame.geometry.columnWidth(price.position) - 1;
  pen.frame(price.left + 1, price.y - BADGE_HEIGHT / 2, priceWidth, BADGE_HEIGHT, border.standard);
  if (time) {
    pen.box(time.left, plotHeight + 1, time.width, timeAxisHeight - 1, labelBackground);
    pen.frame(time.left, plotHeight + 1, time.width, timeAxisHeight - 1, border.standard);
    const middle = plotHeight + timeAxisHeight / 2;
    pen.write(time.text, time.left + time.width / 2, middle, labelText, 'center');
  }
  context.restore();

  const { candlestick: bar } = crosshair;
  if (!frame.isVerticalVisible) return;
  const { latestPriceUp, latestPriceDown } = theme.marker;
  if (frame.look.crosshair.mode === 'magnet' && bar)
    drawDot(frame, pen, x, y, bar.close >= bar.open ? latestPriceUp : latestPriceDown);
  for (const { paneId, priceScaleId, value, color } of frame.crosshairValues) {
    const layout = frame.geometry.paneLayout(paneId);
    const level = layout && paneY(frame, layout, priceScaleId, value);
    if (level !== undefined) drawDot(frame, pen, x, level, color);
  }
  drawCrosshairReadout(frame, pen, crosshair);
}

export function drawInteractionLayer(
  frame: PaintFrame,
  context: CanvasRenderingContext2D,
  status: StatusKind,
): void {
  const pen = new Pen(context);
  if (status !== 'ready') {
    drawStatusOverlay(frame, pen, status);
    return;
  }
  context.save();
  drawPulses(frame, context);
  context.restore();
  frame.drawLayers('interaction', context);
  context.save();
  drawCrosshair(frame, pen);
  context.restore();
}
