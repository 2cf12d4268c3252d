/*
 * Pins down the pixel arithmetic of the viewport: body widths, the ranges on screen, the scroll
 * limits, and the way from a place to a pixel and back. Apart from the body widths, the cases use
 * an area 500 pixels wide with bars of 10, so 50 slots fit.
 */
import { expect, test } from 'vitest';
import { bodyWidth, Viewport } from './viewport';

/**
 * Object.assign replaces whole fields at run time, readonly ones such as maxOffsetDistance
 * included.
 */
function viewport({ width = 500, ...settings }: Partial<Viewport> = {}): Viewport {
  const view = new Viewport();
  view.width = width;
  return Object.assign(view, settings);
}

test('a candle leaves a gap, and its wick stands in the middle', () => {
  const spaces = [1, 2, 3, 4, 5, 6, 10, 11, 12, 20, 50];
  expect(spaces.map(bodyWidth)).toEqual([1, 1, 3, 3, 3, 5, 7, 8, 9, 16, 40]);
});

test('tells the bars on screen from the empty space beside them', () => {
  // With 8 empty slots the row ends at 108 and the screen starts at 58; one slot more at either
  // side gives 57 and 109.
  expect(viewport().adjust(100)).toEqual({ from: 49, to: 100, realFrom: 57, realTo: 109 });
});

test.each([
  ['two bars stay at the left edge', { rightSpace: 99 }, 10, 48],
  ['two bars stay at the right edge', { rightSpace: -99 }, 10, -8],
  ['no more than there are', { rightSpace: 99 }, 1, 49],
  [
    'never past the right edge',
    { rightSpace: -3, limitedBy: 'distance', maxOffsetDistance: { left: 0, right: 50 } } as const,
    10,
    0,
  ],
  [
    'at most so much room for what comes',
    { rightSpace: 30, limitedBy: 'distance', maxOffsetDistance: { left: 0, right: 50 } } as const,
    100,
    5,
  ],
])('scrolling ends where %s', (_name, settings, count, rightSpace) => {
  const view = viewport(settings);
  view.adjust(count);
  expect(view.rightSpace).toBe(rightSpace);
});

test('a place is told back as the bar that stands there', () => {
  const view = viewport();
  for (const index of [-3, 0, 49.25, 99, 105]) {
    expect(view.floatIndexAt(view.centreOf(index, 100), 100)).toBeCloseTo(index);
  }
  // Half a slot is 5 pixels, and exactly there the next bar begins.
  expect(view.indexAt(view.centreOf(42, 100) + 4.9, 100)).toBe(42);
  expect(view.indexAt(view.centreOf(42, 100) + 5, 100)).toBe(43);
});
