import type { DevicePixels } from '@/charts/surface/device-pixels';
import type { BarReader, SeriesDrawContext } from '../../contract';
import { forEachPixelColumn } from './pixel-columns';
import { storeIndexRange } from './visible-bars';

/** A bar's place in device pixels: `left` and `width` of its body, `center` of its one pixel wide middle. */
type BarPlace = { index: number; left: number; width: number; center: number };

/**
 * Fills bars on whole pixels of the screen. Coordinates are device pixels; `y` converts a pane's place.
 */
export class BarCanvas {
  readonly pen: number;
  readonly #context: CanvasRenderingContext2D;
  readonly #pixels: DevicePixels;
  readonly #scope: SeriesDrawContext;
  #color = '';

  constructor(scope: SeriesDrawContext) {
    this.#scope = scope;
    this.#context = scope.context;
    this.#pixels = scope.pixels;
    this.pen = this.#pixels.penWidth(1);
  }

  /** Runs a painting in device pixels. */
  static paint(scope: SeriesDrawContext, draw: (canvas: BarCanvas) => void): void {
    const canvas = new BarCanvas(scope);
    scope.context.save();
    scope.context.setTransform(1, 0, 0, 1, 0, 0);
    draw(canvas);
    scope.context.restore();
  }

  /** Several bars share one pixel of the screen. */
  get isDense(): boolean {
    return this.#scope.timeScale.barSpacing * this.#pixels.ratio < 1;
  }

  priceToY(price: number): number {
    return this.#pixels.toDeviceY(this.#scope.priceScale.priceToCoordinate(price));
  }
  toDeviceY(y: number): number {
    return this.#pixels.toDeviceY(y);
  }
  penWidth(size: number): number {
    return this.#pixels.penWidth(size);
  }

  fill(color: string, left: number, top: number, width: number, height: number): void {
    // To set a colour costs more than to fill with it.
    if (color !== this.#color) {
      this.#context.fillStyle = color;
      this.#color = color;
    }
    this.#context.fillRect(left, top, width, height);
  }

  /** Between two heights, whichever is the upper one; at least one pixel. */
  fillBetween(color: string, left: number, width: number, one: number, two: number): void {
    this.fill(color, left, Math.min(one, two), width, Math.max(this.pen, Math.abs(one - two)));
  }

  /** Each bar in view that has a place. `share` of the bar spacing is filled by a body. */
  forEachBar(store: BarReader, share: number, draw: (place: BarPlace) => void): void {
    const { indexRange, timeScale } = this.#scope;
    const range = storeIndexRange(store, indexRange, timeScale);
    if (!range) return;
    const width = this.#pixels.widthAround(timeScale.barSpacing * share, this.pen);
    const place: BarPlace = { index: 0, left: 0, width, center: 0 };
    for (let index = range.from; index <= range.to; index++) {
      const x = timeScale.timeToCoordinate(store.timeAt(index));
      if (x === undefined) continue;
      place.index = index;
      place.center = this.#pixels.toDeviceX(x) - (this.pen >> 1);
      place.left = place.center - (width - this.pen) / 2;
      draw(place);
    }
  }

  /** All bars that fall on one pixel of the screen, one pixel after the other. */
  forEachColumn(store: BarReader, draw: (x: number, from: number, to: number) => void): void {
    forEachPixelColumn(this.#scope, this.#pixels, store, draw);
  }
}
