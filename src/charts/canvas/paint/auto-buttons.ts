/*
 * Places, finds and draws the small buttons at the foot of a price axis for scales that no longer
 * fit by themselves. Nothing is remembered between frames: the places are worked out from the
 * current layouts, and both the pointer lookup and the painting use that one list, so what is seen
 * and what is hit agree. The lookup only names the scale; acting on it is up to the caller.
 */
import { textWidth } from '@/charts/surface/text-width';
import type { PaintFrame } from './paint-frame';
import type { Pen } from './pen';

const LABEL = '自动';
const HINT = '恢复自动缩放';
const HEIGHT = 16;
const PADDING = 6;
const INSET = 4;
/** A lower pane has no room for labels and a button. */
const LEAST_PANE_HEIGHT = 60;

type PriceAxisAutoButton = {
  scaleId: string;
  position: 'left' | 'right';
  column: number;
  left: number;
  top: number;
  width: number;
  height: number;
};

type Buttons = Pick<PaintFrame, 'layouts' | 'scales' | 'geometry' | 'fonts'>;

/** One for each scale that somebody has moved: it then fits its series again. */
export function enumeratePriceAxisAutoButtons({
  layouts,
  scales,
  geometry,
  fonts,
}: Buttons): PriceAxisAutoButton[] {
  // Measured in the font that is later drawn with, and rounded up so that the label fits.
  const width = Math.ceil(textWidth(LABEL, fonts.compact) + 2 * PADDING);
  return layouts.flatMap(({ pane, top, height }) => {
    if (height < LEAST_PANE_HEIGHT) return [];
    return pane.priceScales.flatMap(({ id }): PriceAxisAutoButton[] => {
      const scale = scales.require(id);
      const place = geometry.axisColumnForScale(pane, id);
      // A scale gets no button without an axis column, while it still fits itself, or when it
      // can't be moved by hand.
      if (!place || scale.autoScale || scale.interaction === 'auto-only') return [];
      const { position, column } = place;
      const columnWidth = geometry.columnWidth(position);
      // On the right it keeps to the outer edge: a column at 700, 60 wide, with a button of 36
      // gives 720 to 756, 4 pixels short of the end.
      const left = position === 'right' ? place.left + columnWidth - INSET - width : place.left + INSET;
      return [
        { scaleId: id, position, column, left, top: top + height - HEIGHT - INSET, width, height: HEIGHT },
      ];
    });
  });
}

/**
 * The edges belong to the button. Away from all buttons the result is undefined.
 */
export const priceAxisAutoButtonAt = (x: number, y: number, buttons: readonly PriceAxisAutoButton[]) =>
  buttons.find(
    ({ left, top, width, height }) => x >= left && x <= left + width && y >= top && y <= top + height,
  )?.scaleId;

export function drawPriceAxisAutoButtons(frame: PaintFrame, pen: Pen): void {
  const buttons = enumeratePriceAxisAutoButtons(frame);
  if (buttons.length === 0) return;
  const { theme, fonts, pointer, plotLeft } = frame;
  const { context } = pen;
  // The pointer counts from the plot's left edge, the buttons from that of the whole chart, so
  // plotLeft is added to x.
  const hoveredId = pointer && priceAxisAutoButtonAt(plotLeft + pointer.x, pointer.y, buttons);
  context.save();
  context.font = fonts.compact;
  context.textBaseline = 'middle';
  for (const { scaleId, left, top, width, height } of buttons) {
    pen.box(left, top, width, height, theme.surface.overlay);
    context.globalAlpha = scaleId === hoveredId ? 0.3 : 0.14;
    pen.box(left, top, width, height, theme.series.line);
    // Back to full strength, or the label and the next button's ground would be faint too.
    context.globalAlpha = 1;
    pen.write(LABEL, left + width / 2, top + height / 2, theme.series.line, 'center');
  }
  const hovered = buttons.find(({ scaleId }) => scaleId === hoveredId);
  // Drawn after all buttons, so that none covers the hint, and before restore, as it relies on the
  // font and baseline set above.
  if (hovered) drawHint(frame, pen, hovered);
  context.restore();
}

/** Beside the button, over the plot. */
function drawHint({ theme, fonts }: PaintFrame, pen: Pen, button: PriceAxisAutoButton): void {
  // The 16 are 8 pixels on either side of the text, which starts at left + 8.
  const width = Math.ceil(textWidth(HINT, fonts.compact) + 16);
  const height = HEIGHT + 8;
  const isRight = button.position === 'right';
  const left = Math.max(4, isRight ? button.left - 6 - width : button.left + button.width + 6);
  // Centred on the button: at top 280 a hint of 24 beside a button of 16 starts at 276. It never
  // comes closer than 4 pixels to the top.
  const top = Math.max(4, button.top + (button.height - height) / 2);
  pen.box(left, top, width, height, theme.crosshair.labelBackground);
  pen.write(HINT, left + 8, top + height / 2, theme.crosshair.labelText);
}
