const BEAT_MS = 1_000;
const BEATS_BETWEEN_PINGS = 5;
/** A statement query may keep the gateway busy for 20 seconds: only a longer wait means anything. */
const LONGEST_WAIT_BEATS = 21;

interface PulseOptions {
  readonly ping: () => void;
  readonly report: (isResponsive: boolean) => void;
}

/**
 * Tells a gateway that hangs from one that has nothing to say, by whether it answers pings. Time is counted in beats,
 * so that a computer that was asleep takes nobody for dead.
 */
export class GatewayPulse {
  readonly #options: PulseOptions;
  readonly #timer: ReturnType<typeof setInterval>;
  #isPingOut = false;
  #beats = 0;
  #isResponsive = true;

  constructor(options: PulseOptions) {
    this.#options = options;
    this.#timer = setInterval(() => this.#beat(), BEAT_MS);
  }

  /** Somebody waits for an answer longer than usual. */
  check(): void {
    if (this.#isPingOut) return;
    this.#isPingOut = true;
    this.#beats = 0;
    this.#options.ping();
  }

  readonly takePong = (): void => {
    this.#isPingOut = false;
    this.#beats = 0;
    this.#change(true);
  };

  stop(): void {
    clearInterval(this.#timer);
  }

  #beat(): void {
    this.#beats += 1;
    if (!this.#isPingOut && this.#beats >= BEATS_BETWEEN_PINGS) this.check();
    else if (this.#isPingOut && this.#beats >= LONGEST_WAIT_BEATS) this.#change(false);
  }

  #change(isResponsive: boolean): void {
    if (isResponsive === this.#isResponsive) return;
    this.#isResponsive = isResponsive;
    this.#options.report(isResponsive);
  }
}
