import type { Point } from '../contract';
import type { Drawing } from './drawing';

/** A drawing in pixels: x from the plot's left edge, y from the chart's top. */
export type DrawingProjection = {
  path: readonly Point[];
  /** Several lines instead of the one. */
  paths?: readonly (readonly Point[])[];
  /** One for each point of the drawing. */
  handles: readonly Point[];
  closed?: boolean;
  filled?: boolean;
  text?: string;
};

export interface DrawingProjectionContext {
  plotWidth: number;
  /** Of the pane. */
  plotHeight: number;
  plotTop: number;
  defaultFont: string;
  timeToCoordinate(time: number): number | undefined;
  priceToCoordinate(price: number): number | undefined;
  measureTextWidth(text: string, font: string): number;
}

const FIBONACCI_LEVELS = [0, 0.236, 0.382, 0.5, 0.618, 1];
const ELLIPSE_VERTICES = 24;

/** The part of start + t × (end − start), with t between the two bounds, that lies in the pane. */
function clipLineToPlot(
  start: Point,
  end: Point,
  plotWidth: number,
  plotHeight: number,
  minimum: number,
  maximum: number,
  plotTop = 0,
): [Point, Point] | undefined {
  if (start.x === end.x && start.y === end.y) return [start, end];
  let [from, to] = [minimum, maximum];
  for (const [axis, low, high] of [
    ['x', 0, plotWidth],
    ['y', plotTop, plotTop + plotHeight],
  ] as const) {
    const change = end[axis] - start[axis];
    if (change === 0) {
      if (start[axis] < low || start[axis] > high) return undefined;
      continue;
    }
    const [one, two] = [(low - start[axis]) / change, (high - start[axis]) / change];
    from = Math.max(from, Math.min(one, two));
    to = Math.min(to, Math.max(one, two));
    if (from > to) return undefined;
  }
  const at = (t: number) => ({ x: start.x + t * (end.x - start.x), y: start.y + t * (end.y - start.y) });
  return [at(from), at(to)];
}

const ground = (path: Point[]): Pick<DrawingProjection, 'path' | 'closed' | 'filled'> => ({
  path,
  closed: true,
  filled: true,
});

function textBox({ text, style }: Drawing, { x, y }: Point, context: DrawingProjectionContext) {
  if (!text) return undefined;
  const width = context.measureTextWidth(text, style?.font ?? context.defaultFont) + 8;
  const left = x - width * { left: 0, center: 0.5, right: 1 }[style?.textAlign ?? 'left'];
  const [top, bottom] = [y - 20, y + 4];
  const corners = [
    { x: left, y: top },
    { x: left + width, y: top },
    { x: left + width, y: bottom },
    { x: left, y: bottom },
  ];
  return { ...ground(corners), text };
}

function ellipse(one: Point, two: Point): Point[] {
  const [x, y] = [(one.x + two.x) / 2, (one.y + two.y) / 2];
  const [width, height] = [Math.abs(two.x - one.x) / 2, Math.abs(two.y - one.y) / 2];
  return Array.from({ length: ELLIPSE_VERTICES }, (_, at) => {
    const angle = (2 * Math.PI * at) / ELLIPSE_VERTICES;
    return { x: x + Math.cos(angle) * width, y: y + Math.sin(angle) * height };
  });
}

function channel(one: Point, two: Point, three: Point): Point[] {
  const [x, y] = [two.x - one.x, two.y - one.y];
  const length = x * x + y * y;
  const along = length === 0 ? 0 : ((three.x - one.x) * x + (three.y - one.y) * y) / length;
  const shift = { x: three.x - (one.x + along * x), y: three.y - (one.y + along * y) };
  return [one, two, { x: two.x + shift.x, y: two.y + shift.y }, { x: one.x + shift.x, y: one.y + shift.y }];
}

function arrow(tail: Point, head: Point): Point[] {
  const angle = Math.atan2(head.y - tail.y, head.x - tail.x);
  const barb = (turn: number) => ({
    x: head.x - 10 * Math.cos(angle + turn),
    y: head.y - 10 * Math.sin(angle + turn),
  });
  return [tail, head, barb(-Math.PI / 6), head, barb(Math.PI / 6)];
}

/** None when the axes have no place for it. */
export function projectDrawing(
  drawing: Drawing,
  context: DrawingProjectionContext,
): DrawingProjection | undefined {
  const handles: Point[] = [];
  for (const { time, price } of drawing.points) {
    const [x, y] = [context.timeToCoordinate(time), context.priceToCoordinate(price)];
    if (x === undefined || y === undefined || !Number.isFinite(x) || !Number.isFinite(y)) return undefined;
    handles.push({ x, y });
  }
  const shape = shapeOf(drawing, handles, context);
  return shape && { ...shape, handles };
}

function shapeOf(
  drawing: Drawing,
  handles: readonly Point[],
  context: DrawingProjectionContext,
): Omit<DrawingProjection, 'handles'> | undefined {
  const { plotWidth, plotHeight, plotTop } = context;
  const one = handles[0]!;
  const two = handles[1] ?? one;
  const line = (from: number) => {
    const path = clipLineToPlot(one, two, plotWidth, plotHeight, from, Number.POSITIVE_INFINITY, plotTop);
    return path && { path };
  };
  switch (drawing.type) {
    case 'horizontal-line':
      return {
        path: [
          { x: 0, y: one.y },
          { x: plotWidth, y: one.y },
        ],
      };
    case 'horizontal-ray':
      return { path: [one, { x: plotWidth, y: one.y }] };
    case 'vertical-line':
      return {
        path: [
          { x: one.x, y: plotTop },
          { x: one.x, y: plotTop + plotHeight },
        ],
      };
    case 'text':
      return textBox(drawing, one, context);
    case 'ray':
      return line(0);
    case 'extended-line':
      return line(Number.NEGATIVE_INFINITY);
    case 'trend-line':
      return { path: [one, two] };
    case 'arrow':
      return { path: arrow(one, two) };
    case 'triangle':
      return ground([...handles]);
    case 'ellipse':
      return ground(ellipse(one, two));
    case 'parallel-channel':
      return ground(channel(one, two, handles[2]!));
    case 'fib-retracement': {
      const paths = FIBONACCI_LEVELS.map((level) => {
        const y = one.y + (two.y - one.y) * level;
        return [
          { x: one.x, y },
          { x: two.x, y },
        ];
      });
      return { path: paths.flat(), paths };
    }
    default:
      return ground([one, { x: two.x, y: one.y }, two, { x: one.x, y: two.y }]);
  }
}
