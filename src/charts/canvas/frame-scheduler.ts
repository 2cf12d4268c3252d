import { InvalidationMask } from './invalidation-mask';

type FrameClock = { request(callback: (timestamp: number) => void): number; cancel(handle: number): void };

/** Joins all that a chart wants redrawn into one painting a frame. */
export class FrameScheduler {
  readonly #draw: (mask: number, timestamp: number) => void;
  readonly #clock: FrameClock;
  #pending: number = InvalidationMask.None;
  /** Redrawn with every frame, while something moves. */
  #continuous: number = InvalidationMask.None;
  #frame: number | undefined;
  #isDestroyed = false;

  constructor(draw: (mask: number, timestamp: number) => void, clock: FrameClock) {
    this.#draw = draw;
    this.#clock = clock;
  }

  readonly invalidate = (mask: number): void => {
    if (this.#isDestroyed || mask === InvalidationMask.None) return;
    this.#pending |= mask;
    this.#frame ??= this.#clock.request(this.#flush);
  };

  requestContinuous(mask: number): void {
    if (this.#isDestroyed || mask === InvalidationMask.None) return;
    const wasStill = this.#continuous === InvalidationMask.None;
    this.#continuous |= mask;
    if (wasStill) this.invalidate(mask);
  }
  cancelContinuous(mask: number): void {
    this.#continuous &= ~mask;
  }

  /** Draws within this call. */
  flushNow(mask: number = InvalidationMask.None): void {
    if (this.#isDestroyed) return;
    this.#pending |= mask;
    this.#cancel();
    this.#paint(performance.now());
  }

  destroy(): void {
    this.#isDestroyed = true;
    this.#pending = InvalidationMask.None;
    this.#continuous = InvalidationMask.None;
    this.#cancel();
  }

  readonly #flush = (timestamp: number): void => {
    this.#frame = undefined;
    this.#paint(timestamp);
  };

  #paint(timestamp: number): void {
    const mask = this.#pending | this.#continuous;
    this.#pending = InvalidationMask.None;
    try {
      if (mask !== InvalidationMask.None) this.#draw(mask, timestamp);
    } finally {
      // Also after a failed painting, or nothing would ever move again.
      if (this.#continuous !== InvalidationMask.None && !this.#isDestroyed)
        this.#frame ??= this.#clock.request(this.#flush);
    }
  }
  #cancel(): void {
    if (this.#frame !== undefined) this.#clock.cancel(this.#frame);
    this.#frame = undefined;
  }
}
