import { expect, it } from 'vitest';
import { getAdaptiveAppWindowBounds, isUsableWindowBounds, keepInside } from './app-bounds';

const area = (width: number, height: number, x = 0, y = 0) => ({ x, y, width, height });

it.each([
  [area(1920, 1040), area(1651, 874, 135, 83)],
  [area(1280, 680), area(1180, 616, 50, 32)],
  [area(1024, 728), area(960, 664, 32, 32)],
  [area(2560, 1400), area(1920, 1080, 320, 160)],
])('fits the app window into %o', (workArea, expected) => {
  expect(getAdaptiveAppWindowBounds(workArea)).toEqual(expected);
});

it.each([
  ['on the display', area(1024, 600, 100, 100), true],
  ['partly on it', area(1200, 700, 1900, -600), true],
  ['touching its edge only', area(1200, 700, 1920, 0), false],
  ['too narrow', area(1023, 700), false],
  ['damaged', { x: 0, y: 0, width: 1200 }, false],
  ['missing', undefined, false],
])('judges saved bounds that are %s', (_, bounds, usable) => {
  expect(isUsableWindowBounds(bounds, [area(1920, 1040)])).toBe(usable);
});

it('lets a window that is too large overhang at the left', () => {
  expect(keepInside(area(1200, 700, 1500, 10), area(1920, 1040))).toEqual(area(1200, 700, 720, 10));
  expect(keepInside(area(2000, 700, 1500, 10), area(1920, 1040))).toEqual(area(2000, 700, -80, 10));
});
