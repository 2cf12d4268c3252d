import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { PriceAxis, TimeAxis } from '../contract';
import { GestureRecognizer } from './gesture-recognizer';
import { KineticScroller } from './kinetic-scroller';
import { ViewportCommands } from './viewport-commands';

let frames: ((now: number) => void)[] = [];
let now = 0;

beforeEach(() => {
  vi.useFakeTimers();
  frames = [];
  now = 1000;
  vi.stubGlobal('requestAnimationFrame', (flush: (now: number) => void) => frames.push(flush));
  vi.stubGlobal('cancelAnimationFrame', () => {
    frames = [];
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function nextFrame(elapsed = 16) {
  now += elapsed;
  const due = frames;
  frames = [];
  for (const flush of due) flush(now);
}

describe('GestureRecognizer', () => {
  type Step = ['down' | 'move' | 'up', id: number, x: number, t?: number] | ['wait', number];

  function play(steps: Step[], pointerType: 'mouse' | 'touch' = 'touch') {
    const recognizer = new GestureRecognizer();
    const seen: string[] = [];
    recognizer.configure(400);
    recognizer.setListener((gesture) => {
      const figures = Object.entries(gesture).filter(([, value]) => typeof value === 'number');
      const texts = figures.filter(([name]) => name !== 'y' && name !== 'deltaY').map(([, value]) => value);
      seen.push([gesture.kind, ...texts].join(' '));
    });
    for (const step of steps) {
      if (step[0] === 'wait') {
        vi.advanceTimersByTime(step[1]);
        continue;
      }
      const [kind, id, x, t = 0] = step;
      const method = { down: 'pointerDown', move: 'pointerMove', up: 'pointerUp' } as const;
      recognizer[method[kind]](id, x, 0, t, pointerType);
    }
    return { seen, mode: recognizer.currentMode };
  }

  test.each<[string, Step[], string[], string]>([
    [
      'a tap',
      [
        ['down', 1, 0],
        ['move', 1, 3],
        ['up', 1, 3],
      ],
      ['tap 3'],
      'idle',
    ],
    [
      'a drag loses nothing of its way, and keeps the speed of its end',
      [
        ['down', 1, 0],
        ['move', 1, 4, 100],
        ['move', 1, 20, 180],
        ['move', 1, 24, 200],
        ['up', 1, 24, 900],
      ],
      ['pan-start 4', 'pan-move 4 4', 'pan-move 16 20', 'pan-move 4 24', 'pan-end 0.2'],
      'idle',
    ],
    [
      'a long press',
      [
        ['down', 1, 7],
        ['wait', 400],
      ],
      ['long-press 7'],
      'tracking',
    ],
    [
      'lifted from it',
      [
        ['down', 1, 7],
        ['wait', 400],
        ['up', 1, 90],
      ],
      ['long-press 7', 'tracking-release 90'],
      'tracking',
    ],
    [
      'a tap after it',
      [
        ['down', 1, 7],
        ['wait', 400],
        ['up', 1, 9],
        ['down', 1, 50],
        ['up', 1, 51],
      ],
      ['long-press 7', 'tracking-release 9', 'tap 51'],
      'tracking',
    ],
    [
      'a pinch whose first finger goes',
      [
        ['down', 1, 0],
        ['down', 2, 100],
        ['move', 2, 200],
        ['up', 1, 0],
        ['move', 2, 210],
        ['up', 2, 210],
      ],
      [
        'pinch-start 50 100',
        'pinch-move 100 200 2 50',
        'pinch-end',
        'pan-start 200',
        'pan-move 10 210',
        'pan-end 0',
      ],
      'idle',
    ],
    [
      'two fingers side by side',
      [
        ['down', 1, 0],
        ['down', 2, 9],
        ['wait', 900],
      ],
      [],
      'pending',
    ],
    [
      'a pinch out of tracking',
      [
        ['down', 1, 0],
        ['wait', 400],
        ['down', 2, 50],
      ],
      ['long-press 0', 'cancel', 'pinch-start 25 50'],
      'pinch',
    ],
  ])('%s', (_, steps, gestures, mode) => {
    expect(play(steps)).toEqual({ seen: gestures, mode });
  });

  test('a mouse held still is no long press', () => {
    expect(
      play(
        [
          ['down', 1, 0],
          ['wait', 900],
        ],
        'mouse',
      ),
    ).toEqual({ seen: [], mode: 'pending' });
  });
});

test('a chart that was let go runs out, whatever the frames take', () => {
  const way = (frameMs: number) => {
    let sum = 0;
    const ended = vi.fn();
    const scroller = new KineticScroller();
    scroller.start(1, 0.92, (deltaX) => (sum += deltaX), ended);
    while (scroller.active) nextFrame(frameMs);
    expect(ended).toHaveBeenCalledTimes(1);
    return sum;
  };
  expect(way(16)).toBeGreaterThan(150);
  expect(Math.abs(way(8) - way(16))).toBeLessThan(20);

  const ended = vi.fn();
  const scroller = new KineticScroller();
  scroller.start(0.01, 0.92, () => {}, ended);
  expect([ended.mock.calls.length, scroller.active]).toEqual([1, false]);
  scroller.start(1, 0.92, () => {}, ended);
  scroller.stop(false);
  expect([ended.mock.calls.length, scroller.active]).toEqual([1, false]);
});

describe('ViewportCommands', () => {
  function commands() {
    const done: string[] = [];
    const note =
      (name: string) =>
      (...given: unknown[]) =>
        void done.push([name, ...given].join(' '));
    const timeScale = { zoomAt: note('zoom'), panByPixels: note('pan') } as unknown as TimeAxis;
    const viewport = new ViewportCommands({
      timeScale,
      invalidate: () => {},
      emitVisibleRangeChange: note('told'),
      emitCrosshairChange: () => {},
    });
    const scale = (allowsVerticalPan: boolean) =>
      ({ allowsVerticalPan, panByPixels: note('price') }) as unknown as PriceAxis;
    return { viewport, done, scale };
  }

  test('do once a frame what many moves asked for', () => {
    const { viewport, done, scale } = commands();
    viewport.zoomAt(50, 2);
    viewport.panBy(3, 1, scale(true));
    viewport.panBy(4, 1);
    expect(done).toEqual([]);
    nextFrame();
    expect(done).toEqual(['zoom 50 2', 'pan 7', 'price 2', 'told pan']);
    nextFrame();
    viewport.flushNow();
    expect(done).toHaveLength(4);
  });

  test('leave a price scale alone that has become automatic, and forget what was dropped', () => {
    const { viewport, done, scale } = commands();
    viewport.panBy(0, 5, scale(false));
    viewport.flushNow();
    viewport.panBy(5);
    viewport.clearPending();
    nextFrame();
    expect(done).toEqual([]);
  });
});
