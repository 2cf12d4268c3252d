import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { PointedMark } from './pointed-mark';

beforeEach(() => void vi.useFakeTimers({ toFake: ['performance'] }));
afterEach(() => void vi.useRealTimers());

it('takes a click only for the mark to which the pointer was moved', () => {
  let below: string | undefined = 'bought put';
  const pointed = new PointedMark(() => below);
  const redraw = (mark: string | undefined) => {
    below = mark;
    return pointed.redrawn();
  };
  pointed.move({ x: 5, y: 5 });
  expect([redraw('bought put'), pointed.takesClick()]).toEqual([false, true]);

  // The market has moved another one under the resting pointer.
  expect([redraw('sold put'), pointed.takesClick()]).toEqual([true, false]);
  vi.advanceTimersByTime(1000);
  expect([redraw('sold put'), pointed.takesClick()]).toEqual([false, false]);
  pointed.move({ x: 6, y: 5 });
  expect(pointed.takesClick()).toBe(true);

  // No hand rests quite: a tremble is too soon to have read its name.
  redraw('bought put');
  pointed.move({ x: 5, y: 5 });
  expect(pointed.takesClick()).toBe(false);
  vi.advanceTimersByTime(300);
  expect(pointed.takesClick()).toBe(true);

  // To a third one the user goes by himself.
  redraw(undefined);
  below = 'sold call';
  pointed.move({ x: 90, y: 5 });
  expect(pointed.takesClick()).toBe(true);
});
