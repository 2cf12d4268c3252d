import type { BarSpace, VisibleRange } from '../bar';

const DEFAULT_BAR_SPACE = 10;
export const DEFAULT_OFFSET_RIGHT_DISTANCE = 80;
const BAR_GAP_RATIO = 0.2;

/** Width of a candle's body. Odd where there is room, so that the wick stands in its middle. */
export function bodyWidth(barSpace: number): number {
  const ratio = 1 - (BAR_GAP_RATIO * Math.atan(Math.max(4, barSpace) - 4)) / (Math.PI / 2);
  let width = Math.min(Math.floor(barSpace * ratio), Math.floor(barSpace));
  if (width % 2 === 0 && width + 2 >= barSpace) width--;
  return Math.max(1, width);
}

const roundHalfUp = (value: number) => Math.floor(value + 0.5);

/**
 * Which bars stand where. Bars have slots of one width side by side; the right side of the last slot lies
 * `rightSpace` slots left of the area's right edge, beyond it when negative.
 */
export class Viewport {
  /** Of the main area, in pixels. */
  width = 0;
  #barSpace = DEFAULT_BAR_SPACE;
  #body = bodyWidth(DEFAULT_BAR_SPACE);
  rightSpace = DEFAULT_OFFSET_RIGHT_DISTANCE / DEFAULT_BAR_SPACE;
  /** What bounds the scrolling: bars that stay in view at either edge, or the widest empty spaces. */
  limitedBy: 'bar_count' | 'distance' = 'bar_count';
  readonly minVisibleBarCount = { left: 2, right: 2 };
  readonly maxOffsetDistance = { left: 50, right: 50 };

  get barSpace(): number {
    return this.#barSpace;
  }

  set barSpace(value: number) {
    this.#barSpace = value;
    this.#body = bodyWidth(value);
  }

  getBarSpace(): BarSpace {
    return { bar: this.#barSpace, gapBar: this.#body, halfGapBar: Math.floor(this.#body / 2) };
  }

  /** The centre of a slot; also between slots and beyond the bars. */
  centreOf(index: number, count: number): number {
    return this.width - (count - index + this.rightSpace - 0.5) * this.#barSpace;
  }

  floatIndexAt(x: number, count: number): number {
    return count + this.rightSpace - (this.width - x) / this.#barSpace - 0.5;
  }

  /** The slot that holds x. */
  indexAt(x: number, count: number): number {
    return Math.floor(count + this.rightSpace - (this.width - x) / this.#barSpace);
  }

  /** Keeps the scroll position within its limits, and tells what is then on screen. */
  adjust(count: number): VisibleRange {
    const slots = this.width / this.#barSpace;
    const { left, right } = this.#leastBars();
    this.rightSpace = Math.min(this.rightSpace, slots - Math.min(left, count));
    this.rightSpace = Math.max(this.rightSpace, -count + Math.min(right, count));
    const realTo = roundHalfUp(this.rightSpace + count + 0.5);
    const to = Math.min(realTo, count);
    const from = Math.max(roundHalfUp(to - slots) - 1, 0);
    const realFrom = this.rightSpace > 0 ? roundHalfUp(count + this.rightSpace - slots) - 1 : from;
    return { from, to, realFrom, realTo };
  }

  #leastBars() {
    if (this.limitedBy === 'bar_count') return this.minVisibleBarCount;
    const { left, right } = this.maxOffsetDistance;
    return {
      left: Math.max(0, (this.width - right) / this.#barSpace),
      right: Math.max(0, (this.width - left) / this.#barSpace),
    };
  }
}
