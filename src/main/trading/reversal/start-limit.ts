const LONGEST_START_MS = 5_000;

/** How long orders may wait before they go out, apart from the time that their user takes over questions. */
export class StartLimit {
  readonly #onPassed: () => void;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #endsAt = 0;
  #openQuestions = 0;
  #isOver = false;

  constructor(onPassed: () => void) {
    this.#onPassed = onPassed;
    this.#run();
  }

  async pauseFor<T>(question: Promise<T>): Promise<T> {
    this.#openQuestions += 1;
    clearTimeout(this.#timer);
    try {
      return await question;
    } finally {
      this.#openQuestions -= 1;
      if (this.#openQuestions === 0 && !this.#isOver) this.#run();
    }
  }

  /** The first order is about to go out: false when it is too late for that. */
  pass(): boolean {
    // A computer that was asleep has held the timer, but not the market.
    if (!this.#isOver && this.#openQuestions === 0 && Date.now() > this.#endsAt) return false;
    this.end();
    return true;
  }

  end(): void {
    this.#isOver = true;
    clearTimeout(this.#timer);
  }

  #run(): void {
    this.#endsAt = Date.now() + LONGEST_START_MS;
    this.#timer = setTimeout(this.#onPassed, LONGEST_START_MS);
  }
}
