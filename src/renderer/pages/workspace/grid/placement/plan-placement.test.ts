import { expect, test } from 'vitest';
import type { PlacementResult, PlanningWidget } from './placement-types';
import { planWidgetPlacement } from './plan-placement';
import { planWidgetPlacementAt } from './plan-placement-at';
import { getSizedWidgets } from './sized-variants';

type Numbers = [x: number, y: number, w: number, h: number, minW?: number, minH?: number];

const widget = (id: string, [x, y, w, h, minW, minH]: Numbers): PlanningWidget => ({
  id,
  layout: { x, y, w, h, ...(minW && { minW }), ...(minH && { minH }) },
});
const desk = (...places: Numbers[]) => places.map((place, index) => widget('abcdefgh'[index] ?? '', place));
const fresh = (w: number, h: number, minW = w, minH = h) => ({ id: 'new', layout: { w, h, minW, minH } });

const inShort = (result: PlacementResult) =>
  result.ok
    ? [result.plan.newLayout, ...result.plan.resizedLayouts]
        .map(({ id, x, y, w, h }) => `${id} ${x},${y} ${w}×${h}`)
        .join(' | ')
    : result.reason;

test('sizes go by area, then by the smaller total shrink, then by width', () => {
  expect(getSizedWidgets(fresh(8, 8, 6, 6)).map(({ w, h }) => `${w}×${h}`)).toEqual(
    '8×8 8×7 7×8 7×7 8×6 6×8 7×6 6×7 6×6'.split(' '),
  );
});

test.each([
  ['on an empty desk', desk(), fresh(8, 8, 6, 6), 'new 0,0 8×8'],
  ['in the first free place of its size', desk([0, 0, 20, 4]), fresh(8, 8, 2, 2), 'new 0,4 8×8'],
  [
    'at the largest smaller size that is free',
    desk([0, 0, 17, 24], [17, 7, 7, 17]),
    fresh(8, 8, 6, 6),
    'new 17,0 7×7',
  ],
  [
    'of two places for sizes of one area the upper one',
    desk([0, 0, 24, 2], [6, 2, 18, 8], [0, 10, 24, 8], [8, 18, 16, 6]),
    fresh(8, 8, 6, 6),
    'new 0,2 6×8',
  ],
  [
    'where one widget gives up a strip',
    desk([0, 0, 12, 24, 4, 24], [12, 0, 12, 24]),
    fresh(6, 24),
    'new 6,0 6×24 | a 0,0 6×24',
  ],
  [
    'at the seam of two, from the one with fewer cells to lose',
    desk([0, 0, 8, 6, 4, 6], [8, 0, 8, 10, 6, 10], [16, 0, 8, 24], [0, 6, 8, 18], [8, 10, 8, 14]),
    fresh(5, 6),
    'new 4,0 5×6 | a 0,0 4×6 | b 9,0 7×10',
  ],
  [
    'at the seam of two above each other',
    desk([0, 0, 24, 12, 24, 9], [0, 12, 24, 12, 24, 9]),
    fresh(4, 5),
    'new 0,9 4×5 | a 0,0 24×9 | b 0,14 24×10',
  ],
  ['where widgets slide aside', desk([2, 0, 20, 24]), fresh(4, 4), 'new 0,0 4×4 | a 4,0 20×24'],
  ['nowhere, when nobody can shrink', desk([0, 0, 24, 24]), fresh(4, 4), 'no_space'],
  ['nowhere, when it is larger than the grid', desk([0, 0, 4, 4]), fresh(25, 4), 'no_space'],
])('a new widget goes %s', (_name, widgets, added, expected) => {
  expect(inShort(planWidgetPlacement(widgets, added))).toBe(expected);
});

test('others shrink for a smaller size only, as long as there is one', () => {
  const widgets = desk([0, 0, 24, 24, 4, 4]);
  expect(inShort(planWidgetPlacement(widgets, fresh(8, 8, 6, 6)))).toBe('new 0,17 8×7 | a 0,0 24×17');
});

const LOCKED = desk([0, 0, 12, 24, 4, 24], [12, 0, 12, 24]);
test.each([
  ['where it is held', desk([0, 0, 4, 4]), { x: 10, y: 10 }, fresh(6, 6), 'new 10,10 6×6'],
  ['inside the grid', desk(), { x: 22, y: -3 }, fresh(6, 6), 'new 18,0 6×6'],
  ['smaller, beside what is there', desk([0, 0, 12, 24]), { x: 10, y: 0 }, fresh(6, 6, 4, 4), 'new 12,0 6×6'],
  [
    'at the nearest place that is large enough',
    desk([0, 0, 24, 12], [0, 12, 12, 12]),
    { x: 4, y: 2 },
    fresh(6, 6, 4, 4),
    'new 12,12 6×6',
  ],
  ['nowhere, if only the locked one could shrink', LOCKED, { x: 2, y: 2 }, fresh(6, 24), 'no_space'],
])('a widget held over a cell lands %s', (_name, widgets, cell, held, expected) => {
  expect(inShort(planWidgetPlacementAt(widgets, held, cell, 'a'))).toBe(expected);
});
