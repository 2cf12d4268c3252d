import { elementScale, type Point, scaledPageOf } from '@/ui/page-scale';

/** Device pixels in one pixel of the window. */
export const screenDensity = (): number => globalThis.devicePixelRatio || 1;

/** Device pixels in one pixel of the element. A canvas full of small figures is sharpest at just this ratio. */
export const exactPixelRatioOf = (element: Element): number => devicePixelRatio * elementScale(element);

/** What a sharp canvas needs. At least 1. */
export const pixelRatioOf = (element: Element): number => Math.max(1, exactPixelRatioOf(element));

/**
 * The shift, in its own pixels, that lays an element on whole pixels of the screen; `shift` is the one it has now.
 * The browser lays everything on whole pixels by itself, but it scales a page only after that. The content of a scroller
 * begins on whole pixels of the screen.
 */
export function shiftToPixelGrid(element: Element, shift: Point, scroller?: Element | null): Point {
  const page = scaledPageOf(element);
  const scale = elementScale(element);
  if (!page?.style.transform || scale === 1) return { x: 0, y: 0 };
  const density = devicePixelRatio;
  const frame = (scroller ?? page).getBoundingClientRect();
  const { left, top } = element.getBoundingClientRect();
  const missing = (at: number, start: number, scrolled: number, shifted: number) => {
    const inFrame = Math.round(((at - start) / scale + scrolled - shifted) * density);
    const onScreen = inFrame * scale + (scroller ? 0 : Math.round(start * density));
    return (Math.round(onScreen) - onScreen) / (density * scale);
  };
  return {
    x: missing(left, frame.left, scroller?.scrollLeft ?? 0, shift.x),
    y: missing(top, frame.top, scroller?.scrollTop ?? 0, shift.y),
  };
}

/**
 * Tells when the ratio has changed: the window moved to another screen, or the content zoom is another.
 * The element must be in the document. Returns the end.
 */
export function watchPixelRatio(element: Element, changed: (ratio: number) => void): () => void {
  let known = exactPixelRatioOf(element);
  const check = () => {
    const ratio = exactPixelRatioOf(element);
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

const LARGEST_STEP = 20;

/** Where an element and the boxes in it lie among the screen's pixels. */
export class PixelGrid {
  /** Device pixels in one pixel of the element. */
  ratio = 1;
  /** Content zoom alone. */
  scale = 1;
  /** Device pixels in one pixel of the window. */
  density = 1;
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
      own.top !== this.#own.top;
    this.scale = scale;
    this.density = density;
    this.ratio = density * scale;
    this.#own = own;
    return changed;
  }

  /** So many of the element's pixels are a whole number of the screen's; 0 when no small number is. */
  get step(): number {
    const isWhole = (value: number) => Math.abs(value - Math.round(value)) < 0.001;
    for (let step = 1; step <= LARGEST_STEP; step++)
      if (isWhole(step * this.density) && isWhole(step * this.ratio)) return step;
    return 0;
  }

  /** The largest size within another one that is a whole number of the element's pixels and of the screen's. */
  wholeWithin(size: number): number {
    const unit = this.step || 1;
    return Math.floor(size / unit) * unit;
  }

  /** How far before a place in an element that lies on whole pixels a canvas must begin to do so too. */
  lead(place: number): number {
    return this.step > 1 ? Math.round(place) % this.step : 0;
  }
}
