// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { scaledPageStyle } from '@/ui/page-scale';
import { PixelGrid, shiftToPixelGrid } from './pixel-ratio';

afterEach(() => vi.unstubAllGlobals());

/** An element in a page that begins at 48 pixels of the window. */
function placed(density: number, scale: number, left: number) {
  vi.stubGlobal('devicePixelRatio', density);
  const page = document.createElement('div');
  const element = document.createElement('canvas');
  const { transform } = scaledPageStyle(scale);
  page.setAttribute('style', `--page-scale: ${scale}; transform: ${transform}`);
  page.append(element);
  const rect = (x: number) => () => ({ left: x, top: 0 }) as DOMRect;
  page.getBoundingClientRect = rect(48);
  element.getBoundingClientRect = rect(48 + left * scale);
  return element;
}

it.each([
  ['an unscaled page, which the browser does by itself', 1.5, 1, 10.3, 0],
  ['a larger page', 1, 1.25, 10.3, 0.4],
  ['a smaller page', 1, 0.75, 10, 0.667],
  ['a larger page on a finer screen', 1.5, 1.25, 10.3, 0.133],
])('lays an element on whole pixels of the screen: on %s', (_, density, scale, left, shift) => {
  expect(shiftToPixelGrid(placed(density, scale, left), { x: 0, y: 0 }).x).toBeCloseTo(shift, 2);
});

it.each([
  [1, 1, 331],
  [1, 1.25, 328],
  [1.25, 0.8, 328],
  [2, 1.25, 330],
])('finds a size that is whole on page and screen: %s device pixels, zoom %s', (density, scale, width) => {
  const pixels = new PixelGrid();
  pixels.measure(placed(density, scale, 0));
  expect(pixels.wholeWithin(331)).toBe(width);
});
