/*
 * Checks the layout, hit testing and host of chart marks without a canvas. Layout and hit distance
 * get hand-made positions, while the host gets a fake bar store and fake coordinates in which time
 * equals x and price equals y, so expected numbers can be read straight from the input. Host tests
 * put marks in through the api or as a source's list, then ask hitTest or list what came of it.
 */
import { describe, expect, test, vi } from 'vitest';
import type { BarReader, OverlayCoordinates } from '../contract';
import { CanvasMarksHost } from './canvas-marks-host';
import type { Mark } from './mark';
import { isMarkClusterPayload, layoutDenseMarks } from './mark-layout';
import { hitDistance } from './mark-shape';

/**
 * The changes are spread last, so a test can override any default, also with values the types
 * would refuse.
 */
const mark = (id: string, changes: Partial<Mark> = {}): Mark => ({
  id,
  time: 0,
  channel: 'event',
  placement: 'aboveBar',
  icon: { type: 'builtin', name: 'circle' },
  color: 'red',
  ...changes,
});

describe('layoutDenseMarks', () => {
  const layout = (...marks: [Mark, x: number][]) =>
    layoutDenseMarks(marks.map(([given, x]) => ({ mark: given, x, baseY: 100 })));

  test('marks that crowd stand over one another, and a circle counts the rest', () => {
    // The marks stand one pixel apart at x 0 to 4, and only e, the last one, has a higher
    // priority.
    const marks = ['a', 'b', 'c', 'd', 'e'].map((id, at): [Mark, number] => [
      mark(id, { payload: id, priority: at === 4 ? 1 : 0 }),
      at,
    ]);
    const placed = layout(...marks);
    // The list runs from the top down in steps of 15 pixels. By its priority e takes the place at
    // the bar, 100; a and b follow at 85 and 70, and the circle for c and d stands at 55. All
    // share x 0, though e came in at 4.
    expect(placed.map(({ mark: { id }, x, y }) => [id, x, y])).toEqual([
      ['cluster:aboveBar:0', 0, 55],
      ['b', 0, 70],
      ['a', 0, 85],
      ['e', 0, 100],
    ]);
    const cluster = placed[0]!.mark;
    expect(cluster.text).toBe('+2');
    expect(cluster.payload).toMatchObject({ count: 2, members: ['c', 'd'], memberIds: ['c', 'd'] });
    expect(isMarkClusterPayload(cluster.payload)).toBe(true);
    expect(isMarkClusterPayload('c')).toBe(false);
  });

  test('a label shows where it has room, or always', () => {
    // B has no label because A is 25 pixels away, while D, 35 from A, has one. C shares B's x but
    // lies below the bar, where nothing competes with it. E shows only because it must, and F, 30
    // pixels from it, gets none. G has room but is told never to show.
    const placed = layout(
      [mark('a', { text: 'A' }), 5],
      [mark('b', { text: 'B' }), 30],
      [mark('c', { text: 'C', placement: 'belowBar' }), 30],
      [mark('d', { text: 'D' }), 40],
      [mark('e', { text: 'E', labelMode: 'always' }), 55],
      [mark('f', { text: 'F' }), 85],
      [mark('g', { text: 'G', labelMode: 'never' }), 200],
    );
    const labels = placed.filter(({ showLabel }) => showLabel).map(({ mark: { text } }) => text);
    // Sorted, so that the order in which the layout returns marks doesn't matter here.
    expect(labels.sort()).toEqual(['A', 'C', 'D', 'E']);
  });
});

// The bare icon is hit up to 14 pixels from its centre and no longer at 15. A label widens the
// area on the side away from the bar: downwards for belowBar, upwards for aboveBar. The distance
// still counts from the icon's centre, so a hit on the label at -18, -27 gives about 32.4.
test.each([
  [{}, 0, 0, 0],
  [{}, 14, 0, 14],
  [{}, 15, 0, undefined],
  [{ text: '突破', placement: 'belowBar' as const }, 0, 27, 27],
  [{ text: '突破', placement: 'belowBar' as const }, 0, -15, undefined],
  [{ text: '突破' }, -18, -27, Math.hypot(18, 27)],
])('a mark with %o is hit at %d, %d: %s', (changes, x, y, distance) => {
  const placed = { mark: mark('a', changes), x: 0, y: 0, showLabel: true, alone: true };
  expect(hitDistance({ x, y }, placed, 12)).toBe(distance);
});

describe('CanvasMarksHost', () => {
  /** A bar each ten pixels from 0 on, high 20 and low 10; a price is its own height. */
  function host(seriesType = 'candlestick') {
    const store = {
      // Time 40 gives bar 4, times from 90 on give bar 9, and -5 gives -1, which is before the
      // first bar.
      findIndexAtOrBefore: (time: number) => Math.min(9, Math.floor(time / 10)),
      highAt: () => 20,
      lowAt: () => 10,
      closeAt: () => 15,
    } as unknown as BarReader;
    // An object read through a callback, so that a test can destroy the chart after the host was
    // built.
    const state = { isDestroyed: false };
    const invalidate = vi.fn();
    const marks = new CanvasMarksHost({
      isDestroyed: () => state.isDestroyed,
      invalidate,
      store: () => store,
      seriesType: () => seriesType,
    });
    const scope = {
      width: 100,
      barSpacing: 6,
      coordinateToTime: (x: number) => x,
      timeToCoordinate: (time: number) => time,
      priceToCoordinate: (price: number) => price,
    } as unknown as OverlayCoordinates;
    return { marks, scope, state, invalidate };
  }

  // The usual room is 10 pixels: above a candle that is its high 20 less 10, and offsetPx 0 puts
  // the icon right on the low, 10. A line has no high or low to show, so its mark keeps its
  // distance from the close, 15.
  test.each([
    [{ placement: 'aboveBar' }, 'candlestick', 20 - 10],
    [{ placement: 'belowBar', offsetPx: 0 }, 'candlestick', 10],
    [{ placement: 'belowBar' }, 'line', 15 + 10],
    [{ placement: 'price', price: 77 }, 'candlestick', 77],
    [{ placement: 'price' }, 'candlestick', undefined],
    [{ placement: 'aboveBar', time: -5 }, 'candlestick', undefined],
  ] as const)('a mark %o on a %s chart stands at %s', (changes, seriesType, y) => {
    const { marks, scope } = host(seriesType);
    marks.api.set([mark('a', { time: 40, ...changes })]);
    const hit = y === undefined ? undefined : marks.hitTest(scope, { x: 40, y });
    expect(hit?.y).toBe(y);
    expect(marks.hitTest(scope, { x: 80, y: 20 })).toBeUndefined();
  });

  test('lists come and go as a whole', () => {
    const { marks, invalidate, state } = host();
    marks.api.set([mark('b', { time: 5 }), mark('a', { time: 9 })]);
    // The id a is already in the api's list. Both stay, since each source has a list of its own,
    // and list() merges them by time.
    marks.setSourceMarks('study-1', [mark('a', { time: 5 })]);
    const ids = () => marks.api.list().map(({ id, time }) => `${id}${time}`);
    expect(ids()).toEqual(['a5', 'b5', 'a9']);
    // The mark c is valid, but d isn't, and then neither goes in: the former list stays whole.
    expect(() => marks.api.set([mark('c'), mark('d', { color: ' ' })])).toThrow(
      'Mark color must be non-empty: d',
    );
    expect(ids()).toHaveLength(3);
    marks.setSourceMarks('study-1', []);
    marks.clearSource('study-1');
    expect(ids()).toEqual(['b5', 'a9']);
    // One for the api's list, one for the study's list, and one for emptying and clearing study-1
    // together. The refused list asks for no new frame.
    expect(invalidate).toHaveBeenCalledTimes(3);
    state.isDestroyed = true;
    expect(() => marks.api.clear()).toThrow('Canvas chart is destroyed');
  });

  // The cast further down lets these values past the type checker, as a caller in plain JavaScript
  // could.
  test.each([
    [{ channel: 'other' }, 'Unsupported mark channel: other'],
    [{ placement: 'left' }, 'Unsupported mark placement: left'],
    [{ offsetPx: -1 }, 'Mark offsetPx must be a non-negative finite number: a'],
    [{ icon: { type: 'builtin', name: 'star' } }, 'Unsupported builtin mark icon: star'],
    [{ icon: { type: 'vector', viewBox: 0, size: 1, elements: [] } }, 'Mark vector icon is invalid: a'],
    [{ id: '' }, 'Canvas mark id must be a non-empty string'],
  ])('refuses %o', (changes, message) => {
    expect(() => host().marks.api.set([mark('a', changes as Partial<Mark>)])).toThrow(message);
  });
});
