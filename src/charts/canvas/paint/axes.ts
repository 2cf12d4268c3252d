import { clamp } from '@/shared-core/format/numbers';
import { drawPriceAxisAutoButtons, enumeratePriceAxisAutoButtons } from './auto-buttons';
import { AXIS_PADDING } from './axis-places';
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
  const places = layouts.flatMap(({ pane, top, height }) => {
    const primary = pane.priceScales[0];
    const column = primary && geometry.axisColumnForScale(pane, primary.id);
    return priceTicks
      .filter(
        (tick) =>
          tick.position === column?.position &&
          tick.column === column.column &&
          tick.y >= top - 0.5 &&
          tick.y <= top + height + 0.5,
      )
      .map(({ y }) => y);
  });
  pen.horizontals(plotLeft, plotLeft + plotWidth, places, {
    color: horizontal.color,
    dash: dashOf(horizontal.lineStyle),
  });
}

function drawPriceLabels(frame: PaintFrame, pen: Pen): void {
  const { theme, plotLeft, plotWidth, layouts, geometry } = frame;
  const buttons = enumeratePriceAxisAutoButtons(frame);
  for (const { text, y, position, column } of frame.priceTicks) {
    const isCovered = buttons.some(
      (button) =>
        button.position === position &&
        button.column === column &&
        y + HALF_LABEL > button.top &&
        y - HALF_LABEL < button.top + button.height,
    );
    if (isCovered) continue;
    const width = geometry.columnWidth(position);
    const isLeft = position === 'left';
    const x = isLeft
      ? plotLeft - (column + 1) * width + AXIS_PADDING
      : plotLeft + plotWidth + (column + 1) * width - AXIS_PADDING;
    const layout =
      layouts.find(({ top, height }) => y >= top - 0.5 && y <= top + height + 0.5) ?? layouts[0]!;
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
