/*
 * Replaces real timers with a time that advance moves on, running alarms as they fall due.
 */
import type { Timer } from '../timing';

interface Alarm {
  readonly at: number;
  readonly run: () => void;
}

/** Time that passes when the test wants it to. */
export class SimulatedClock {
  now = 0;
  readonly #alarms = new Set<Alarm>();

  readonly timer: Timer = (ms, run) => {
    const alarm = { at: this.now + ms, run };
    this.#alarms.add(alarm);
    return () => this.#alarms.delete(alarm);
  };

  get isQuiet(): boolean {
    return this.#alarms.size === 0;
  }

  advance(ms: number): void {
    const end = this.now + ms;
    for (;;) {
      // Chosen afresh each round, so an alarm set by a callback still fires: advance(100) runs one
      // at 40, then the one it sets for 90.
      const next = [...this.#alarms].sort((one, other) => one.at - other.at)[0];
      if (!next || next.at > end) break;
      this.now = next.at;
      this.#alarms.delete(next);
      next.run();
    }
    this.now = end;
  }
}
