/*
 * Checks the pure arithmetic of the layout without a DOM: how height is shared among panes, how
 * price axes line up in columns, and how a dragged separator moves height between two panes. The
 * cases use a separator of 1 and a least height of 30 unless they say otherwise.
 */
import { expect, test } from 'vitest';
import { draggedHeights } from '../widget/separator-drag';
import { paneHeights } from './pane-heights';
import { yAxisColumns } from './y-axis-columns';

const pane = (changes = {}) => ({
  height: 100,
  minHeight: 30,
  state: 'normal' as const,
  isCandle: false,
  ...changes,
});
const candles = pane({ isCandle: true });

// In the first case 576 less two separators is 574, and two panes of 100 leave 374 for the
// candles. In the second, 174 remain: the first pane takes 100, the next gets the last 74 and the
// candles nothing. With collapsed candles, 574 - 30 - 100 gives 444 to the first open pane.
test.each([
  ['the candles take what the others leave', 576, [candles, pane(), pane()], [374, 100, 100]],
  ['short of room the candles give way first', 176, [candles, pane(), pane()], [0, 100, 74]],
  ['a pane alone', 576, [candles, pane({ state: 'maximize' }), pane()], [0, 576, 0]],
  ['collapsed candles', 576, [pane({ isCandle: true, state: 'minimize' }), pane(), pane()], [30, 444, 100]],
  ['a wish below the least height', 576, [candles, pane({ height: 20, minHeight: 56 })], [519, 56]],
])('heights: %s', (_name, available, panes, heights) => {
  expect(paneHeights(available, 1, panes).heights).toEqual(heights);
});

test('stacked panes share the columns of their price axes', () => {
  const right = { position: 'right', inside: false } as const;
  const left = { position: 'left', inside: false } as const;
  const { main, places } = yAxisColumns(1000, [
    [
      { id: 'a', ...right, size: 60 },
      { id: 'b', ...right, size: 40 },
      { id: 'c', ...left, size: 48 },
      { id: 'd', ...left, size: 36 },
      { id: 'e', position: 'right', inside: true, size: 20 },
    ],
    [
      { id: 'f', ...right, size: 52 },
      { id: 'g', ...left, size: 40 },
    ],
  ]);
  // Outside columns are as wide as their widest axis: 60 + 40 on the right, 48 + 36 on the left,
  // which leaves 816 of 1000. Axis e lies inside and takes no width away; it ends at the right
  // edge of the main area, 84 + 816 = 900.
  expect(main).toEqual({ left: 84, right: 100, width: 816 });
  expect(Object.fromEntries(places.flatMap((one) => [...one]))).toEqual({
    a: { left: 900, width: 60 },
    b: { left: 960, width: 40 },
    c: { left: 36, width: 48 },
    d: { left: 0, width: 36 },
    e: { left: 880, width: 20 },
    f: { left: 900, width: 60 },
    g: { left: 36, width: 48 },
  });
});

// The sum stays 400 in each case; a drag that goes too far stops where one of the two panes
// reaches 30.
test.each([
  [-50, [250, 150]],
  [-400, [30, 370]],
  [40, [340, 60]],
  [400, [370, 30]],
])('a separator dragged by %d', (distance, heights) => {
  expect(draggedHeights({ height: 300, minHeight: 30 }, { height: 100, minHeight: 30 }, distance)).toEqual(
    heights,
  );
});

test('a pane at its least height shrinks no further', () => {
  expect(draggedHeights({ height: 30, minHeight: 30 }, { height: 100, minHeight: 30 }, -10)).toBeNull();
});
