import type { Point } from '../contract';
import type { TooltipRow } from '../options';
import type { PaintFrame } from './paint-frame';
import type { Pen } from './pen';

const PADDING = 6;
const LINE_HEIGHT = 22;
const ROW_HEIGHT = 16;
const POINTER_GAP = 12;

/** In its corner, or beside the pointer: on the other side where there is no room. */
function calculateTooltipPosition(
  {
    look,
    plotLeft,
    plotWidth,
    plotHeight,
  }: Pick<PaintFrame, 'look' | 'plotLeft' | 'plotWidth' | 'plotHeight'>,
  width: number,
  height: number,
  point: Point,
): { left: number; top: number } {
  const { mode, position, offsetX, offsetY } = look.tooltip;
  const plotRight = plotLeft + plotWidth;
  if (mode === 'fixed') {
    const left = position.endsWith('left') ? plotLeft + PADDING : plotRight - width - PADDING;
    const top = position.startsWith('top') ? PADDING : plotHeight - height - PADDING;
    return { left: left + offsetX, top: top + offsetY };
  }
  const x = plotLeft + point.x;
  let left = x + POINTER_GAP + offsetX;
  let top = point.y + POINTER_GAP + offsetY;
  if (left + width > plotRight) left = x - width - POINTER_GAP + offsetX;
  if (top + height > plotHeight) top = point.y - height - POINTER_GAP + offsetY;
  return { left: left < plotLeft ? plotLeft + PADDING : left, top: top < 0 ? PADDING : top };
}

/** An empty panel; returns its place. */
function drawPanel(frame: PaintFrame, pen: Pen, width: number, height: number, point: Point) {
  const place = calculateTooltipPosition(frame, width, height, point);
  pen.box(place.left, place.top, width, height, frame.theme.surface.overlay);
  pen.frame(place.left, place.top, width, height, frame.theme.border.standard);
  return place;
}

function withAxisFont({ fonts }: PaintFrame, { context }: Pen, draw: () => void): void {
  context.save();
  context.font = fonts.axis;
  context.textBaseline = 'middle';
  draw();
  context.restore();
}

export function drawSingleLineTooltip(
  frame: PaintFrame,
  pen: Pen,
  text: string,
  point: Point,
  color: string,
): void {
  withAxisFont(frame, pen, () => {
    const width = Math.ceil(pen.context.measureText(text).width + 2 * PADDING);
    const { left, top } = drawPanel(frame, pen, width, LINE_HEIGHT, point);
    pen.write(text, left + PADDING, top + LINE_HEIGHT / 2, color);
  });
}

export function drawStructuredTooltip(
  frame: PaintFrame,
  pen: Pen,
  rows: readonly TooltipRow[],
  point: Point,
): void {
  if (rows.length === 0) return;
  withAxisFont(frame, pen, () => {
    const widest = (texts: string[]) => Math.max(...texts.map((text) => pen.context.measureText(text).width));
    const labels = widest(rows.map(({ label }) => label));
    const width = Math.ceil(labels + widest(rows.map(({ value }) => value)) + 3 * PADDING);
    const { left, top } = drawPanel(frame, pen, width, rows.length * ROW_HEIGHT + 2 * PADDING, point);
    for (const [at, { label, value }] of rows.entries()) {
      const y = top + PADDING + ROW_HEIGHT * (at + 0.5);
      pen.write(label, left + PADDING, y, frame.theme.text.muted);
      pen.write(value, left + width - PADDING, y, frame.theme.text.primary, 'right');
    }
  });
}
