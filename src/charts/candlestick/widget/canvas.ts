import { frameClock } from '@/charts/surface/frame-clock';
import type { PixelGrid } from '@/charts/surface/pixel-ratio';

/** One canvas, drawn at most once a display frame and exactly on the screen's pixels. */
export class Canvas {
  readonly #element = document.createElement('canvas');
  readonly #context: CanvasRenderingContext2D | null;
  readonly #pixels: PixelGrid;
  readonly #draw: (ctx: CanvasRenderingContext2D) => void;
  #box = { left: 0, top: 0, width: 0, height: 0 };
  #placedAs = '';
  #misfit = { x: 0, y: 0 };
  #request: number | null = null;

  constructor(pixels: PixelGrid, draw: (ctx: CanvasRenderingContext2D) => void) {
    this.#pixels = pixels;
    this.#draw = draw;
    this.#context = this.#element.getContext('2d');
    this.#element.style.cssText = 'position:absolute;top:0;left:0;transform-origin:0 0;pointer-events:none';
  }

  getElement(): HTMLCanvasElement {
    return this.#element;
  }

  getContext(): CanvasRenderingContext2D | null {
    return this.#context;
  }

  /** Asks for a redraw. The box is counted from the chart's corner, in the page's pixels. */
  update(left: number, top: number, width: number, height: number): void {
    this.#box = { left, top, width, height };
    this.#request ??= frameClock.request(this.#frame);
  }

  destroy(): void {
    if (this.#request !== null) frameClock.cancel(this.#request);
    this.#request = null;
  }

  readonly #frame = (): void => {
    this.#request = null;
    const ctx = this.#context;
    if (!ctx) return;
    this.#place();
    const { width, height } = this.#element;
    ctx.setTransform(1, 0, 0, 1, 0, 0);
    ctx.clearRect(0, 0, width, height);
    if (this.#box.width <= 0 || this.#box.height <= 0) return;
    const { ratio } = this.#pixels;
    ctx.save();
    ctx.setTransform(ratio, 0, 0, ratio, this.#misfit.x, this.#misfit.y);
    try {
      this.#draw(ctx);
    } finally {
      ctx.restore();
    }
  };

  /** Gives the backing store the screen's resolution; a new size clears it, so it is set only when it is one. */
  #place(): void {
    const { left, top, width, height } = this.#box;
    const { ratio, scale, density } = this.#pixels;
    const misfit = this.#pixels.misfit(left, top);
    const pixelWidth = Math.ceil(width * ratio + misfit.x - 0.001);
    const pixelHeight = Math.ceil(height * ratio + misfit.y - 0.001);
    const place = [pixelWidth, pixelHeight, ratio, misfit.x, misfit.y].join();
    if (place === this.#placedAs) return;
    this.#placedAs = place;
    this.#misfit = misfit;
    const element = this.#element;
    element.width = pixelWidth;
    element.height = pixelHeight;
    element.style.width = `${pixelWidth / density}px`;
    element.style.height = `${pixelHeight / density}px`;
    const isFitting = scale === 1 && misfit.x === 0 && misfit.y === 0;
    element.style.transform = isFitting
      ? ''
      : `translate(${-misfit.x / ratio}px, ${-misfit.y / ratio}px) scale(${1 / scale})`;
  }
}
