/*
 * Sorts raw finger events into touches, taps, long taps and pinches, and calls the handler for
 * them. The first finger starts a touch and a timer; moving beyond the tap reach, a second finger
 * or the timer itself rules out a tap. The release of the last finger ends the touch and, if
 * nothing ruled it out, reports a tap or a double tap. The owner must call destroy so that no
 * timer is left running.
 */
import { PointerTracker } from '@/charts/surface/pointer-tracker';
import type { ChartPointerEvent } from '../eventful';
import type { InputHandler } from './input-handler';

const TAP_REACH = 5;
const DOUBLE_TAP_MS = 500;
const LONG_TAP_MS = 500;

/** One finger taps, holds and drags; two pinch. */
export class TouchInput {
  readonly #handler: InputHandler;
  readonly #fingers = new PointerTracker();
  #start: ChartPointerEvent | null = null;
  /**
   * Also set by a long tap and a pinch: it means that the release is no tap.
   */
  #moved = false;
  /**
   * Zero until a second finger comes. It stays set after that finger lifts, until a new first
   * finger goes down.
   */
  #pinchedFrom = 0;
  #longTap: ReturnType<typeof setTimeout> | undefined;
  /**
   * Minus infinity means that there is no tap to pair with, since the time elapsed is then
   * infinite.
   */
  #lastTap = Number.NEGATIVE_INFINITY;

  constructor(handler: InputHandler) {
    this.#handler = handler;
  }

  down(id: number, at: ChartPointerEvent): void {
    this.#place(id, at);
    clearTimeout(this.#longTap);
    if (this.#fingers.size > 1) {
      this.#pinchedFrom = this.#span();
      // The long tap's timer was stopped above, and this keeps the release from counting as a tap.
      this.#moved = true;
      this.#handler.pinchStartEvent(this.#between(at));
      return;
    }
    this.#start = at;
    this.#moved = false;
    this.#pinchedFrom = 0;
    this.#handler.touchStartEvent(at);
    this.#longTap = setTimeout(() => {
      // After a long tap even a small move passes the reach test, so the held finger can drag at
      // once.
      this.#moved = true;
      this.#handler.longTapEvent(at);
    }, LONG_TAP_MS);
  }

  move(id: number, at: ChartPointerEvent): void {
    if (!this.#fingers.get(id)) return;
    this.#place(id, at);
    if (this.#fingers.size > 1) {
      // Fingers 100 apart at the start and 120 now give 1.2.
      this.#handler.pinchEvent(this.#between(at), this.#span() / this.#pinchedFrom);
      return;
    }
    // The finger that stays after a pinch drags nothing.
    if (this.#pinchedFrom > 0 || (!this.#moved && this.#isNearStart(at))) return;
    this.#moved = true;
    clearTimeout(this.#longTap);
    this.#handler.touchMoveEvent(at);
  }

  up(id: number, at: ChartPointerEvent): void {
    // While another finger is down the touch goes on, so the end is reported once, with the last
    // finger.
    if (!this.#fingers.remove(id) || this.#fingers.size > 0) return;
    clearTimeout(this.#longTap);
    this.#handler.touchEndEvent(at);
    if (this.#moved) return;
    const now = performance.now();
    const isSecond = now - this.#lastTap <= DOUBLE_TAP_MS;
    // A double tap uses up both taps: a third soon after starts a new count instead of making
    // another pair.
    this.#lastTap = isSecond ? Number.NEGATIVE_INFINITY : now;
    if (isSecond) this.#handler.doubleTapEvent(at);
    else this.#handler.tapEvent(at);
  }

  cancel(id: number, at: ChartPointerEvent): void {
    // A cancelled finger is reported even when others are still down.
    if (!this.#fingers.remove(id)) return;
    clearTimeout(this.#longTap);
    this.#handler.touchCancelEvent(at);
  }

  destroy(): void {
    clearTimeout(this.#longTap);
  }

  #place(id: number, { x, y }: ChartPointerEvent): void {
    this.#fingers.upsert(id, x, y, performance.now(), 'touch');
  }

  #span(): number {
    // At least 1, so fingers on the same spot do not make the pinch divide by zero.
    return Math.max(1, this.#fingers.span());
  }

  #between(at: ChartPointerEvent): ChartPointerEvent {
    // Just x and y become the middle of the fingers; the page places stay those of the finger that
    // caused the event.
    return { ...at, ...this.#fingers.centroid() };
  }

  #isNearStart({ x, y }: ChartPointerEvent): boolean {
    const start = this.#start;
    return start !== null && Math.hypot(x - start.x, y - start.y) <= TAP_REACH;
  }
}
