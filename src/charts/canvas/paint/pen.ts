import { DevicePixels } from '@/charts/surface/device-pixels';
import type { LineStyle } from '../contract';

const DASHES: Record<LineStyle, readonly number[]> = { solid: [], dashed: [4, 4], dotted: [1, 3] };
export const dashOf = (style: LineStyle): readonly number[] => DASHES[style] ?? DASHES.solid;

type Stroke = { color: string; width?: number; dash?: readonly number[] };

/** Draws lines, boxes and texts on whole pixels of the screen. Coordinates are the chart's. */
export class Pen {
  readonly context: CanvasRenderingContext2D;
  readonly #pixels: DevicePixels;

  constructor(context: CanvasRenderingContext2D) {
    this.context = context;
    this.#pixels = new DevicePixels(context);
  }

  horizontal(left: number, right: number, y: number, stroke: Stroke): void {
    this.horizontals(left, right, [y], stroke);
  }
  vertical(top: number, bottom: number, x: number, stroke: Stroke): void {
    this.verticals(top, bottom, [x], stroke);
  }
  /** Many of one look. Solid ones are boxes: these cost the browser least. */
  horizontals(left: number, right: number, places: readonly number[], stroke: Stroke): void {
    if (!stroke.dash?.length) {
      const size = this.#pixels.size(stroke.width ?? 1);
      this.context.fillStyle = stroke.color;
      for (const place of places) this.context.fillRect(left, this.#pixels.y(place), right - left, size);
      return;
    }
    this.#stroke(stroke, (half) => {
      for (const place of places) {
        const y = this.#pixels.y(place) + half;
        this.context.moveTo(left, y);
        this.context.lineTo(right, y);
      }
    });
  }
  verticals(top: number, bottom: number, places: readonly number[], stroke: Stroke): void {
    if (!stroke.dash?.length) {
      const size = this.#pixels.size(stroke.width ?? 1);
      this.context.fillStyle = stroke.color;
      for (const place of places) this.context.fillRect(this.#pixels.x(place), top, size, bottom - top);
      return;
    }
    this.#stroke(stroke, (half) => {
      for (const place of places) {
        const x = this.#pixels.x(place) + half;
        this.context.moveTo(x, top);
        this.context.lineTo(x, bottom);
      }
    });
  }

  box(left: number, top: number, width: number, height: number, color: string): void {
    const x = this.#pixels.x(left);
    const y = this.#pixels.y(top);
    this.context.fillStyle = color;
    this.context.fillRect(x, y, this.#pixels.x(left + width) - x, this.#pixels.y(top + height) - y);
  }
  frame(left: number, top: number, width: number, height: number, color: string): void {
    const size = this.#pixels.size(1);
    this.box(left, top, width, size, color);
    this.box(left, top + height - size, width, size, color);
    this.box(left, top, size, height, color);
    this.box(left + width - size, top, size, height, color);
  }

  /** In the middle of its height, unless the context says otherwise. */
  write(text: string, x: number, y: number, color: string, align: CanvasTextAlign = 'left'): void {
    this.context.fillStyle = color;
    this.context.textAlign = align;
    this.context.fillText(text, this.#pixels.x(x), this.#pixels.y(y));
  }

  /** `draw` gets the way from a line's edge to its middle. */
  #stroke({ color, width = 1, dash = [] }: Stroke, draw: (half: number) => void): void {
    const size = this.#pixels.size(width);
    const { context } = this;
    context.strokeStyle = color;
    context.lineWidth = size;
    context.setLineDash([...dash]);
    context.beginPath();
    draw(size / 2);
    context.stroke();
    context.setLineDash([]);
  }
}
