import { WORKSPACE_GRID } from '../../../../ground/desk/tabs/workspace-tab';
import { type Cell, type CellRect, isInside, type Size } from './cells';

/** Which cells of the workspace grid are taken: a number for each row, a bit for each column. */
export type Occupancy = readonly number[];

const { column, row } = WORKSPACE_GRID;

const bitsOf = ({ x, w }: Pick<CellRect, 'x' | 'w'>) => {
  const from = Math.max(0, Math.floor(x));
  const to = Math.min(column, Math.ceil(x + w));
  return to > from ? (1 << to) - (1 << from) : 0;
};

export function occupy(rects: Iterable<CellRect>): Occupancy {
  const rows = new Array<number>(row).fill(0);
  for (const rect of rects) {
    const bits = bitsOf(rect);
    const end = Math.min(row, Math.ceil(rect.y + rect.h));
    for (let y = Math.max(0, Math.floor(rect.y)); y < end; y += 1) rows[y] = (rows[y] ?? 0) | bits;
  }
  return rows;
}

/** Inside the grid and on no taken cell. */
export function isFree(taken: Occupancy, rect: CellRect): boolean {
  if (!isInside(rect, WORKSPACE_GRID)) return false;
  const bits = bitsOf(rect);
  for (let y = rect.y; y < rect.y + rect.h; y += 1) {
    if (((taken[y] ?? 0) & bits) !== 0) return false;
  }
  return true;
}

/** The first free place of that size in reading order, or the one at the wanted cell and no other. */
export function findEmptyLayout(taken: Occupancy, { w, h }: Size, cell?: Cell): CellRect | null {
  if (cell) {
    const rect = { x: cell.x, y: cell.y, w, h };
    return isFree(taken, rect) ? rect : null;
  }
  for (let y = 0; y + h <= row; y += 1) {
    let union = 0;
    for (let line = y; line < y + h; line += 1) union |= taken[line] ?? 0;
    for (let x = 0; x + w <= column; x += 1) {
      if ((union & bitsOf({ x, w })) === 0) return { x, y, w, h };
    }
  }
  return null;
}
