import type { Point } from '@/ui/page-scale';
import { PixelGrid, shiftToPixelGrid, watchPixelRatio } from './pixel-ratio';

const shifts = new WeakMap<HTMLElement, Point>();

/**
 * Lays canvases that begin at one place on whole pixels of the screen: between two of them everything on them would
 * be blurred. `scroller` is what scrolls them, if anything does.
 */
export function layOnPixels(canvases: readonly HTMLElement[], scroller?: Element | null): void {
  const first = canvases[0];
  if (!first) return;
  const before = shifts.get(first) ?? { x: 0, y: 0 };
  const shift = shiftToPixelGrid(first, before, scroller);
  if (shift.x === before.x && shift.y === before.y) return;
  shifts.set(first, shift);
  for (const { style } of canvases) style.translate = `${shift.x}px ${shift.y}px`;
}

type Size = { width: number; height: number };

/**
 * The element that canvases fill: how large it is, and where it lies among the screen's pixels. How a size becomes
 * whole pixels, and how many are worth their time, is for each canvas to say.
 */
export class CanvasHost {
  readonly pixels = new PixelGrid();
  readonly #element: HTMLElement;
  readonly #canvases: readonly HTMLElement[];
  #size: Size = { width: 0, height: 0 };

  /** Without canvases the element itself is laid on the pixels, with all that is in it. */
  constructor(element: HTMLElement, ...canvases: HTMLElement[]) {
    this.#element = element;
    this.#canvases = canvases.length > 0 ? canvases : [element];
  }

  /** In whole pixels of the page, as last measured. Nothing while it is hidden. */
  get size(): Size {
    return this.#size;
  }

  /** True when size, place or ratio are others than before. */
  measure(): boolean {
    const { clientWidth, clientHeight } = this.#element;
    const size = { width: Math.floor(clientWidth), height: Math.floor(clientHeight) };
    const isResized = size.width !== this.#size.width || size.height !== this.#size.height;
    this.#size = size;
    layOnPixels(this.#canvases);
    return this.pixels.measure(this.#element) || isResized;
  }

  /** Calls back after each change, before the browser shows it. Returns the end. */
  follow(changed: () => void): () => void {
    const check = () => {
      if (this.measure()) changed();
    };
    const observer = new ResizeObserver(check);
    observer.observe(this.#element);
    const endRatio = watchPixelRatio(this.#element, check);
    // What is moved on its desk keeps its size, but not its place among the screen's pixels.
    this.#element.addEventListener('pointerenter', check);
    return () => {
      observer.disconnect();
      endRatio();
      this.#element.removeEventListener('pointerenter', check);
    };
  }
}
