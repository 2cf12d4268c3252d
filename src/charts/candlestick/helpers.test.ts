import { expect, it } from 'vitest';
import { utils } from './helpers';

it('tells whether a point lies on a figure of somebody’s own drawing', () => {
  const square = [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
    { x: 10, y: 10 },
    { x: 0, y: 10 },
  ];
  const hits = (at: { x: number; y: number }) => [
    utils.checkCoordinateOnCircle(at, { x: 5, y: 5, r: 2 }, {}),
    utils.checkCoordinateOnPolygon(at, { coordinates: square }, {}),
    utils.checkCoordinateOnRect(at, { x: 0, y: 0, width: 10, height: 10 }, {}),
  ];
  expect(hits({ x: 5, y: 4 })).toEqual([true, true, true]);
  expect(hits({ x: 9, y: 9 })).toEqual([false, true, true]);
  expect(hits({ x: 30, y: 9 })).toEqual([false, false, false]);
});

it('changes a copy of an indicator’s settings, not the settings', () => {
  const settings = { lines: [{ size: 1, color: 'red' }], params: [5, 10] };
  const own = utils.clone(settings);
  utils.merge(own, { lines: [{ size: 2 }] });
  expect(own).toEqual({ lines: [{ size: 2, color: 'red' }], params: [5, 10] });
  expect(settings.lines[0]?.size).toBe(1);
});
