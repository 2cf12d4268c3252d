/*
 * Keeps a copy of the primary store's times and answers which time a bar has and which bar a time
 * falls on. The copy changes only in syncFromPrimary, which has to be called after each change of
 * that store; attaching it makes the first call. Searches need the times in rising order. Managed
 * stores are only registered by id and add no times.
 */
import type { IndexRange, TimeSource } from '../contract';
import type { CandlestickStore } from '../store/candlestick-store';

/** The shared time axis: the times of the primary series, whatever the others hold. */
export class CanvasTimeDomain implements TimeSource {
  readonly #managed = new Map<string, CandlestickStore>();
  #primary: CandlestickStore | undefined;
  /**
   * Longer than the data: only the first #length entries count, the rest is room or left over from
   * before.
   */
  #times = new Float64Array(0);
  #length = 0;
  #revision = 0;
  /** The last time that was looked for. */
  #near = 0;

  get length(): number {
    return this.#length;
  }
  get revision(): number {
    return this.#revision;
  }

  attachPrimary(store: CandlestickStore): void {
    if (this.#primary) throw new RangeError('Canvas time-domain primary is already attached');
    this.#primary = store;
    this.syncFromPrimary();
  }
  attachManaged(id: string, store: CandlestickStore): void {
    if (this.#managed.has(id)) throw new RangeError(`Canvas time-domain series is already attached: ${id}`);
    this.#managed.set(id, store);
  }
  detachManaged(id: string): void {
    if (!this.#managed.delete(id)) throw new RangeError(`Unknown Canvas time-domain series: ${id}`);
  }

  syncFromPrimary(): void {
    const { length = 0 } = this.#primary ?? {};
    // With room for the bars to come, a new one costs no new list.
    if (length > this.#times.length) this.#times = new Float64Array(Math.ceil(length * 1.2) + 64);
    this.#primary?.copyColumn('times', 0, length, this.#times);
    this.#length = length;
    // Goes up with each sync, even when no time has changed, so an equal revision means an equal
    // copy.
    if (this.#primary) this.#revision++;
  }

  timeAt(index: number): number {
    const time = index < this.#length ? this.#times[index] : undefined;
    if (time === undefined) throw new RangeError(`Canvas time-domain index out of range: ${index}`);
    return time;
  }

  copyTimes(from: number, to: number, target: Float64Array): void {
    target.set(this.#times.subarray(from, to));
  }

  findIndexAtOrAfter(time: number): number {
    // Series are walked bar by bar: mostly it is the next one.
    const next = this.#near + 1;
    // Both neighbours are compared, so a #near left over from older data costs a search but can't
    // give a wrong bar.
    if (next < this.#length && this.#times[this.#near]! < time && this.#times[next]! >= time) {
      this.#near = next;
      return next;
    }
    let low = 0;
    let high = this.#length;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (this.#times[middle]! < time) low = middle + 1;
      else high = middle;
    }
    this.#near = low;
    return low;
  }

  visibleIndexRange(from: number, to: number): IndexRange | undefined {
    // Rounds outwards to take in bars cut by the edge: -0.4 to 7.2 becomes 0 to 8, if there are
    // that many bars.
    const first = Math.max(0, Math.floor(from));
    const last = Math.min(this.#length - 1, Math.ceil(to));
    return first <= last ? { from: first, to: last } : undefined;
  }
}
