import type { PixelGrid } from './pixel-ratio';
import { frameClock } from './shared-frame-clock';

/** One canvas, drawn at most once a display frame and exactly on the screen's pixels. */
export class Canvas {
  readonly #element = document.createElement('canvas');
  readonly #context: CanvasRenderingContext2D | null;
  readonly #pixels: PixelGrid;
  readonly #draw: (ctx: CanvasRenderingContext2D) => void;
  #box = { left: 0, top: 0, width: 0, height: 0 };
  #placedAs = '';
  #lead = { x: 0, y: 0 };
  #request: number | null = null;

  constructor(pixels: PixelGrid, draw: (ctx: CanvasRenderingContext2D) => void) {
    this.#pixels = pixels;
    this.#draw = draw;
    this.#context = this.#element.getContext('2d');
    this.#element.style.cssText = 'position:absolute;top:0;left:0;pointer-events:none';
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
    ctx.setTransform(ratio, 0, 0, ratio, this.#lead.x * ratio, this.#lead.y * ratio);
    try {
      this.#draw(ctx);
    } finally {
      ctx.restore();
    }
  };

  /** Gives the backing store the screen's resolution; a new size clears it, so it is set only when it is one. */
  #place(): void {
    const { left, top, width, height } = this.#box;
    const { ratio, step } = this.#pixels;
    const lead = { x: this.#pixels.lead(left), y: this.#pixels.lead(top) };
    const unit = step || 1;
    const boxWidth = Math.ceil((width + lead.x) / unit) * unit;
    const boxHeight = Math.ceil((height + lead.y) / unit) * unit;
    const place = [boxWidth, boxHeight, ratio, lead.x, lead.y].join();
    if (place === this.#placedAs) return;
    this.#placedAs = place;
    this.#lead = lead;
    this.#element.width = Math.round(boxWidth * ratio);
    this.#element.height = Math.round(boxHeight * ratio);
    Object.assign(this.#element.style, {
      left: `${-lead.x}px`,
      top: `${-lead.y}px`,
      width: `${boxWidth}px`,
      height: `${boxHeight}px`,
      // Pixel for pixel there is nothing to smooth, and smoothing would only blur.
      imageRendering: step > 0 ? 'crisp-edges' : 'auto',
    });
  }
}
