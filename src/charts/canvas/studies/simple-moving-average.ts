import { simpleAverage } from '@/shared-core/series/averages';

function requireFinite(values: readonly number[]): void {
  for (const value of values) {
    if (!Number.isFinite(value)) throw new TypeError(`SimpleMovingAverage value must be finite: ${value}`);
  }
}

/** The average of the last closes, kept in step with a list that grows and changes. */
export class SimpleMovingAverage {
  readonly period: number;
  #length = 0;
  // Both have room for more than they hold, so that a new bar copies nothing.
  #closes = new Float64Array(64);
  #averages = new Float64Array(64);
  /** The places that the last change calculated anew; the first beyond the last when there were none. */
  lastRecalculationFrom = 0;
  lastRecalculationTo = -1;

  constructor(period: number) {
    if (!Number.isSafeInteger(period) || period < 1) {
      throw new RangeError('SimpleMovingAverage period must be a positive safe integer');
    }
    this.period = period;
  }

  get length(): number {
    return this.#length;
  }

  clear(): void {
    this.#length = 0;
    this.lastRecalculationTo = -1;
  }

  setData(closes: readonly number[]): void {
    requireFinite(closes);
    this.#splice(0, this.#length, closes);
    this.#recalculate(0, this.#length - 1);
  }

  appendData(closes: readonly number[]): void {
    requireFinite(closes);
    const from = this.#length;
    this.#splice(from, 0, closes);
    this.#recalculate(from, this.#length - 1);
  }

  replaceLatest(close: number): void {
    requireFinite([close]);
    const last = this.#length - 1;
    if (last < 0) throw new RangeError('SimpleMovingAverage cannot replace a value before data is set');
    this.#closes[last] = close;
    this.#recalculate(last, last);
  }

  replaceRange(fromIndex: number, removedCount: number, closes: readonly number[]): void {
    const isPlace = (place: number) => Number.isInteger(place) && place >= 0 && place <= this.#length;
    if (!isPlace(fromIndex)) throw new RangeError('SimpleMovingAverage fromIndex is out of bounds');
    if (!isPlace(removedCount) || !isPlace(fromIndex + removedCount)) {
      throw new RangeError('SimpleMovingAverage removedCount is out of bounds');
    }
    requireFinite(closes);
    this.#splice(fromIndex, removedCount, closes);
    const last = this.#length - 1;
    const hasMoved = removedCount !== closes.length;
    const to = hasMoved ? last : Math.min(last, fromIndex + closes.length + this.period - 2);
    this.#recalculate(fromIndex, to);
    this.lastRecalculationFrom = Math.min(this.#length, Math.max(this.period - 1, fromIndex));
  }

  /** None while the window isn't full. */
  valueAt(index: number): number | undefined {
    if (!Number.isInteger(index) || index < 0 || index >= this.#length) {
      throw new RangeError(`SimpleMovingAverage index out of bounds: ${index}`);
    }
    return index < this.period - 1 ? undefined : this.#averages[index];
  }

  toArray(): (number | undefined)[] {
    return Array.from({ length: this.#length }, (_, index) => this.valueAt(index));
  }

  definedCount(from = 0, to = this.#length - 1): number {
    const [start, end] = this.#definedRange(from, to);
    return Math.max(0, end - start + 1);
  }

  priceRange(from = 0, to = this.#length - 1): { min: number; max: number } | undefined {
    const [start, end] = this.#definedRange(from, to);
    if (start > end) return undefined;
    let min = Number.POSITIVE_INFINITY;
    let max = Number.NEGATIVE_INFINITY;
    for (let i = start; i <= end; i++) {
      const value = this.#averages[i] as number;
      min = Math.min(min, value);
      max = Math.max(max, value);
    }
    return { min, max };
  }

  #definedRange(from: number, to: number): [start: number, end: number] {
    const start = Math.max(0, Math.floor(Math.min(from, to)), this.period - 1);
    return [start, Math.min(this.#length - 1, Math.ceil(Math.max(from, to)))];
  }

  #splice(at: number, removed: number, closes: readonly number[]): void {
    const length = this.#length - removed + closes.length;
    if (length > this.#closes.length) {
      this.#closes = enlarged(this.#closes, length);
      this.#averages = enlarged(this.#averages, length);
    }
    this.#closes.copyWithin(at + closes.length, at + removed, this.#length);
    this.#closes.set(closes, at);
    this.#length = length;
  }

  #recalculate(from: number, to: number): void {
    simpleAverage(this.#closes.subarray(0, to + 1), this.period, this.#averages, from);
    this.lastRecalculationFrom = from;
    this.lastRecalculationTo = to;
  }
}

function enlarged(column: Float64Array, least: number): Float64Array<ArrayBuffer> {
  const larger = new Float64Array(Math.max(least, column.length * 2));
  larger.set(column);
  return larger;
}
