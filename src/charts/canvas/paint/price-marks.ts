import { paneY } from './axis-places';
import { latestPriceColor, primaryMarkerColor, readLatestPrice } from './latest-price';
import type { LastValueMarker, PaintFrame } from './paint-frame';
import { dashOf, type Pen } from './pen';

const DASH = [3, 3];
/** Of a line that begins at its value. */
const DASH_AHEAD = [6, 4];
const DOT_RADIUS = 3;

export function drawPriceLines(frame: PaintFrame, pen: Pen): void {
  const { plotLeft, plotWidth, geometry, fonts, scales } = frame;
  const { context } = pen;
  context.save();
  context.font = fonts.axis;
  for (const line of frame.priceLines) {
    const layout = geometry.paneLayout(line.paneId);
    if (!layout) continue;
    const hasTitle = line.title.trim() !== '';
    const y = paneY(frame, layout, line.priceScaleId, line.price);
    if (y === undefined) {
      if (!line.outOfRangeHint || !hasTitle) continue;
      const isAbove = line.price > scales.require(line.priceScaleId).visibleRange.max;
      context.textBaseline = 'middle';
      const edge = isAbove ? layout.top + 12 : layout.top + layout.height - 12;
      pen.write(line.title, plotLeft + 6, edge, line.labelColor);
      continue;
    }
    const { color, lineWidth: width, lineStyle } = line;
    pen.horizontal(plotLeft, plotLeft + plotWidth, y, { color, width, dash: dashOf(lineStyle) });
    if (!hasTitle) continue;
    context.textBaseline = 'bottom';
    pen.write(line.title, plotLeft + 6, y - 3, line.labelColor);
  }
  context.restore();
}

type ValueMark = Omit<LastValueMarker, 'labelVisible' | 'labelAxis'> & { dotColor: string };

/** The latest values that have a line or a dot on the plot: of the primary series, then of the others. */
function listValueMarks(frame: PaintFrame): ValueMark[] {
  const { look, layouts } = frame;
  const marks: ValueMark[] = frame.lastValues.map((mark) => ({ ...mark, dotColor: mark.color }));
  const pane = layouts[0]?.pane;
  const scale = pane?.priceScales[0];
  const latest = readLatestPrice(frame);
  if (!look.lastPrice.visible || !pane || !scale || !latest) return marks;
  const { lineVisible, markerVisible } = look.lastPrice;
  const color = latestPriceColor(frame);
  const dotColor = primaryMarkerColor(frame);
  const place = { paneId: pane.id, priceScaleId: scale.id, value: latest.close, time: latest.time };
  return [
    { ...place, color, dotColor, lineVisible, markerVisible, animation: frame.lastPriceAnimation },
    ...marks,
  ];
}

function* placeDots(frame: PaintFrame): Generator<{ x: number; y: number; mark: ValueMark }> {
  for (const mark of listValueMarks(frame)) {
    const layout = frame.geometry.paneLayout(mark.paneId);
    const y = layout && paneY(frame, layout, mark.priceScaleId, mark.value);
    const x = frame.timeScale.timeToCoordinate(mark.time);
    if (!mark.markerVisible || y === undefined || x === undefined || x < 0 || x > frame.plotWidth) continue;
    yield { x: frame.plotLeft + x, y, mark };
  }
}

function disc(context: CanvasRenderingContext2D, x: number, y: number, radius: number): void {
  context.beginPath();
  context.arc(x, y, radius, 0, Math.PI * 2);
}

export function drawLastValues(frame: PaintFrame, pen: Pen): void {
  const { plotLeft, plotWidth, geometry } = frame;
  for (const { lineVisible, paneId, priceScaleId, value, color, time } of listValueMarks(frame)) {
    const layout = geometry.paneLayout(paneId);
    const y = lineVisible && layout && paneY(frame, layout, priceScaleId, value);
    const x = lineVisible === 'ahead' ? Math.max(0, frame.timeScale.timeToCoordinate(time) ?? 0) : 0;
    const dash = lineVisible === 'ahead' ? DASH_AHEAD : DASH;
    if (typeof y === 'number' && x < plotWidth)
      pen.horizontal(plotLeft + x, plotLeft + plotWidth, y, { color, dash });
  }
  for (const { x, y, mark } of placeDots(frame)) {
    pen.context.fillStyle = mark.dotColor;
    disc(pen.context, x, y, DOT_RADIUS);
    pen.context.fill();
  }
}

/**
 * The rings that spread from new values. They have the crosshair's layer: sixty times a second all series would be too
 * much.
 */
export function drawPulses(frame: PaintFrame, context: CanvasRenderingContext2D): void {
  for (const { x, y, mark } of placeDots(frame)) {
    const pulse = mark.animation?.sample(mark.dotColor);
    if (!pulse) continue;
    context.fillStyle = pulse.fillColor;
    disc(context, x, y, pulse.radius);
    context.fill();
    context.strokeStyle = pulse.strokeColor;
    context.lineWidth = 1;
    disc(context, x, y, pulse.radius + 0.5);
    context.stroke();
  }
}
