import { expect, test } from 'vitest';
import type { CellRect } from './cells';
import { planMakeRoom } from './make-room';
import { freeGap, type RoomRect } from './pack-resize';

const GRID = { column: 24, row: 24 };

/** x, y, w, h and the least width and height; without them it can't shrink. */
const room = (id: string, x: number, y: number, w: number, h: number, minW = w, minH = h): RoomRect => ({
  id,
  x,
  y,
  w,
  h,
  minW,
  minH,
});
const at = (x: number, y: number, w: number, h: number): CellRect => ({ x, y, w, h });
const M = room('m', 0, 0, 6, 6, 2, 2);

/** The plan in short: the moving widget, then whoever had to change. */
const plan = (moving: RoomRect, desired: CellRect, others: RoomRect[], bestEffort = true) => {
  const made = planMakeRoom(moving, desired, others, GRID, { bestEffort });
  return made && [made.moving, ...made.blockers].map(({ id, x, y, w, h }) => `${id} ${x},${y} ${w}×${h}`);
};

test.each<[string, CellRect, RoomRect[], string[] | null]>([
  ['nothing is in the way', at(3, 3, 9, 9), [room('a', 12, 3, 6, 6)], ['m 3,3 9×9']],
  ['a neighbour slides into free space', at(0, 0, 9, 6), [room('a', 6, 0, 6, 6)], ['m 0,0 9×6', 'a 9,0 6×6']],
  [
    'a neighbour without free space shrinks',
    at(0, 0, 9, 6),
    [room('a', 6, 0, 18, 6, 10)],
    ['m 0,0 9×6', 'a 9,0 15×6'],
  ],
  [
    'a neighbour at its least size limits the growth',
    at(0, 0, 12, 6),
    [room('a', 6, 0, 10, 6, 8), room('b', 16, 0, 8, 6)],
    ['m 0,0 8×6', 'a 8,0 8×6'],
  ],
  ['nobody can give way', at(0, 0, 9, 6), [room('a', 6, 0, 18, 6)], ['m 0,0 6×6']],
  ['a locked widget stays', at(0, 0, 9, 6), [{ ...room('a', 6, 0, 6, 6), locked: true }], null],
  [
    'downwards the same holds',
    at(0, 0, 6, 20),
    [room('a', 0, 6, 6, 6, 6, 3), room('b', 0, 20, 6, 4)],
    ['m 0,0 6×17', 'a 0,17 6×3'],
  ],
  [
    'a widget already below its least size does not block the others',
    at(0, 0, 9, 6),
    [room('a', 6, 0, 6, 6), room('b', 0, 12, 3, 3, 5, 5)],
    ['m 0,0 9×6', 'a 9,0 6×6'],
  ],
])('growing while %s', (_name, desired, others, expected) => {
  expect(plan(M, desired, others)).toEqual(expected);
});

test('all or nothing, when asked so', () => {
  const others = [room('a', 6, 0, 10, 6, 8), room('b', 16, 0, 8, 6)];
  expect(plan(M, at(0, 0, 12, 6), others, false)).toBeNull();
  expect(plan(M, at(0, 0, 8, 6), others, false)).toEqual(['m 0,0 8×6', 'a 8,0 8×6']);
});

test('while the left edge is dragged the right one stays, however far it can go', () => {
  const right = room('m', 14, 0, 7, 6, 5);
  const others = [room('l', 0, 0, 3, 6), room('n', 9, 0, 5, 6, 4)];
  const dragTo = (x: number) => plan(right, at(x, 0, 21 - x, 6), others);
  expect(dragTo(9)).toEqual(['m 9,0 12×6', 'n 4,0 5×6']);
  for (const x of [7, 6, 5, 4, 3, 0]) expect(dragTo(x)).toEqual(['m 7,0 14×6', 'n 3,0 4×6']);
});

test('while the upper left corner is dragged both far edges stay', () => {
  const corner = room('m', 12, 12, 8, 8, 4, 4);
  // What covers the new place has to leave to the left first; it can only go up.
  expect(plan(corner, at(10, 3, 10, 17), [room('a', 0, 0, 24, 12, 24, 6)])).toEqual(['m 10,12 10×8']);
  expect(plan(corner, at(12, 3, 8, 17), [room('a', 0, 0, 24, 12, 24, 6)])).toEqual([
    'm 12,6 8×14',
    'a 0,0 24×6',
  ]);
});

test('the way to slide ends at the next widget or at the edge', () => {
  const others = [room('a', 10, 4, 4, 4), room('b', 0, 20, 4, 4)];
  expect(freeGap(M, 'x', 1, others, GRID)).toBe(4);
  expect(freeGap(M, 'y', 1, others, GRID)).toBe(14);
  expect(freeGap(M, 'x', -1, others, GRID)).toBe(0);
  expect(freeGap(room('c', 6, 10, 2, 2), 'x', 1, others, GRID)).toBe(16);
});
