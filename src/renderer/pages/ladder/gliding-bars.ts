/** The part of its way that a bar goes in each frame, and how near it has to be to have arrived. */
const GLIDE = 0.35;
const ARRIVED_PX = 0.5;

/** Lets the bars of the best bid and ask glide to their new rows, so that the eye can follow them. */
export class GlidingBars {
  #drawnAt: { buy?: number; sell?: number } = {};
  #isMoving = false;
  #drawn = new Set<'buy' | 'sell'>();

  /** From here on the bars jump to their rows. */
  reset(): void {
    this.#drawnAt = {};
  }

  begin(): void {
    this.#isMoving = false;
    this.#drawn.clear();
  }

  /** Where to draw the bar whose row begins at `target`. */
  place(side: 'buy' | 'sell', target: number, isCalm: boolean): number {
    const last = this.#drawnAt[side];
    const next = last === undefined || isCalm ? target : last + GLIDE * (target - last);
    const y = Math.abs(target - next) < ARRIVED_PX ? target : next;
    if (y !== target) this.#isMoving = true;
    this.#drawnAt[side] = y;
    this.#drawn.add(side);
    return y;
  }

  /** Yields whether another frame is needed. A side without a bar starts anew. */
  end(): boolean {
    for (const side of ['buy', 'sell'] as const) {
      if (!this.#drawn.has(side)) delete this.#drawnAt[side];
    }
    return this.#isMoving;
  }
}
