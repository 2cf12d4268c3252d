import { elementScale, type Point, scaledPageOf } from '@/ui/page-scale';

/** Device pixels in one pixel of the window. */
export const screenDensity = (): number => globalThis.devicePixelRatio || 1;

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

/** Where an element and the boxes in it lie among the screen's pixels. */
export class PixelGrid {
  /** Device pixels in one pixel of the element. */
  ratio = 1;
  /** Content zoom alone. */
  scale = 1;
  /** Device pixels in one pixel of the window. */
  density = 1;
  #page = { left: 0, top: 0 };
  #own = { left: 0, top: 0 };

  /** True when something changed. */
  measure(element: Element): boolean {
    const scale = elementScale(element);
    const density = devicePixelRatio;
    const page = scaledPageOf(element)?.getBoundingClientRect() ?? { left: 0, top: 0 };
    const box = element.getBoundingClientRect();
    const own = { left: (box.left - page.left) / scale, top: (box.top - page.top) / scale };
    const changed =
      scale !== this.scale ||
      density !== this.density ||
      own.left !== this.#own.left ||
      own.top !== this.#own.top ||
      page.left !== this.#page.left ||
      page.top !== this.#page.top;
    this.scale = scale;
    this.density = density;
    this.ratio = density * scale;
    this.#own = own;
    this.#page = { left: page.left, top: page.top };
    return changed;
  }

  /** How far behind a whole device pixel a box in the element begins: a canvas there would be blurred. */
  misfit(left: number, top: number): { x: number; y: number } {
    return {
      x: this.#misfit(this.#page.left, this.#own.left + left),
      y: this.#misfit(this.#page.top, this.#own.top + top),
    };
  }

  #misfit(pageStart: number, start: number): number {
    // The browser puts boxes on whole pixels of their page; scaled, these are none of the screen's.
    const place = pageStart * this.density + Math.round(start * this.density) * this.scale;
    const rest = place - Math.floor(place + 0.001);
    return rest < 0.001 ? 0 : rest;
  }
}
