import { elementScale, type Point, scaledPageOf } from '@/ui/page-scale';

/** Device pixels in one pixel of the element. A canvas full of small figures is sharpest at just this ratio. */
export const exactPixelRatioOf = (element: Element): number => devicePixelRatio * elementScale(element);

/** What a sharp canvas needs. At least 1. */
export const pixelRatioOf = (element: Element): number => Math.max(1, exactPixelRatioOf(element));

/** How far the element would have to move, in its own pixels, to lie on whole pixels of the screen. */
export function offPixelGrid(element: Element): Point {
  const { left, top } = element.getBoundingClientRect();
  const missing = (at: number) =>
    (Math.round(at * devicePixelRatio) - at * devicePixelRatio) / exactPixelRatioOf(element);
  return { x: missing(left), y: missing(top) };
}

/**
 * Tells when the ratio has changed: the window moved to another screen, or the content zoom is another.
 * The element must be in the document. Returns the end.
 */
export function watchPixelRatio(element: Element, changed: (ratio: number) => void): () => void {
  let known = pixelRatioOf(element);
  const check = () => {
    const ratio = pixelRatioOf(element);
    if (ratio === known) return;
    known = ratio;
    changed(ratio);
  };

  let screen: MediaQueryList;
  const screenChanged = () => {
    watchScreen();
    check();
  };
  const watchScreen = () => {
    screen = matchMedia(`(resolution: ${devicePixelRatio}dppx)`);
    screen.addEventListener('change', screenChanged, { once: true });
  };
  watchScreen();

  const page = scaledPageOf(element);
  const observer = new ResizeObserver(check);
  if (page) observer.observe(page);

  return () => {
    screen.removeEventListener('change', screenChanged);
    observer.disconnect();
  };
}
