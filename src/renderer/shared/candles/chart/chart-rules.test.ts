import { expect, it, vi } from 'vitest';
import { includeFirstTimeTick } from '../../../pages/kline/chart/first-time-tick';
import { createValueSource } from '../values/value-source';
import { tangentOf } from './area-indicator';
import { getFitBarSpace, shouldEnableChartScroll } from './chart-viewport';
import { FOLDED_HEIGHT, shareSubPaneHeights } from './sub-pane-heights';

const LINE = { height: 48, minHeight: 32 };
const OSCILLATOR = { height: 88, minHeight: 56 };

it.each([
  ['as high as they wish', 600, [LINE, OSCILLATOR, OSCILLATOR], [48, 88, 88]],
  ['lower where half the chart is less', 320, [LINE, OSCILLATOR, OSCILLATOR], [35, 62, 62]],
  ['the last one folded away', 250, [LINE, OSCILLATOR, OSCILLATOR], [37, 67, null]],
  ['none that leaves the candles too low', 100, [LINE], [null]],
  ['all of them folded away', 60, [OSCILLATOR, OSCILLATOR], [null, null]],
])('shares half of the chart among the panes below the candles: %s', (_name, room, wishes, heights) => {
  expect(shareSubPaneHeights(room, wishes)).toEqual(heights);
  const taken = heights.reduce<number>((sum, height) => sum + (height ?? FOLDED_HEIGHT), 0);
  if (heights.some((height) => height !== null)) expect(taken).toBeLessThanOrEqual(room / 2);
});

it('fits all bars beside the room at the right, and does not spread a few of them over all of it', () => {
  expect([getFitBarSpace(648, 300), getFitBarSpace(648, 5), getFitBarSpace(648, 6000)]).toEqual([2, 50, 0.1]);
});

it.each([
  ['all in view', { from: 0, to: 300 }, true, false],
  ['zoomed in', { from: 100, to: 300 }, true, true],
  ['not zoomed by the user', { from: 100, to: 300 }, false, false],
])('scrolls only where there is more to see: %s', (_name, range, hasUserZoomed, scrolls) => {
  expect(shouldEnableChartScroll(range, 300, hasUserZoomed)).toBe(scrolls);
});

it('makes room for the time of the first bar', () => {
  const tick = (coord: number) => ({ coord, value: coord, text: '' });
  const shown = includeFirstTimeTick([tick(40), tick(66), tick(120)], tick(20), 46);
  expect(shown.map(({ coord }) => coord)).toEqual([20, 66, 120]);
});

it('never curves beyond a turning point', () => {
  expect([tangentOf(3, -2), tangentOf(0, 4), tangentOf(2, 2), tangentOf(-1, -3)]).toEqual([0, 0, 2, -1.5]);
});

it('tells listeners of another value only, and none that has left', () => {
  const source = createValueSource({ price: 1 }, (one, other) => one.price === other.price);
  const [stays, leaves] = [vi.fn(), vi.fn()];
  source.subscribe(stays);
  const leave = source.subscribe(leaves);
  source.publish({ price: 1 });
  source.publish({ price: 2 });
  leave();
  source.publish({ price: 3 });
  expect([stays.mock.calls.length, leaves.mock.calls.length, source.getSnapshot()]).toEqual([
    2,
    1,
    { price: 3 },
  ]);
});
