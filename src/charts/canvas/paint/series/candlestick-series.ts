/*
 * Paints bars of open, high, low and close in three styles: filled candles, hollow candles and
 * strokes with ticks. The shared base class opens a painting in device pixels and picks one of two
 * ways. Where several bars fall on one pixel it draws one vertical stroke for each pixel itself;
 * otherwise it hands the canvas to the subclass, which places its rectangles bar by bar. A bar
 * whose open is NaN is a gap and is skipped in the bar by bar way.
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
import { resolveDirectionColor, resolveSeriesColor } from '../colors';
import { BarCanvas } from './bar-canvas';
import { visibleValueRange } from './visible-bars';

export type CandlestickColors = {
  upColor: ColorSource;
  downColor: ColorSource;
  /** As the body when absent, and so the wicks. */
  upBorderColor?: ColorSource;
  downBorderColor?: ColorSource;
  upWickColor?: ColorSource;
  downWickColor?: ColorSource;
};

export type BarSeriesOptions = {
  store: CandlestickStore;
  /** Share of the bar spacing that a body fills. */
  barWidthRatio?: number;
  autoscale?: boolean;
};

/**
 * Colours already resolved to strings, so that they can be compared and filled without resolving
 * them again for each bar.
 */
type Look = { body: string; border: string; wick: string };

/** The common part of all series that show open, high, low and close. */
abstract class OhlcSeriesRenderer implements SeriesRenderer {
  readonly autoscale: boolean;
  protected readonly store: CandlestickStore;
  protected readonly colors: CandlestickColors;
  protected readonly barWidthRatio: number;

  constructor(options: BarSeriesOptions & CandlestickColors) {
    this.store = options.store;
    this.autoscale = options.autoscale ?? true;
    this.barWidthRatio = options.barWidthRatio ?? 0.72;
    // This keeps the caller's object, not a copy: a colour replaced in it shows at the next
    // painting, while the fields above are read once.
    this.colors = options;
  }

  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    return visibleValueRange(this.store, indexRange, timeScale, (from, to) =>
      this.store.priceRange(from, to),
    );
  }

  draw(scope: SeriesDrawContext): void {
    BarCanvas.paint(scope, (canvas) => {
      // A spacing of 0.4 at a pixel ratio of 2 gives 0.8 device pixels for a bar, which is dense;
      // a spacing of 0.5 gives 1 and is not.
      if (canvas.isDense) this.#drawColumns(canvas);
      else this.drawBars(canvas);
    });
  }

  protected abstract drawBars(canvas: BarCanvas): void;

  /** From the highest to the lowest price of all bars on a pixel, in the colour of their way from open to close. */
  #drawColumns(canvas: BarCanvas): void {
    const { store } = this;
    const up = resolveSeriesColor(this.colors.upColor);
    const down = resolveSeriesColor(this.colors.downColor);
    canvas.forEachColumn(store, (x, from, to) => {
      const range = store.priceRange(from, to);
      if (!range) return;
      // The first bar's open is compared with the last bar's close. From 100 to 98 is down; equal
      // prices, or a NaN on either side, count as up.
      const color = store.closeAt(to) < store.openAt(from) ? down : up;
      canvas.fillBetween(color, x, 1, canvas.priceToY(range.max), canvas.priceToY(range.min));
    });
  }
}

export class CandlestickSeriesRenderer extends OhlcSeriesRenderer {
  protected drawBars(canvas: BarCanvas): void {
    const { store, colors } = this;
    const { upColor, downColor } = colors;
    // Absent border and wick colours take the body's source and so resolve alongside it. An equal
    // body and border then need a single fill below.
    const look = (body: ColorSource, border: ColorSource = body, wick: ColorSource = body): Look => ({
      body: resolveSeriesColor(body),
      border: resolveSeriesColor(border),
      wick: resolveSeriesColor(wick),
    });
    const rising = look(upColor, colors.upBorderColor, colors.upWickColor);
    const falling = look(downColor, colors.downBorderColor, colors.downWickColor);
    const { pen } = canvas;
    canvas.forEachBar(store, this.barWidthRatio, ({ index, left, width, center }) => {
      const open = store.openAt(index);
      if (Number.isNaN(open)) return;
      const close = store.closeAt(index);
      const { body, border, wick } = close >= open ? rising : falling;
      // The wick runs through the whole bar and must come first, because the body is painted over
      // its middle.
      canvas.fillBetween(
        wick,
        center,
        pen,
        canvas.priceToY(store.highAt(index)),
        canvas.priceToY(store.lowAt(index)),
      );
      const one = canvas.priceToY(open);
      const two = canvas.priceToY(close);
      // The border is a full rectangle, not a frame; the body goes on top of it, one pen further
      // in on each side.
      canvas.fillBetween(border, left, width, one, two);
      // With the open at 110, the close at 100 and a pen of 1, the inside is 8 high and starts at
      // 101. At 2 high or less nothing is left inside, and the border colour fills the bar alone.
      const height = Math.abs(one - two) - 2 * pen;
      if (body !== border && height > 0 && width > 2 * pen)
        canvas.fill(body, left + pen, Math.min(one, two) + pen, width - 2 * pen, height);
    });
  }
}

/** A rising bar shows only its frame, with its wick above and below; a falling one is full. */
export class HollowCandlestickSeriesRenderer extends OhlcSeriesRenderer {
  protected drawBars(canvas: BarCanvas): void {
    const { store, colors } = this;
    const { pen } = canvas;
    canvas.forEachBar(store, this.barWidthRatio, ({ index, left, width, center }) => {
      const open = store.openAt(index);
      if (Number.isNaN(open)) return;
      const close = store.closeAt(index);
      const color = resolveDirectionColor(open, close, colors.upColor, colors.downColor);
      const [one, two] = [canvas.priceToY(open), canvas.priceToY(close)];
      const top = Math.min(one, two);
      // Equal open and close still give a body one pen high, and the lower wick starts beneath
      // that height.
      const height = Math.max(pen, Math.abs(one - two));
      const high = canvas.priceToY(store.highAt(index));
      const low = canvas.priceToY(store.lowAt(index));
      // The wick is painted in two parts, since one stroke would show through the hollow body.
      // With high 80, body 100 to 120 and low 130, the parts are 80 to 100 and 120 to 130.
      if (high < top) canvas.fill(color, center, high, pen, top - high);
      if (low > top + height) canvas.fill(color, center, top + height, pen, low - top - height);
      // Falling bars are full, and so are bars too small to leave a hole between two pens.
      if (close < open || height <= 2 * pen || width <= 2 * pen) {
        canvas.fill(color, left, top, width, height);
        return;
      }
      // Four sides make the frame. The upright ones start below the top side and end above the
      // bottom one, so no corner is painted twice, which would show with a translucent colour.
      canvas.fill(color, left, top, width, pen);
      canvas.fill(color, left, top + height - pen, width, pen);
      canvas.fill(color, left, top + pen, pen, height - 2 * pen);
      canvas.fill(color, left + width - pen, top + pen, pen, height - 2 * pen);
    });
  }
}

/** A stroke from high to low, with the open to its left and the close to its right. */
export class BarSeriesRenderer extends OhlcSeriesRenderer {
  protected drawBars(canvas: BarCanvas): void {
    const { store, colors } = this;
    const { pen } = canvas;
    canvas.forEachBar(store, 0.56, ({ index, width, center }) => {
      const open = store.openAt(index);
      if (Number.isNaN(open)) return;
      const close = store.closeAt(index);
      const color = resolveDirectionColor(open, close, colors.upColor, colors.downColor);
      // With a width of 9 and a pen of 1 each tick is 4 long. The lower bound keeps ticks visible
      // when bars are narrow.
      const tick = Math.max(canvas.penWidth(2), (width - pen) / 2);
      canvas.fillBetween(
        color,
        center,
        pen,
        canvas.priceToY(store.highAt(index)),
        canvas.priceToY(store.lowAt(index)),
      );
      // The open's tick ends where the stroke begins, and the close's starts one pen after it, so
      // neither overlaps the stroke.
      canvas.fill(color, center - tick, canvas.priceToY(open), tick, pen);
      canvas.fill(color, center + pen, canvas.priceToY(close), tick, pen);
    });
  }
}
