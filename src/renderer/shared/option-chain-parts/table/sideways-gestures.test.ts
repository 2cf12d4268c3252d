// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { listenSideways } from './sideways-gestures';

const calls = document.createElement('div');
Object.defineProperty(calls, 'clientWidth', { value: 300 });
const canvas = document.createElement('canvas');
const root = document.createElement('div');
root.append(calls, canvas);
const scroll = {
  enabled: true,
  offsetX: 100,
  callViewport: calls,
  setOffsetX(next: number) {
    scroll.offsetX = next;
  },
};
listenSideways(root, scroll);

beforeEach(() => {
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => {
    draw();
    return 0;
  });
  Object.assign(scroll, { enabled: true, offsetX: 100 });
});

function turn(target: HTMLElement, clientX: number, wheel: WheelEventInit): [offset: number, taken: boolean] {
  const event = new WheelEvent('wheel', { bubbles: true, cancelable: true, ...wheel });
  // Not taken over from the record by this DOM.
  Object.defineProperties(event, {
    clientX: { value: clientX },
    shiftKey: { value: wheel.shiftKey ?? false },
  });
  target.dispatchEvent(event);
  return [scroll.offsetX, event.defaultPrevented];
}

it.each([
  ['moves the calls the way the wheel points', canvas, 10, { deltaX: 30 }, 70, true],
  ['and the puts', canvas, 500, { deltaX: 30 }, 130, true],
  ['and the heads', calls, 10, { deltaX: 30 }, 130, true],
  ['takes an upright wheel with Shift', canvas, 500, { deltaY: 30, shiftKey: true }, 130, true],
  ['leaves an upright wheel to the scroller', canvas, 500, { deltaY: 30, deltaX: 10 }, 100, false],
])('%s', (_, target, x, wheel, offset, isTaken) => {
  expect(turn(target, x, wheel)).toEqual([offset, isTaken]);
});

function touch(type: string, ...points: (readonly [x: number, y: number])[]): boolean {
  const event = new Event(type, { bubbles: true, cancelable: true });
  Object.assign(event, { touches: points.map(([clientX, clientY]) => ({ clientX, clientY })) });
  canvas.dispatchEvent(event);
  return event.defaultPrevented;
}

it('lets the columns follow a finger that goes sideways, until there is a second one', () => {
  touch('touchstart', [10, 10]);
  expect([touch('touchmove', [15, 10]), scroll.offsetX]).toEqual([false, 100]);
  expect([touch('touchmove', [30, 14]), scroll.offsetX]).toEqual([true, 120]);
  touch('touchmove', [40, 14], [90, 90]);
  expect([touch('touchmove', [60, 14]), scroll.offsetX]).toEqual([false, 120]);

  touch('touchstart', [500, 10]);
  touch('touchmove', [520, 10]);
  expect(scroll.offsetX).toBe(100);
  touch('touchstart', [500, 10]);
  expect([touch('touchmove', [503, 40]), touch('touchmove', [560, 40]), scroll.offsetX]).toEqual([
    false,
    false,
    100,
  ]);
});
