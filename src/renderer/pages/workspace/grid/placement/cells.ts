export interface Cell {
  readonly x: number;
  readonly y: number;
}

export interface Size {
  readonly w: number;
  readonly h: number;
}

/** A rectangle in whole cells of the grid; x to the right, y downwards. */
export interface CellRect extends Cell, Size {}

export interface PlacedRect extends CellRect {
  readonly id: string;
}

export interface GridBounds {
  readonly column: number;
  readonly row: number;
}

export type Axis = 'x' | 'y';

/** The size that belongs to an axis, and the other axis. */
export const SIZE = { x: 'w', y: 'h' } as const;
export const ACROSS = { x: 'y', y: 'x' } as const;

/** Rectangles that only touch don't overlap. */
export const overlaps = (one: CellRect, other: CellRect): boolean =>
  one.x < other.x + other.w &&
  other.x < one.x + one.w &&
  one.y < other.y + other.h &&
  other.y < one.y + one.h;

export const isInside = ({ x, y, w, h }: CellRect, { column, row }: GridBounds): boolean =>
  x >= 0 && y >= 0 && x + w <= column && y + h <= row;

export const isSameRect = (one: CellRect, other: CellRect): boolean =>
  one.x === other.x && one.y === other.y && one.w === other.w && one.h === other.h;

export const toPlaced = (id: string, { x, y, w, h }: CellRect): PlacedRect => ({ id, x, y, w, h });

/** Shifted back into the grid, and made smaller only where it is larger than the grid. */
export function clampIntoGrid(rect: CellRect, { column, row }: GridBounds): CellRect {
  const w = Math.min(rect.w, column);
  const h = Math.min(rect.h, row);
  return { x: clampStart(rect.x, w, column), y: clampStart(rect.y, h, row), w, h };
}

const clampStart = (start: number, size: number, end: number) => Math.max(0, Math.min(start, end - size));
