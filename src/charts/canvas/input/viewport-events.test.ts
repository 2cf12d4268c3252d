import { expect, test, vi } from 'vitest';
import type { Bar, CrosshairChange, Point, VisibleRangeChange } from '../contract';
import { CanvasViewportEvents, type ViewportEventSource } from './canvas-viewport-events';

const START = Date.UTC(2026, 7, 3, 1);
const bars: Bar[] = [
  { time: START, open: 1, high: 3, low: 1, close: 2 },
  { time: START + 60_000 },
  { time: START + 120_000, open: 2, high: 5, low: 2, close: 5 },
];

/** Ten pixels a bar, the first at 5; prices stand at a hundred pixels less ten for each unit. */
function chart({ isDestroyed = false, mode = 'normal' as 'normal' | 'magnet' } = {}) {
  let pointer: Point | undefined;
  const state = { version: 1, vertical: true, isRestoring: false };
  const source = {
    isDestroyed: () => isDestroyed,
    isRestoringState: () => state.isRestoring,
    timeScale: {
      visibleRange: { from: 0, to: 3 },
      visibleTimeRange: undefined,
      isAtRightEdge: () => true,
      coordinateToLogical: (x: number) => (x - 5) / 10,
      logicalToCoordinate: (logical: number) => logical * 10 + 5,
      timeToCoordinate: (time: number) => ((time - START) / 60_000) * 10 + 5,
    },
    times: { length: bars.length, revision: 1, timeAt: (at: number) => bars[at]!.time },
    primaryIndexAtTime: (time: number) => (time - START) / 60_000,
    store: { length: bars.length, barAt: (at: number) => bars[at] },
    movingAverage: { length: 1, valueAt: () => 7 },
    dataVersion: () => state.version,
    crosshairOptions: () => ({ visible: true, mode }),
    plotSize: () => ({ width: 200, height: 100 }),
    pointer: () => pointer,
    setPointer(point: Point | undefined, { verticalVisible = true } = {}) {
      pointer = point;
      state.vertical = verticalVisible;
    },
    invalidateInteraction() {},
    resolveMagnetY: (close: number) => 100 - close * 10,
  } as unknown as ViewportEventSource;
  const events = new CanvasViewportEvents(source);
  const point = (x: number, y: number) => {
    source.setPointer({ x, y });
    events.emitCrosshairChange('move');
  };
  return { events, state, point, source };
}

test('the crosshair stands on a bar and names what is there', () => {
  const { events, point } = chart();
  const seen: CrosshairChange[] = [];
  events.subscribeCrosshairChange((change) => seen.push(change));
  point(8, 50);
  point(13, 50);
  point(24, 50);
  point(90, 50);
  point(90, 101);
  events.clearCrosshair('leave');
  const common = { visible: true, reason: 'move' };
  expect(seen).toEqual([
    { visible: false, reason: 'subscribe' },
    {
      ...common,
      point: { x: 5, y: 50 },
      logicalIndex: 0,
      time: START,
      candlestick: bars[0],
      movingAverage: 7,
    },
    { ...common, point: { x: 15, y: 50 }, logicalIndex: 1, time: START + 60_000 },
    { ...common, point: { x: 25, y: 50 }, logicalIndex: 2, time: START + 120_000, candlestick: bars[2] },
    { ...common, point: { x: 90, y: 50 } },
    // Hidden below the plot, and not sent again when it leaves.
    { visible: false, reason: 'move' },
  ]);
});

test('a magnet holds the crosshair on the close: within a bar nothing changes', () => {
  const { events, point } = chart({ mode: 'magnet' });
  const seen = vi.fn();
  events.subscribeCrosshairChange(seen);
  point(22, 10);
  point(28, 90);
  expect(seen).toHaveBeenCalledTimes(2);
  expect(seen.mock.lastCall![0].point).toEqual({ x: 25, y: 50 });
});

test('a crosshair placed by its time', () => {
  const { events, state } = chart();
  expect(events.setCrosshairPosition({ time: START, verticalVisible: false })).toBe(true);
  expect(state.vertical).toBe(false);
  expect(events.createCrosshairChange('x')).toMatchObject({ point: { x: 5, y: 50 } });
  expect(events.setCrosshairPosition({ time: START - 600_000 })).toBe(false);
  expect(() => events.setCrosshairPosition({ time: 5 })).toThrow('must be a Unix millisecond timestamp');
  expect(events.setCrosshairPosition()).toBe(true);
  expect(events.createCrosshairChange('x').visible).toBe(false);
  expect(chart({ isDestroyed: true }).events.setCrosshairPosition()).toBe(false);
});

test('a range is told when it or the data are new, and never while a state comes back', () => {
  const { events, state } = chart();
  const seen: VisibleRangeChange[] = [];
  const end = events.subscribeVisibleRangeChange((change) => seen.push(change));
  events.emitVisibleRangeChange('pan');
  state.version = 2;
  state.isRestoring = true;
  events.emitVisibleRangeChange('restore');
  state.isRestoring = false;
  events.emitVisibleRangeChange('append-data');
  end();
  state.version = 3;
  events.emitVisibleRangeChange('append-data');
  expect(seen.map(({ reason, dataVersion }) => `${reason} ${dataVersion}`)).toEqual([
    'subscribe 1',
    'append-data 2',
  ]);
});

test('a listener that fails is reported once, and the others hear all', () => {
  const report = vi.fn();
  vi.stubGlobal('reportError', report);
  const { events, point } = chart();
  const seen = vi.fn();
  events.subscribeCrosshairChange(() => {
    throw new Error('broken');
  });
  events.subscribeCrosshairChange(seen);
  point(5, 5);
  point(15, 5);
  expect(report).toHaveBeenCalledTimes(1);
  expect(seen).toHaveBeenCalledTimes(3);
  vi.unstubAllGlobals();
});
