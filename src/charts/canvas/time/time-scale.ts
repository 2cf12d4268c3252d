import { clamp } from '@/shared-core/format/numbers';
import { isUnixTimestampMs } from '../checks';
import type { IndexRange, LogicalRange, TimeAxis, TimeRange, TimeSource } from '../contract';
import type { TimeScaleStrategy } from './strategy';

type TimeScaleOptions = {
  width: number;
  source: TimeSource;
  strategy: TimeScaleStrategy;
  barSpacing?: number | undefined;
  /** Room after the last bar, in bars: the newest candle isn't cut. */
  rightOffsetBars?: number;
  /** Room at the plot's end that no range counts. */
  rightPadding?: number;
  minBarSpacing?: number | undefined;
  maxBarSpacing?: number | undefined;
};

/** From times to places in the plot. What is in view is told by the domain at the right edge and the pixels of a unit. */
export class TimeScale implements TimeAxis {
  readonly #source: TimeSource;
  readonly #strategy: TimeScaleStrategy;
  readonly #initialBarSpacing: number;
  readonly #rightOffsetBars: number;
  readonly #rightPadding: number;
  readonly #minBarSpacing: number;
  readonly #maxBarSpacing: number;
  #width: number;
  #pixelsPerUnit = 1;
  /**
   * Domain value at the end of the plot before its padding; with an offset it can lie past the
   * last bar.
   */
  #rightDomain = 0;
  /**
   * Above zero and finite, since it is a divisor.
   */
  #baseInterval = 1;
  /** All bars are in view, and nothing has moved since. */
  #isFitted = false;

  constructor(options: TimeScaleOptions) {
    this.#source = options.source;
    this.#strategy = options.strategy;
    this.#initialBarSpacing = options.barSpacing ?? 7;
    this.#rightOffsetBars = options.rightOffsetBars ?? 3;
    this.#rightPadding = options.rightPadding ?? 8;
    this.#minBarSpacing = options.minBarSpacing ?? 0.05;
    this.#maxBarSpacing = options.maxBarSpacing ?? 100;
    this.#width = Math.max(1, options.width);
    // Reads source, strategy, limits and offset, so it comes after them all.
    this.#begin();
  }

  get mode(): TimeScaleStrategy['mode'] {
    return this.#strategy.mode;
  }
  get barSpacing(): number {
    return this.#pixelsPerUnit * this.#baseInterval;
  }
  get visibleRange(): LogicalRange {
    if (this.#source.length === 0) return { from: 0, to: 0 };
    // Either may be NaN when the strategy has no bar position for that edge, and the range is NaN
    // with it.
    const one = this.coordinateToLogical(0);
    const two = this.coordinateToLogical(this.#edge);
    return { from: Math.min(one, two), to: Math.max(one, two) };
  }
  get visibleTimeRange(): TimeRange | undefined {
    const one = this.coordinateToTime(0);
    const two = this.coordinateToTime(this.#edge);
    if (this.#source.length === 0 || one === undefined || two === undefined) return undefined;
    return { from: Math.min(one, two), to: Math.max(one, two) };
  }

  /** The same bars go on filling the plot. An empty axis keeps the spacing that it began with. */
  setWidth(width: number): void {
    const next = Math.max(1, width);
    if (next === this.#width) return;
    if (this.#isFitted) {
      // Set first: fitContent takes the room from the new width.
      this.#width = next;
      this.fitContent();
      return;
    }
    // Scaling the spacing by the room keeps the number of bars in view: 8 pixels at 800 become 4
    // at 400. The spacing limits may still change that number.
    const [before, after] = [this.#edge, next - this.#rightPadding];
    if (before > 0 && after > 0 && this.#source.length > 0)
      this.#setBarSpacing((this.barSpacing * after) / before);
    this.#width = next;
  }

  fitContent(): void {
    this.#measureInterval();
    const { length } = this.#source;
    const first = length > 0 ? this.#strategy.domainAtLogical(0, this.#source) : undefined;
    const last = length > 0 ? this.#strategy.domainAtLogical(length - 1, this.#source) : undefined;
    const span =
      first === undefined || last === undefined
        ? 0
        : last - first + this.#rightOffsetBars * this.#baseInterval;
    // 100 logical bars with an offset of 3 span 102 units, so 800 pixels give about 7.84 a bar. A
    // span of 0, as with no bars, falls back to the initial spacing.
    this.#setBarSpacing(span > 0 ? (this.#room * this.#baseInterval) / span : this.#initialBarSpacing);
    this.scrollToRightEdge();
    // After scrollToRightEdge, which clears the flag.
    this.#isFitted = true;
  }

  /** After new data. Bars keep their width in pixels; the caller moves the view. */
  dataChanged(previousLength: number, recalculateBaseInterval = false): void {
    this.#isFitted = false;
    // Below two bars the interval was the default of 1, so the second bar calls for a measurement.
    // After that this method measures only on request.
    if (!recalculateBaseInterval && !(previousLength < 2 && this.#source.length >= 2)) return;
    // Read before measuring: the getter multiplies by #baseInterval, which is about to change.
    const { barSpacing } = this;
    this.#measureInterval();
    this.#setBarSpacing(barSpacing);
  }

  isAtRightEdge(toleranceBars = 0.25): boolean {
    return Math.abs(this.#rightDomain - this.#latestDomain()) <= this.#baseInterval * toleranceBars;
  }
  scrollToRightEdge(): void {
    this.#isFitted = false;
    this.#rightDomain = this.#latestDomain();
  }

  /** False when there is no such range on the axis. */
  setVisibleTimeRange({ from, to }: TimeRange): boolean {
    if (!(isUnixTimestampMs(from) && isUnixTimestampMs(to) && from < to))
      throw new RangeError('TimeScale visible time range must contain ordered Unix millisecond timestamps');
    return this.#show(
      this.#strategy.domainAtTime(from, this.#source),
      this.#strategy.domainAtTime(to, this.#source),
    );
  }
  setVisibleLogicalRange({ from, to }: LogicalRange): boolean {
    if (!(Number.isFinite(from) && Number.isFinite(to) && from < to))
      throw new RangeError('TimeScale visible logical range must contain ordered finite bounds');
    return this.#show(
      this.#strategy.domainAtLogical(from, this.#source),
      this.#strategy.domainAtLogical(to, this.#source),
    );
  }

  logicalToCoordinate(logical: number): number {
    const domain = this.#strategy.domainAtLogical(logical, this.#source);
    return domain === undefined ? Number.NaN : this.#toX(domain);
  }
  readSlots({ from, to }: IndexRange, places: Float64Array, times: Float64Array): void {
    // A bar's index is its domain value in logical mode, so places are even steps: with 8 pixels a
    // unit they are start, start + 8, start + 16. In the other modes each bar is looked up.
    const isLogical = this.#strategy.mode === 'logical';
    const start = this.#toX(from);
    const unit = this.#pixelsPerUnit;
    const length = to - from + 1;
    for (let at = 0; at < length; at++)
      places[at] = isLogical ? start + at * unit : this.logicalToCoordinate(from + at);
    this.#source.copyTimes(from, to + 1, times);
  }
  coordinateToLogical(x: number): number {
    return this.#strategy.logicalAtDomain(this.#toDomain(x), this.#source) ?? Number.NaN;
  }
  logicalToTime(logical: number): number | undefined {
    const domain = this.#strategy.domainAtLogical(logical, this.#source);
    return domain === undefined ? undefined : this.#strategy.timeAtDomain(domain, this.#source);
  }
  timeToLogical(time: number): number | undefined {
    const domain = this.#strategy.domainAtTime(time, this.#source);
    return domain === undefined ? undefined : this.#strategy.logicalAtDomain(domain, this.#source);
  }
  timeToCoordinate(time: number): number | undefined {
    const domain = this.#strategy.domainAtTime(time, this.#source);
    return domain === undefined ? undefined : this.#toX(domain);
  }
  coordinateToTime(x: number): number | undefined {
    return this.#strategy.timeAtDomain(this.#toDomain(x), this.#source);
  }
  containsTime(time: number): boolean {
    const index = this.#source.findIndexAtOrAfter(time);
    return index < this.#source.length && this.#source.timeAt(index) === time;
  }

  restoreTimeCoordinate(time: number, x: number): void {
    const domain = this.#strategy.domainAtTime(time, this.#source);
    if (domain === undefined) return;
    this.#isFitted = false;
    // #toX solved for the right edge, so the time lands on `x` again even after bars were put in
    // before it.
    this.#rightDomain = domain + (this.#edge - x) / this.#pixelsPerUnit;
  }
  /** To the right shows earlier bars. */
  panByPixels(deltaX: number): void {
    this.#isFitted = false;
    this.#rightDomain -= deltaX / this.#pixelsPerUnit;
  }
  /** What lies at `x` stays there. */
  zoomAt(x: number, factor: number): void {
    const next = this.#clampSpacing(this.barSpacing * factor);
    // At a limit nothing moves, and a fitted axis stays fitted.
    if (!Number.isFinite(factor) || next === this.barSpacing) return;
    this.#isFitted = false;
    // Taken under the old scale; after the next line the same `x` would mean another domain value.
    const domain = this.#toDomain(x);
    this.#pixelsPerUnit = next / this.#baseInterval;
    this.#rightDomain = domain + (this.#edge - x) / this.#pixelsPerUnit;
  }

  get #edge(): number {
    return this.#width - this.#rightPadding;
  }
  /**
   * At least one pixel, so that a plot narrower than its padding still gives a positive spacing.
   */
  get #room(): number {
    return Math.max(1, this.#edge);
  }
  #toX(domain: number): number {
    return this.#edge - (this.#rightDomain - domain) * this.#pixelsPerUnit;
  }
  #toDomain(x: number): number {
    return this.#rightDomain - (this.#edge - x) / this.#pixelsPerUnit;
  }
  #begin(): void {
    this.#measureInterval();
    this.#setBarSpacing(this.#initialBarSpacing);
    this.scrollToRightEdge();
  }
  #show(from: number | undefined, to: number | undefined): boolean {
    // `!(to > from)` also turns away NaN. Nothing is touched before this, so on false the view
    // stays as it was.
    if (this.#source.length === 0 || from === undefined || to === undefined || !(to > from)) return false;
    this.#isFitted = false;
    // When the limits change this spacing, `to` still stands at the edge and the start gives way.
    this.#setBarSpacing((this.#room * this.#baseInterval) / (to - from));
    this.#rightDomain = to;
    return true;
  }
  #measureInterval(): void {
    const interval = this.#strategy.baseDomainInterval(this.#source);
    // Bars in one place, or a value that isn't finite, would otherwise lead to a division by zero
    // or NaN.
    this.#baseInterval = Number.isFinite(interval) && interval > 0 ? interval : 1;
  }
  #clampSpacing(spacing: number): number {
    return clamp(spacing, this.#minBarSpacing, this.#maxBarSpacing);
  }
  #setBarSpacing(spacing: number): void {
    this.#pixelsPerUnit = this.#clampSpacing(spacing) / this.#baseInterval;
  }
  /**
   * Offset included: with the last bar at 99 and 3 bars of room it is 102. An empty axis rests at
   * the offset alone.
   */
  #latestDomain(): number {
    const { length } = this.#source;
    const last = length > 0 ? this.#strategy.domainAtLogical(length - 1, this.#source) : 0;
    return (last ?? 0) + this.#rightOffsetBars * this.#baseInterval;
  }
}
