import { clamp } from '@/shared-core/format/numbers';
import type { CrosshairChange } from '../contract';
import type { StatusKind } from '../options';
import { drawAxisLabel } from './badges';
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

function drawTimeLabel(frame: PaintFrame, pen: Pen, x: number, time: number): void {
  const { theme, plotLeft, plotWidth, plotHeight, timeAxisHeight } = frame;
  const text = frame.formatTime(time);
  const width = Math.ceil(pen.context.measureText(text).width + 12);
  const left = plotLeft + clamp(x - width / 2, 0, Math.max(0, plotWidth - width));
  pen.box(left, plotHeight + 1, width, timeAxisHeight - 1, theme.crosshair.labelBackground);
  const middle = plotHeight + timeAxisHeight / 2;
  pen.write(text, left + width / 2, middle, theme.crosshair.labelText, 'center');
}

function drawMagnetDot(
  { theme, plotLeft }: PaintFrame,
  { context }: Pen,
  x: number,
  y: number,
  isRising: boolean,
) {
  const { latestPriceUp, latestPriceDown } = theme.marker;
  for (const [radius, color] of [
    [5, theme.surface.overlay],
    [3, isRising ? latestPriceUp : latestPriceDown],
  ] as const) {
    context.fillStyle = color;
    context.beginPath();
    context.arc(plotLeft + x, y, radius, 0, Math.PI * 2);
    context.fill();
  }
}

function drawCrosshair(
  frame: PaintFrame,
  pen: Pen,
  change: CrosshairChange,
  isVerticalVisible: boolean,
): void {
  const { theme, fonts, plotLeft, plotWidth, plotHeight, layouts, scales, geometry } = frame;
  if (!change.visible) return;
  const { x, y } = change.point;
  const layout = layouts.find(({ top, height }) => y >= top && y <= top + height) ?? layouts[0];
  const scale = layout?.pane.priceScales[0];
  const column = scale && geometry.axisColumnForScale(layout.pane, scale.id);
  if (!layout || !column) return;
  const { verticalLine, horizontalLine, labelBackground, labelText } = theme.crosshair;
  if (isVerticalVisible) pen.vertical(0, plotHeight, plotLeft + x, { color: verticalLine, dash: DASH });
  pen.horizontal(plotLeft, plotLeft + plotWidth, y, { color: horizontalLine, dash: DASH });

  const { context } = pen;
  context.save();
  context.font = fonts.axis;
  context.textBaseline = 'middle';
  const text = scales.format(scale.id, scales.require(scale.id).coordinateToDisplayValue(y - layout.top));
  drawAxisLabel(frame, pen, { ...column, y, text, color: labelBackground }, labelText);
  if (isVerticalVisible && change.time !== undefined) drawTimeLabel(frame, pen, x, change.time);
  context.restore();

  const { candlestick: bar } = change;
  if (!isVerticalVisible) return;
  if (frame.look.crosshair.mode === 'magnet' && bar) drawMagnetDot(frame, pen, x, y, bar.close >= bar.open);
  drawCrosshairReadout(frame, pen, change);
}

type InteractionState = {
  status: StatusKind;
  crosshair: CrosshairChange;
  isVerticalVisible: boolean;
};

export function drawInteractionLayer(
  frame: PaintFrame,
  context: CanvasRenderingContext2D,
  { status, crosshair, isVerticalVisible }: InteractionState,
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
  drawCrosshair(frame, pen, crosshair, isVerticalVisible);
  context.restore();
}
