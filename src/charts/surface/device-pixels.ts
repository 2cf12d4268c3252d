/** Puts thin shapes on whole pixels of the screen, whatever the scale of the context they are drawn in. */
export class DevicePixels {
  readonly ratio: number;
  /** Of the context, in device pixels. */
  readonly left: number;
  readonly #top: number;

  constructor(ctx: CanvasRenderingContext2D) {
    const { a, e, f } = ctx.getTransform();
    this.ratio = a || 1;
    this.left = e;
    this.#top = f;
  }

  x(value: number): number {
    return (Math.round(value * this.ratio + this.left) - this.left) / this.ratio;
  }

  y(value: number): number {
    return (Math.round(value * this.ratio + this.#top) - this.#top) / this.ratio;
  }

  /** At least one pixel. */
  size(value: number): number {
    return Math.max(1, Math.round(value * this.ratio)) / this.ratio;
  }

  // For contexts that count in device pixels.

  toDeviceX(value: number): number {
    return Math.round(value * this.ratio + this.left);
  }

  toDeviceY(value: number): number {
    return Math.round(value * this.ratio + this.#top);
  }

  penWidth(size: number): number {
    return Math.max(1, Math.round(size * this.ratio));
  }

  /** A width in whose middle the pen fits. */
  widthAround(size: number, pen: number): number {
    const width = Math.max(pen, Math.round(size * this.ratio));
    return (width - pen) % 2 === 0 ? width : width - 1;
  }
}
