/*
 * Checks the size and scales of the small map and the shortening of its labels.
 */
import { expect, it } from 'vitest';
import { computeMinimapMetrics, getMinimapLabel, getMinimapLabelFontSize } from './minimap-metrics';

// For 1000 by 4000 the scale is 320 / 4000 = 0.08. The width of 80 is raised to 140, and the
// padding makes it 156.
it.each([
  [1000, 4000, { totalWidth: 156, totalHeight: 336, scaleX: 0.14, scaleY: 0.08 }],
  [200, 100, { totalWidth: 216, totalHeight: 176, scaleX: 1, scaleY: 1.6 }],
  [2800, 1600, { totalWidth: 296, totalHeight: 176, scaleX: 0.1, scaleY: 0.1 }],
])('pictures an area of %d by %d pixels', (width, height, expected) => {
  expect(computeMinimapMetrics(width, height)).toMatchObject(expected);
});

it('has no picture of nothing', () => expect(computeMinimapMetrics(0, 500)).toBeNull());

it('shortens names to what fits', () => {
  const names = ['沪深300指数期货', '中证 1000', '豆粕主连', '上证', ' 连续 '];
  // The last two names would be shortened to nothing, so they stay.
  expect(names.map(getMinimapLabel)).toEqual(['300', '1000', '豆粕', '上证', '连续']);
  expect([29, 43, 44].map(getMinimapLabelFontSize)).toEqual(['7px', '8px', '10px']);
});
