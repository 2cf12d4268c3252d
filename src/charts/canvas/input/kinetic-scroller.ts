import { frameClock } from '@/charts/surface/shared-frame-clock';

const FRAME_MS = 16.67;
/** After a pause the chart goes on from where it is; it doesn't jump. */
const LONGEST_STEP_MS = 32;
/** Pixels per millisecond. */
const LEAST_START_VELOCITY = 0.1;
const STOP_VELOCITY = 0.02;

/** Keeps a chart moving that was let go in the middle of a drag. */
export class KineticScroller {
  #velocityX = 0;
  #friction = 0;
  #frame: number | undefined;
  #lastTime: number | undefined;
  #onTick: ((deltaX: number) => void) | undefined;
  #onEnd: (() => void) | undefined;

  get active(): boolean {
    return this.#frame !== undefined;
  }

  /** `friction` is what a sixtieth of a second leaves of the speed. */
  start(velocityX: number, friction: number, onTick: (deltaX: number) => void, onEnd: () => void): void {
    this.stop(false);
    if (Math.abs(velocityX) < LEAST_START_VELOCITY) {
      onEnd();
      return;
    }
    this.#velocityX = velocityX;
    this.#friction = friction;
    this.#lastTime = undefined;
    this.#onTick = onTick;
    this.#onEnd = onEnd;
    this.#frame = frameClock.request(this.#step);
  }

  stop(notifyEnd = true): void {
    if (this.#frame !== undefined) frameClock.cancel(this.#frame);
    this.#frame = undefined;
    this.#velocityX = 0;
    const ended = this.#onEnd;
    this.#onTick = undefined;
    this.#onEnd = undefined;
    if (notifyEnd) ended?.();
  }

  readonly #step = (now: number): void => {
    this.#frame = undefined;
    if (this.#lastTime !== undefined) {
      const elapsed = Math.min(LONGEST_STEP_MS, now - this.#lastTime);
      this.#onTick?.(this.#velocityX * elapsed);
      this.#velocityX *= this.#friction ** (elapsed / FRAME_MS);
      // The tick may have ended the movement.
      if (!this.#onTick || Math.abs(this.#velocityX) < STOP_VELOCITY) {
        this.stop();
        return;
      }
    }
    this.#lastTime = now;
    this.#frame = frameClock.request(this.#step);
  };
}
