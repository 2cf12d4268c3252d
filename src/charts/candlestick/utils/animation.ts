import { frameClock } from '@/charts/surface/shared-frame-clock';

type AnimationOptions = { duration: number; iterationCount: number };

/** A timer on display frames. Every iteration that ends in time tells its callback the full duration last. */
export class Animation {
  readonly #options: AnimationOptions = { duration: 500, iterationCount: 1 };
  #callback: (elapsed: number) => void = () => {};
  #iteration = 0;
  #running = false;
  #startTime = 0;
  #request: number | null = null;

  constructor(options: Partial<AnimationOptions> = {}) {
    Object.assign(this.#options, options);
  }

  doFrame(callback: (elapsed: number) => void): this {
    this.#callback = callback;
    return this;
  }

  setDuration(duration: number): this {
    this.#options.duration = duration;
    return this;
  }

  setIterationCount(iterationCount: number): this {
    this.#options.iterationCount = iterationCount;
    return this;
  }

  start(): void {
    if (this.#running) return;
    this.#iteration = 0;
    this.#begin();
  }

  /** Ends at once, as if the time were up. */
  stop(): void {
    if (this.#running) {
      this.#withdraw();
      this.#callback(this.#options.duration);
    }
    this.#running = false;
  }

  /** Ends without a last call. */
  cancel(): void {
    this.#withdraw();
    this.#running = false;
  }

  #begin(): void {
    this.#running = true;
    this.#startTime = performance.now();
    this.#next();
  }

  #next(): void {
    this.#request = frameClock.request(this.#frame);
  }

  #withdraw(): void {
    if (this.#request !== null) frameClock.cancel(this.#request);
    this.#request = null;
  }

  readonly #frame = (timestamp: number): void => {
    this.#request = null;
    if (!this.#running) return;
    const elapsed = Math.max(0, timestamp - this.#startTime);
    if (elapsed < this.#options.duration) {
      this.#callback(elapsed);
      // The callback may have ended this run, or begun another.
      if (this.#running && this.#request === null) this.#next();
      return;
    }
    this.stop();
    this.#iteration++;
    if (!this.#running && this.#iteration < this.#options.iterationCount) this.#begin();
  };
}
