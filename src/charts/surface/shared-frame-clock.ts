type FrameCallback = (timestamp: number) => void;

/** Lets many charts draw in the same animation frame with one request to the browser. */
export class SharedFrameClock {
  readonly #requestUpstreamFrame: (flush: FrameCallback) => number;
  readonly #cancelUpstreamFrame: (handle: number) => void;
  #callbacks = new Map<number, FrameCallback>();
  #nextCallbackId = 1;
  #upstreamHandle: number | undefined;
  #destroyed = false;

  constructor(
    requestUpstreamFrame: (flush: FrameCallback) => number,
    cancelUpstreamFrame: (handle: number) => void,
  ) {
    this.#requestUpstreamFrame = requestUpstreamFrame;
    this.#cancelUpstreamFrame = cancelUpstreamFrame;
  }

  /** Calls back once, at the next frame. Returns the id to cancel it by. */
  readonly request = (callback: FrameCallback): number => {
    if (this.#destroyed) throw new Error('SharedFrameClock has been destroyed');
    const id = this.#nextCallbackId++;
    this.#callbacks.set(id, callback);
    this.#upstreamHandle ??= this.#requestUpstreamFrame(this.#flush);
    return id;
  };

  readonly cancel = (callbackId: number): void => {
    this.#callbacks.delete(callbackId);
    if (this.#callbacks.size === 0) this.#withdraw();
  };

  destroy(): void {
    this.#destroyed = true;
    this.#callbacks.clear();
    this.#withdraw();
  }

  #withdraw(): void {
    if (this.#upstreamHandle !== undefined) this.#cancelUpstreamFrame(this.#upstreamHandle);
    this.#upstreamHandle = undefined;
  }

  readonly #flush = (timestamp: number): void => {
    this.#upstreamHandle = undefined;
    const due = this.#callbacks;
    this.#callbacks = new Map();
    for (const callback of due.values()) {
      try {
        callback(timestamp);
      } catch (error) {
        // One broken chart must not stop the others.
        reportError(error);
      }
    }
  };
}

/** The window's own clock. */
export const frameClock = new SharedFrameClock(
  (flush) => requestAnimationFrame(flush),
  (handle) => cancelAnimationFrame(handle),
);
