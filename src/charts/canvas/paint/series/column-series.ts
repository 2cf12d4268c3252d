/*
 * Paints one column for each bar, from a common level to the bar's value. The abstract class does
 * the painting, and its subclasses answer what the value is, where the level lies and which of two
 * colours applies. One subclass stands its columns on zero and shows volumes or closes; the other
 * stands them on the pane's ground and colours them by change. When bars are narrower than a
 * pixel, one column for each pixel is drawn from the range of values instead of from single bars.
 */
import type {
  ColorSource,
  IndexRange,
  PriceRange,
  SeriesDrawContext,
  SeriesRenderer,
  TimeAxis,
} from '../../contract';
import type { CandlestickStore } from '../../store/candlestick-store';
import { resolveSeriesColor } from '../colors';
import { BarCanvas } from './bar-canvas';
import type { BarSeriesOptions } from './candlestick-series';
import { joinRanges, visibleValueRange } from './visible-bars';

const ZERO = { min: 0, max: 0 };

type ColumnColors = { upColor: ColorSource; downColor: ColorSource };

/** Columns from a level to each bar's value. */
export abstract class ColumnsRenderer implements SeriesRenderer {
  readonly autoscale: boolean;
  protected readonly store: CandlestickStore;
  readonly #colors: ColumnColors;
  readonly #barWidthRatio: number;

  constructor(options: BarSeriesOptions & ColumnColors) {
    this.store = options.store;
    this.autoscale = options.autoscale ?? true;
    this.#barWidthRatio = options.barWidthRatio ?? 0.72;
    this.#colors = options;
  }

  abstract priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined;
  /** NaN where there is no column. */
  protected abstract valueAt(index: number): number;
  /**
   * Used for dense painting, where one column stands for the bars from first to last. It must
   * describe the same values that the method above gives one by one.
   */
  protected abstract valueRange(from: number, to: number): PriceRange | undefined;
  protected abstract isRising(index: number, value: number): boolean;
  /** The place that all columns stand on, in the pane. */
  protected abstract levelOf(scope: SeriesDrawContext): number;

  draw(scope: SeriesDrawContext): void {
    const level = this.levelOf(scope);
    // Without a usable level no column has a foot, so the whole series is left out.
    if (!Number.isFinite(level)) return;
    const up = resolveSeriesColor(this.#colors.upColor);
    const down = resolveSeriesColor(this.#colors.downColor);
    BarCanvas.paint(scope, (canvas) => {
      // The level is already a place in the pane and needs just the step to device pixels, whereas
      // values go through the price scale first.
      const ground = canvas.toDeviceY(level);
      const draw = (index: number, left: number, width: number) => {
        const value = this.valueAt(index);
        if (Number.isNaN(value)) return;
        // The two heights may come in either order, so a negative value hangs below the ground. A
        // value right on the level still gets a column one pen high.
        canvas.fillBetween(
          this.isRising(index, value) ? up : down,
          left,
          width,
          ground,
          canvas.priceToY(value),
        );
      };
      if (!canvas.isDense) {
        canvas.forEachBar(this.store, this.#barWidthRatio, ({ index, left, width }) =>
          draw(index, left, width),
        );
        return;
      }
      // Of all bars on a pixel the one that reaches furthest covers the others.
      canvas.forEachColumn(this.store, (x, from, to) => {
        const range = this.valueRange(from, to);
        if (!range) return;
        // A range of -5 to 3 gives -5, as 3 is less than 5; a range of 2 to 8 gives 8. On a tie
        // the positive value wins.
        const value = range.max >= -range.min ? range.max : range.min;
        // The colour is asked for the last bar on the pixel, even if the value came from another
        // one.
        canvas.fillBetween(this.isRising(to, value) ? up : down, x, 1, ground, canvas.priceToY(value));
      });
    });
  }
}

export type ValueSource = 'close' | 'volume';

/** Columns on zero: volumes, in the colour of their bar, or values above and below it. */
export class HistogramSeriesRenderer extends ColumnsRenderer {
  readonly #isVolume: boolean;

  constructor(options: BarSeriesOptions & ColumnColors & { valueSource?: ValueSource }) {
    super(options);
    this.#isVolume = options.valueSource === 'volume';
  }

  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    const { store } = this;
    return visibleValueRange(store, indexRange, timeScale, (from, to) => {
      // Without any volumes this still gives zero as the range, while closes that have no range
      // give none, so zero alone does not set the scale for them.
      if (this.#isVolume) return joinRanges(ZERO, store.volumeRange(from, to));
      const range = store.closeRange(from, to);
      return range && joinRanges(ZERO, range);
    });
  }
  protected valueAt(index: number): number {
    // A missing volume becomes NaN, which the painting skips.
    return this.#isVolume ? (this.store.volumeAt(index) ?? Number.NaN) : this.store.closeAt(index);
  }
  protected valueRange(from: number, to: number): PriceRange | undefined {
    return this.#isVolume ? this.store.volumeRange(from, to) : this.store.closeRange(from, to);
  }
  protected isRising(index: number, value: number): boolean {
    // The comparison is negated so that an unchanged bar, or one with a NaN price, counts as
    // rising.
    return this.#isVolume ? !(this.store.closeAt(index) < this.store.openAt(index)) : value >= 0;
  }
  /** A logarithmic scale has no zero: there the columns stand on the pane's ground. */
  protected levelOf({ priceScale, height }: SeriesDrawContext): number {
    return priceScale.mode === 'logarithmic' ? height : priceScale.priceToCoordinate(0);
  }
}

/** Columns from the pane's ground to each close, in the colour of the change since the bar before. */
export class ColumnSeriesRenderer extends ColumnsRenderer {
  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    // Zero is not joined in here: these columns stand on the pane's edge, not on a price.
    return visibleValueRange(this.store, indexRange, timeScale, (from, to) =>
      this.store.closeRange(from, to),
    );
  }
  protected valueAt(index: number): number {
    return this.store.closeAt(index);
  }
  protected valueRange(from: number, to: number): PriceRange | undefined {
    return this.store.closeRange(from, to);
  }
  protected isRising(index: number): boolean {
    // The first bar, and one after a gap, is compared with its own open. For closes of 10, 12, 12
    // and 11 the second and third rise, since equal counts as rising, and the fourth falls.
    const before = index > 0 ? this.store.closeAt(index - 1) : Number.NaN;
    const reference = Number.isNaN(before) ? this.store.openAt(index) : before;
    return this.store.closeAt(index) >= reference;
  }
  protected levelOf({ height }: SeriesDrawContext): number {
    return height;
  }
}
