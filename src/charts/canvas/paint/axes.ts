import { clamp } from '@/shared-core/format/numbers';
import { drawPriceAxisAutoButtons, enumeratePriceAxisAutoButtons } from './auto-buttons';
import { AXIS_PADDING, BADGE_HEIGHT } from './axis-places';
import { placePriceAxisBadges } from './badges';
import type { PaintFrame } from './paint-frame';
import { dashOf, type Pen } from './pen';

/** Half of a label's height, with some air. */
const HALF_LABEL = 8;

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
function drawPriceLabels(frame: PaintFrame, pen: Pen): void {
  const { theme, plotLeft, plotWidth, geometry } = frame;
  const buttons = enumeratePriceAxisAutoButtons(frame);
  const badges = badgeBoxes(frame);
  for (const { text, y, paneId, position, column } of frame.priceTicks) {
    const isCovered = [...buttons, ...badges].some(
      (box) =>
        box.position === position &&
        box.column === column &&
        y + HALF_LABEL > box.top &&
        y - HALF_LABEL < box.top + box.height,
    );
    const layout = geometry.paneLayout(paneId);
    if (isCovered || !layout) continue;
    const width = geometry.columnWidth(position);
    const isLeft = position === 'left';
    const x = isLeft
      ? plotLeft - (column + 1) * width + AXIS_PADDING
      : plotLeft + plotWidth + (column + 1) * width - AXIS_PADDING;
    const lowest = Math.max(layout.top + HALF_LABEL, layout.top + layout.height - HALF_LABEL);
    const middle = clamp(y, layout.top + HALF_LABEL, lowest);
    pen.write(text, x, middle, theme.axis.priceText, isLeft ? 'left' : 'right');
  }
}

export function drawAxes(frame: PaintFrame, pen: Pen): void {
  const { theme, fonts, plotLeft, plotHeight, timeAxisHeight } = frame;
  pen.context.save();
  pen.context.font = fonts.axis;
  pen.context.textBaseline = 'middle';
  drawPriceLabels(frame, pen);
  for (const { text, x } of frame.timeTicks)
    pen.write(text, plotLeft + x, plotHeight + timeAxisHeight / 2, theme.axis.timeText, 'center');
  pen.context.restore();
  drawPriceAxisAutoButtons(frame, pen);
}
