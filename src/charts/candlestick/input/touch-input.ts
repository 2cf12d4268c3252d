import type { ChartPointerEvent } from '../event-node';
import type { InputHandler } from './input-handler';

const TAP_REACH = 5;
const DOUBLE_TAP_MS = 500;
const LONG_TAP_MS = 500;

type Finger = { start: ChartPointerEvent; now: ChartPointerEvent };

const between = (one: ChartPointerEvent, other: ChartPointerEvent) =>
  Math.max(1, Math.hypot(one.x - other.x, one.y - other.y));

/** One finger taps, holds and drags; two pinch. */
export class TouchInput {
  readonly #handler: InputHandler;
  readonly #fingers = new Map<number, Finger>();
  #moved = false;
  #pinchedFrom = 0;
  #longTap: ReturnType<typeof setTimeout> | undefined;
  #lastTap = Number.NEGATIVE_INFINITY;

  constructor(handler: InputHandler) {
    this.#handler = handler;
  }

  down(id: number, at: ChartPointerEvent): void {
    this.#fingers.set(id, { start: at, now: at });
    clearTimeout(this.#longTap);
    const [first, second] = [...this.#fingers.values()];
    if (first && second) {
      this.#pinchedFrom = between(first.now, second.now);
      this.#moved = true;
      this.#handler.pinchStartEvent(middle(first.now, second.now));
      return;
    }
    this.#moved = false;
    this.#pinchedFrom = 0;
    this.#handler.touchStartEvent(at);
    this.#longTap = setTimeout(() => {
      this.#moved = true;
      this.#handler.longTapEvent(at);
    }, LONG_TAP_MS);
  }

  move(id: number, at: ChartPointerEvent): void {
    const finger = this.#fingers.get(id);
    if (!finger) return;
    finger.now = at;
    const [first, second] = [...this.#fingers.values()];
    if (first && second) {
      const scale = between(first.now, second.now) / this.#pinchedFrom;
      this.#handler.pinchEvent(middle(first.now, second.now), scale);
      return;
    }
    // The finger that stays after a pinch drags nothing.
    if (this.#pinchedFrom > 0 || (!this.#moved && between(finger.start, at) <= TAP_REACH)) return;
    this.#moved = true;
    clearTimeout(this.#longTap);
    this.#handler.touchMoveEvent(at);
  }

  up(id: number, at: ChartPointerEvent): void {
    if (!this.#fingers.delete(id) || this.#fingers.size > 0) return;
    clearTimeout(this.#longTap);
    this.#handler.touchEndEvent(at);
    if (this.#moved) return;
    const now = performance.now();
    const isSecond = now - this.#lastTap <= DOUBLE_TAP_MS;
    this.#lastTap = isSecond ? Number.NEGATIVE_INFINITY : now;
    if (isSecond) this.#handler.doubleTapEvent(at);
    else this.#handler.tapEvent(at);
  }

  cancel(id: number, at: ChartPointerEvent): void {
    if (!this.#fingers.delete(id)) return;
    clearTimeout(this.#longTap);
    this.#handler.touchCancelEvent(at);
  }

  destroy(): void {
    clearTimeout(this.#longTap);
  }
}

const middle = (one: ChartPointerEvent, other: ChartPointerEvent): ChartPointerEvent => ({
  ...one,
  x: (one.x + other.x) / 2,
  y: (one.y + other.y) / 2,
});
