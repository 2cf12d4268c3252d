import { DevicePixels } from '@/charts/surface/device-pixels';
import { clamp } from '@/shared-core/format/numbers';
import { drawPriceAxisAutoButtons, enumeratePriceAxisAutoButtons } from './auto-buttons';
import { AXIS_PADDING, BADGE_HEIGHT } from './axis-places';
import { drawPriceAxisBadges, placePriceAxisBadges } from './badges';
import { type CoveredFigures, HALF_FIGURE } from './crosshair-labels';
import type { PaintFrame } from './paint-frame';
import { dashOf, Pen } from './pen';

/** At the labels of both axes. */
export function drawTickAlignedGrid(frame: PaintFrame, pen: Pen): void {
  const { theme, plotLeft, plotWidth, plotHeight, timeTicks, priceTicks, layouts, geometry } = frame;
  const { vertical, horizontal } = theme.grid;
  if (vertical.visible) {
    const places = timeTicks.map(({ x }) => plotLeft + x);
    pen.verticals(0, plotHeight, places, { color: vertical.color, dash: dashOf(vertical.lineStyle) });
  }
  if (!horizontal.visible) return;
  const places = layouts.flatMap(({ pane }) => {
    const primary = pane.priceScales[0];
    const column = primary && geometry.axisColumnForScale(pane, primary.id);
    return priceTicks
      .filter(
        (tick) =>
          tick.paneId === pane.id && tick.position === column?.position && tick.column === column.column,
      )
      .map(({ y }) => y);
  });
  pen.horizontals(plotLeft, plotLeft + plotWidth, places, {
    color: horizontal.color,
    dash: dashOf(horizontal.lineStyle),
  });
}

const badgeBoxes = (frame: PaintFrame) =>
  placePriceAxisBadges(frame).map(({ position, column, y }) => ({
    position,
    column,
    top: y - BADGE_HEIGHT / 2,
    height: BADGE_HEIGHT,
  }));

/** Where a value has its own label, the axis writes none. */
function drawPriceLabels(frame: PaintFrame, pen: Pen, covered: CoveredFigures): void {
  const { theme, plotLeft, plotWidth, geometry } = frame;
  const buttons = enumeratePriceAxisAutoButtons(frame);
  const badges = badgeBoxes(frame);
  for (const tick of frame.priceTicks) {
    if (covered.has(tick)) continue;
    const { text, y, paneId, position, column } = tick;
    const isCovered = [...buttons, ...badges].some(
      (box) =>
        box.position === position &&
        box.column === column &&
        y + HALF_FIGURE > box.top &&
        y - HALF_FIGURE < box.top + box.height,
    );
    const layout = geometry.paneLayout(paneId);
    if (isCovered || !layout) continue;
    const width = geometry.columnWidth(position);
    const isLeft = position === 'left';
    const x = isLeft
      ? plotLeft - (column + 1) * width + AXIS_PADDING
      : plotLeft + plotWidth + (column + 1) * width - AXIS_PADDING;
    const lowest = Math.max(layout.top + HALF_FIGURE, layout.top + layout.height - HALF_FIGURE);
    const middle = clamp(y, layout.top + HALF_FIGURE, lowest);
    pen.write(text, x, middle, theme.axis.priceText, isLeft ? 'left' : 'right');
  }
}

/** Without the figures that the crosshair's labels cover. */
export function drawAxes(frame: PaintFrame, pen: Pen, covered: CoveredFigures): void {
  const { theme, fonts, plotLeft, plotHeight, timeAxisHeight } = frame;
  pen.context.save();
  pen.context.font = fonts.axis;
  pen.context.textBaseline = 'middle';
  drawPriceLabels(frame, pen, covered);
  for (const { text, x } of frame.timeTicks.filter((tick) => !covered.has(tick)))
    pen.write(text, plotLeft + x, plotHeight + timeAxisHeight / 2, theme.axis.timeText, 'center');
  pen.context.restore();
  drawPriceAxisAutoButtons(frame, pen);
  drawPriceAxisBadges(frame, pen, covered);
}

/** Draws the axes alone anew: the crosshair covers other figures, and the series beside them stand still. */
export function redrawAxes(
  frame: PaintFrame,
  context: CanvasRenderingContext2D,
  covered: CoveredFigures,
): void {
  const { width, height, plotLeft, plotWidth, plotHeight } = frame;
  const pixels = new DevicePixels(context);
  const [left, right, bottom] = [pixels.x(plotLeft), pixels.x(plotLeft + plotWidth), pixels.y(plotHeight)];
  context.save();
  context.beginPath();
  context.rect(0, 0, left, height);
  context.rect(right, 0, width - right, height);
  context.rect(left, bottom, right - left, height - bottom);
  context.clip();
  context.clearRect(0, 0, width, height);
  drawAxes(frame, new Pen(context), covered);
  context.restore();
}
