import type { Coordinate } from '../bar';

/** Slope and intercept of the line through two points; none for an upright one. */
export function getLinearSlopeIntercept(one: Coordinate, other: Coordinate): [number, number] | null {
  if (one.x === other.x) return null;
  const slope = (other.y - one.y) / (other.x - one.x);
  return [slope, one.y - slope * one.x];
}

/** Where a line passes; at an upright one the point's own height. */
export function getLinearYFromSlopeIntercept(line: [number, number] | null, { x, y }: Coordinate): number {
  return line ? line[0] * x + line[1] : y;
}

export const getLinearYFromCoordinates = (one: Coordinate, other: Coordinate, at: Coordinate): number =>
  getLinearYFromSlopeIntercept(getLinearSlopeIntercept(one, other), at);
