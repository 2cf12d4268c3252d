import { MINUTE_MS } from '@/shared-core/clock';
import { EngineClock } from '../calendar/clock-context';

/** Days to expiry are read at every priced point; they are good for a minute. */
export class DteCache {
  #minute = Number.NaN;
  #dte = 0;

  read(compute: (now: number) => number): number {
    const now = EngineClock.nowMs;
    const minute = Math.floor(now / MINUTE_MS);
    if (minute !== this.#minute) {
      this.#dte = compute(now);
      this.#minute = minute;
    }
    return this.#dte;
  }

  clear(): void {
    this.#minute = Number.NaN;
  }
}
