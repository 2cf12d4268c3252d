// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { isSurfacemapDragging, startDragScroll } from './drag-scroll';

let area: HTMLElement;
let tile: HTMLElement;
let end: () => void;
const started = vi.fn();
const clicked = vi.fn();

// The area can be pulled, while the tile sits inside a data-no-drag section and is refused through
// its ancestor. The mocks are shared by the tests, so their counts are cleared first.
beforeEach(() => {
  vi.clearAllMocks();
  document.body.innerHTML = '<div id="area"><p></p><section data-no-drag><i></i></section></div>';
  area = document.querySelector<HTMLElement>('#area')!;
  tile = document.querySelector<HTMLElement>('i')!;
  // Events made by a script have no live pointer to capture, so the call does nothing here.
  area.setPointerCapture = () => {};
  Object.assign(area, { scrollLeft: 100, scrollTop: 200 });
  tile.addEventListener('click', clicked);
  end = startDragScroll(area, started);
});
// Also takes the dragging class off the body, which new innerHTML would leave in place for the
// next test.
afterEach(() => end());

/**
 * The defaults describe a main mouse button held down, which mayStart accepts; `more` overrides
 * single fields.
 */
const point = (type: string, x: number, y: number, more: PointerEventInit = {}, target = area) =>
  target.dispatchEvent(
    new PointerEvent(type, {
      clientX: x,
      clientY: y,
      pointerId: 1,
      isPrimary: true,
      pointerType: 'mouse',
      buttons: 1,
      bubbles: true,
      cancelable: true,
      ...more,
    }),
  );
const offsets = () => [area.scrollLeft, area.scrollTop];

it('pulls the ground by the whole way of the pointer, and swallows the click of the release alone', async () => {
  point('pointerdown', 50, 50);
  point('pointermove', 53, 53);
  expect([...offsets(), started.mock.calls.length]).toEqual([100, 200, 0]);
  point('pointermove', 54, 20);
  // The first move of 3 pixels was below the threshold. Now dx is 4 and dy is -30, counted from
  // the press, so 100 - 4 = 96 and 200 + 30 = 230.
  expect([...offsets(), started.mock.calls.length, isSurfacemapDragging()]).toEqual([96, 230, 1, true]);
  point('pointerup', 54, 20);
  tile.click();
  expect([clicked.mock.calls.length, isSurfacemapDragging()]).toEqual([0, false]);
  // The first click used up the swallowing, so this one gets through.
  tile.click();
  expect(clicked).toHaveBeenCalledOnce();
});

it('leaves the click after a press that hardly moved', () => {
  point('pointerdown', 50, 50);
  point('pointermove', 53, 53);
  point('pointerup', 53, 53);
  tile.click();
  expect(clicked).toHaveBeenCalledOnce();
});

it('forgets a press that was released outside the area', () => {
  point('pointerdown', 50, 50);
  point('pointermove', 90, 90, { buttons: 0 });
  point('pointermove', 95, 95, { buttons: 0 });
  // The first move without buttons drops the press, so the second has nothing to pull.
  expect([...offsets(), isSurfacemapDragging()]).toEqual([100, 200, false]);
});

it.each([
  ['a press on a tile', {}, () => tile],
  ['the right button', { button: 2 }, () => area],
  ['a finger', { pointerType: 'touch' }, () => area],
  ['a second pointer', { isPrimary: false }, () => area],
])('is not started by %s', (_, how, target) => {
  point('pointerdown', 50, 50, how, target());
  point('pointermove', 90, 90);
  expect(offsets()).toEqual([100, 200]);
});
