// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useSortBlockTip } from './use-sort-block-tip';

/**
 * Stands for choosing a row; it must not be called when the press was an attempt to drag.
 */
const choose = vi.fn();

/**
 * The button lies inside the row, so a click on it bubbles up and counts as a choice too.
 */
function Sample({ isSorted }: { isSorted: boolean }) {
  const { tip, onPointerDown } = useSortBlockTip(isSorted);
  return (
    <div onPointerDownCapture={onPointerDown}>
      <table>
        <tbody>
          <tr onClick={choose}>
            <td>row</td>
            <td>
              <button type="button">buy</button>
            </td>
          </tr>
        </tbody>
      </table>
      {tip && <p role="status">tip</p>}
    </div>
  );
}

/** Presses there, moves so far, lets go and clicks as a browser does. */
function drag(name: string, distance: number) {
  const target = screen.getByText(name);
  fireEvent.pointerDown(target, { button: 0, clientX: 50, clientY: 50 });
  fireEvent.pointerMove(target, { clientX: 50, clientY: 50 + distance });
  fireEvent.pointerUp(target);
  fireEvent.click(target);
  // Runs the zero timeout started on release, which takes the click blocker off the window.
  // Without it the next click would be swallowed as well.
  act(() => vi.advanceTimersByTime(0));
}
const isTold = () => screen.queryByRole('status') !== null;

beforeEach(() => {
  vi.useFakeTimers();
  choose.mockClear();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

// The threshold is 6 pixels: a move of 6 brings the tip and swallows the click, a move of 5 does
// neither.
test.each([
  { isSorted: true, name: 'row', distance: 6, told: true },
  { isSorted: true, name: 'row', distance: 5, told: false },
  { isSorted: true, name: 'buy', distance: 20, told: false },
  { isSorted: false, name: 'row', distance: 20, told: false },
])('$name moved by $distance, sorted: $isSorted', ({ isSorted, name, distance, told }) => {
  render(<Sample isSorted={isSorted} />);
  drag(name, distance);
  expect(isTold()).toBe(told);
  expect(choose).toHaveBeenCalledTimes(told ? 0 : 1);
});

test('is gone after a while, and the next click counts', () => {
  render(<Sample isSorted />);
  drag('row', 30);
  // The tip lasts 2200 ms, so it still stands at 2199 and is gone one millisecond later.
  act(() => vi.advanceTimersByTime(2199));
  expect(isTold()).toBe(true);
  act(() => vi.advanceTimersByTime(1));
  expect(isTold()).toBe(false);
  drag('row', 0);
  expect(choose).toHaveBeenCalledTimes(1);
});
