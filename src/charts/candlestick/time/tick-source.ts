import type { ZoneClock } from '@/charts/surface/zone-clock';
import type { Bar } from '../bar';
import { getTimeWeight, TimeWeight } from './time-weight';

/**
 * Which calendar field changes at which bar, for all bars and some slots beyond them. A new bar adds to it;
 * only other bars or another time zone begin it anew.
 */
export class TickSource {
  byWeight: number[][] = [];
  #bars: readonly Bar[] | null = null;
  #clock: ZoneClock | null = null;
  #firstTimestamp: number | undefined;
  #lastTimestamp: number | undefined;
  #count = 0;
  #end = 0;
  #last: number | null = null;

  /** True when it changed. */
  cover(
    bars: readonly Bar[],
    clock: ZoneClock,
    end: number,
    ahead: number,
    timestampAt: (index: number) => number | null,
  ): boolean {
    const count = bars.length;
    const isSameStart =
      bars === this.#bars && clock === this.#clock && bars[0]?.timestamp === this.#firstTimestamp;
    if (
      isSameStart &&
      count === this.#count &&
      bars.at(-1)?.timestamp === this.#lastTimestamp &&
      end <= this.#end
    ) {
      return false;
    }
    const isLonger =
      isSameStart && count > this.#count && bars[this.#count - 1]?.timestamp === this.#lastTimestamp;
    const start = isLonger ? this.#count : 0;
    if (start === 0) {
      this.byWeight = Array.from({ length: TimeWeight.Year + 1 }, () => []);
      this.#last = null;
    } else {
      // What stood beyond the last bar was only reckoned.
      for (const indexes of this.byWeight) {
        while (indexes.length > 0 && indexes.at(-1)! >= start) indexes.pop();
      }
      this.#last = clock.local(bars[start - 1]!.timestamp);
    }
    this.#bars = bars;
    this.#clock = clock;
    this.#count = count;
    this.#firstTimestamp = bars[0]?.timestamp;
    this.#lastTimestamp = bars.at(-1)?.timestamp;
    this.#end = Math.max(count, end) + ahead;
    for (let index = start; index < this.#end; index++) {
      this.#add(index, bars[index]?.timestamp ?? timestampAt(index), clock);
    }
    return true;
  }

  #add(index: number, timestamp: number | null, clock: ZoneClock): void {
    if (timestamp === null) return;
    const local = clock.local(timestamp);
    const weight = this.#last === null ? TimeWeight.Unknown : getTimeWeight(local, this.#last);
    this.#last = local;
    this.byWeight[weight]!.push(index);
  }
}
