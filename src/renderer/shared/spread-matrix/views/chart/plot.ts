/** Where in a drawing the lines are; all in its own units. */
export interface Plot {
  width: number;
  height: number;
  left: number;
  right: number;
  top: number;
  bottom: number;
  textSize: number;
}

export interface Range {
  low: number;
  high: number;
}

type Scale = (value: number) => number;

export const scaleX =
  ({ left, right }: Plot, { low, high }: Range): Scale =>
  (value) =>
    left + ((value - low) / Math.max(1, high - low)) * (right - left);

export const scaleY =
  ({ top, bottom }: Plot, { low, high }: Range): Scale =>
  (value) =>
    bottom - ((value - low) / (high - low)) * (bottom - top);

export function rangeOf(values: readonly number[]): Range {
  let [low, high] = [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY];
  for (const value of values) {
    low = Math.min(low, value);
    high = Math.max(high, value);
  }
  return { low, high };
}

/** With some room above and below the lines. */
export function valueRange(values: readonly number[]): Range {
  const { low, high } = rangeOf(values);
  const room = Math.max((high - low) * 0.1, Math.abs(high) * 0.005, 0.001);
  return { low: low - room, high: high + room };
}

/** The steps of the grid, from one end to the other. */
export const gridSteps = ({ low, high }: Range): number[] =>
  [0, 0.25, 0.5, 0.75, 1].map((share) => low + share * (high - low));

/** A line through the points; one without a value interrupts it. */
export function linePath<Point>(
  points: readonly Point[],
  x: (point: Point) => number,
  y: (point: Point) => number | null,
): string {
  let isDown = false;
  let path = '';
  for (const point of points) {
    const height = y(point);
    if (height !== null) path += `${isDown ? 'L' : 'M'}${x(point).toFixed(2)} ${height.toFixed(2)}`;
    isDown = height !== null;
  }
  return path;
}
