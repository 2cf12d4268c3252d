/*
 * Drives the render loop by hand: `startLoop` swaps the frame clock for a map of waiting
 * callbacks, and `nextFrame` runs them and returns how often `render` has been called so far. The
 * numbers expected are therefore running totals, not draws per frame.
 */
import { describe, expect, it, vi } from 'vitest';
import { createSurfaceRenderLoop } from './render-loop';

function startLoop(mode: 'continuous' | 'demand') {
  const waiting = new Map<number, () => void>();
  const frames = {
    request: (callback: () => void) => {
      waiting.set(waiting.size + 1, callback);
      return waiting.size;
    },
    cancel: (id: number) => waiting.delete(id),
  };
  const controls = {
    update: vi.fn(() => false),
    autoRotate: false,
    addEventListener: vi.fn(),
    removeEventListener: vi.fn(),
  };
  const render = vi.fn();
  const loop = createSurfaceRenderLoop({ controls, render, mode, frames });
  const nextFrame = () => {
    // Copied before the map is cleared, because a draw may ask for another frame, which has to
    // wait for the next call.
    const due = [...waiting.values()];
    waiting.clear();
    for (const callback of due) callback();
    return render.mock.calls.length;
  };
  return { loop, controls, nextFrame, waiting };
}

describe('drawing on demand', () => {
  it('rests until something changes, and follows a camera that runs out', () => {
    const { loop, controls, nextFrame, waiting } = startLoop('demand');
    loop.invalidate();
    expect(waiting.size).toBe(0);
    loop.start();
    loop.invalidate();
    expect(nextFrame()).toBe(1);
    expect(waiting.size).toBe(0);

    controls.update.mockReturnValueOnce(true).mockReturnValueOnce(true);
    loop.invalidate();
    // The camera moves in draws 2 and 3, each asking for one more; draw 4 finds it at rest, so the
    // fourth frame adds nothing.
    expect([nextFrame(), nextFrame(), nextFrame(), nextFrame()]).toEqual([2, 3, 4, 4]);
  });

  it('is over once it is disposed', () => {
    const { loop, controls, nextFrame } = startLoop('demand');
    loop.start();
    loop.dispose();
    loop.start();
    loop.invalidate();
    expect(nextFrame()).toBe(0);
    expect(controls.removeEventListener).toHaveBeenCalledWith('change', loop.invalidate);
  });
});

it('draws every frame where that is asked for, the first at once', () => {
  const { loop, nextFrame } = startLoop('continuous');
  loop.start();
  loop.start();
  // The first start has drawn once and the second only finds a frame already pending, so the count
  // goes on at 2. After the pause, start draws the 4th at once and the next frame the 5th.
  expect([nextFrame(), nextFrame()]).toEqual([2, 3]);
  loop.pause();
  expect(nextFrame()).toBe(3);
  loop.start();
  expect(nextFrame()).toBe(5);
});
