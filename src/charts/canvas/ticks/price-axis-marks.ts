import { selectPriceTickSpan } from './price-tick-span';

/** In parts of a tick span; takes up the rounding of divisions. */
const EXTENT_EPS = 1e-9;

const roundTo12Digits = (value: number) => Number(value.toPrecision(12));

export interface PriceExtent {
  high: number;
  low: number;
}

/** Widens an extent to whole spans. */
export function snapPriceExtentToTickSpan(
  high: number,
  low: number,
  span: number,
  { clampLowAtZero = false } = {},
): PriceExtent {
  if (!(high > low && span > 0)) return { high, low };
  let top = Math.ceil(high / span - EXTENT_EPS) * span;
  let bottom = Math.floor(low / span + EXTENT_EPS) * span;
  if (top < high - EXTENT_EPS) top += span;
  if (bottom > low + EXTENT_EPS) bottom -= span;
  if (clampLowAtZero) bottom = Math.max(0, bottom);
  if (top <= bottom) top = bottom + span;
  return { high: roundTo12Digits(top), low: roundTo12Digits(bottom) };
}

interface PriceAxisMark {
  /** As the axis shows it. */
  value: number;
  /** From the pane's top. */
  coordinate: number;
}

interface PriceAxisMarkOptions {
  /** Values at the pane's top and bottom. */
  high: number;
  low: number;
  height: number;
  /** Least distance of two marks. */
  markHeight: number;
  base: number;
  valueToCoordinate(value: number): number;
}

/** A price between two steps would be written as one of them, and stand beside its place. */
const isOnPriceStep = (value: number, base: number) =>
  base === 0 || Math.abs(value * base - Math.round(value * base)) < 1e-6;

/** From the top down. */
export function buildPriceAxisMarks(options: PriceAxisMarkOptions): PriceAxisMark[] {
  const { high, low, height, markHeight, base, valueToCoordinate } = options;
  if (!(high > low && height > 0)) return [];
  const span = selectPriceTickSpan(high, low, ((high - low) * markHeight) / height, base);
  const tolerance = span * EXTENT_EPS;
  let above = high % span;
  if (above < 0) above += span;
  if (above < tolerance || span - above < tolerance) above = 0;

  const marks: PriceAxisMark[] = [];
  const first = high - above;
  for (let at = 0; first - at * span >= low - tolerance; at++) {
    const value = roundTo12Digits(first - at * span);
    if (!isOnPriceStep(value, base)) continue;
    const coordinate = valueToCoordinate(value);
    const last = marks.at(-1);
    if (last && Math.abs(coordinate - last.coordinate) < markHeight) continue;
    if (coordinate < -0.5 || coordinate > height + 0.5) continue;
    marks.push({ value, coordinate });
  }
  return marks;
}
