/** How many points each kind of drawing has. */
const POINT_COUNTS = {
  'trend-line': 2,
  'horizontal-line': 1,
  'horizontal-ray': 1,
  'vertical-line': 1,
  ray: 2,
  'extended-line': 2,
  rectangle: 2,
  arrow: 2,
  'price-range': 2,
  'parallel-channel': 3,
  'fib-retracement': 2,
  ellipse: 2,
  triangle: 3,
  'date-range': 2,
  'long-position': 2,
  'short-position': 2,
  text: 1,
} as const;

export type DrawingType = keyof typeof POINT_COUNTS;
export const DRAWING_TYPES = Object.keys(POINT_COUNTS) as DrawingType[];

export type DrawingPoint = { time: number; price: number };
export type DrawingStyle = {
  color?: string;
  lineWidth?: number;
  lineDash?: readonly number[];
  fillColor?: string;
  font?: string;
  textAlign?: 'left' | 'center' | 'right';
  backgroundColor?: string;
};

/** A note of the user's on one price scale of one pane. Never changed in place. */
export type Drawing = {
  readonly id: string;
  readonly type: DrawingType;
  readonly paneId: string;
  readonly priceScaleId: string;
  readonly points: readonly DrawingPoint[];
  /** The highest lies on top. */
  readonly zOrder: number;
  /** Of texts only. */
  readonly text?: string;
  /** Instead of the chart's own. */
  readonly style?: DrawingStyle;
};

export const drawingPointCount = (type: DrawingType): number => POINT_COUNTS[type];

export const pointsText = (count: number) => `exactly ${count} point${count === 1 ? '' : 's'}`;

export function copyPoint({ time, price }: DrawingPoint): DrawingPoint {
  if (!Number.isFinite(time) || !Number.isFinite(price)) {
    throw new RangeError(`Drawing point must be finite: ${time}, ${price}`);
  }
  return { time, price };
}

export function validateDrawingText(type: DrawingType, text: string | undefined): string | undefined {
  if (type !== 'text') {
    if (text !== undefined) throw new RangeError(`Drawing type ${type} does not accept text`);
    return undefined;
  }
  if (!text?.trim()) throw new RangeError('Text drawing content must not be empty');
  return text;
}

/** A copy with the members that are there. */
export function validateDrawingStyle(style: DrawingStyle): DrawingStyle {
  const { lineWidth, lineDash, font, textAlign } = style;
  if (lineWidth !== undefined && !(Number.isFinite(lineWidth) && lineWidth > 0)) {
    throw new RangeError('Drawing lineWidth must be positive and finite');
  }
  if (lineDash?.some((length) => !(Number.isFinite(length) && length >= 0))) {
    throw new RangeError('Drawing lineDash entries must be non-negative and finite');
  }
  if (font !== undefined && !font.trim()) throw new RangeError('Drawing font must not be empty');
  if (textAlign !== undefined && !['left', 'center', 'right'].includes(textAlign)) {
    throw new RangeError(`Unsupported drawing textAlign: ${textAlign}`);
  }
  for (const name of ['color', 'fillColor', 'backgroundColor'] as const) {
    if (style[name] !== undefined && !style[name].trim()) {
      throw new RangeError(`Drawing ${name} must not be empty`);
    }
  }
  const given = Object.entries({ ...style, lineDash: lineDash && [...lineDash] });
  return Object.fromEntries(given.filter(([, value]) => value !== undefined));
}

export const cloneDrawing = (drawing: Drawing): Drawing => structuredClone(drawing);

/** Whether they look alike, wherever they lie in the stack. */
export function sameDrawing(one: Drawing | undefined, two: Drawing): boolean {
  const looks = ({ type, text, style = {}, points }: Drawing) =>
    JSON.stringify([type, text, Object.entries(style).sort(), points]);
  return one !== undefined && looks(one) === looks(two);
}
