import { expect, it } from 'vitest';
import { clampTipPosition } from './tip-position';

it.each([
  ['left of a point near the right edge', 350, 100, 100, { left: 230, top: 120 }],
  ['left when two pixels short', 290, 100, 100, { left: 170, top: 120 }],
  ['right when there is room', 270, 100, 100, { left: 290, top: 120 }],
  ['above a point near the bottom', 10, 290, 100, { left: 30, top: 220 }],
  ['at the edge when wider than its host', 200, 100, 500, { left: 0, top: 120 }],
])('%s', (_name, x, y, w, place) => {
  expect(clampTipPosition(x, y, 400, 300, { w, h: 50 })).toEqual(place);
});
