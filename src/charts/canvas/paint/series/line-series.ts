/*
 * Draws lines through values of a store's bars: the closes, the closes over a filled area, or a
 * moving average. The points are collected in runs that end at missing values, so a gap stays open
 * in both line and fill. The average has no times of its own: it is read by the store's bar index
 * and may be shorter than the store.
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
import type { SimpleMovingAverage } from '../../studies/simple-moving-average';
import { resolveSeriesColor } from '../colors';
import { collectStorePointRuns, fillRuns, strokeRuns, strokeStoreLine } from './store-line';
import { storeIndexRange, visibleValueRange } from './visible-bars';

type LineOptions = {
  store: CandlestickStore;
  color: ColorSource;
  lineWidth?: number;
  autoscale?: boolean;
  lineDash?: readonly number[];
  smoothFactor?: number;
};

export class CloseLineSeriesRenderer implements SeriesRenderer {
  readonly autoscale: boolean;
  readonly #options: LineOptions & { lineWidth: number };

  constructor(options: LineOptions) {
    this.autoscale = options.autoscale ?? true;
    // The width is set after the spread, so an option that is present but undefined also gets the
    // default.
    this.#options = { ...options, lineWidth: options.lineWidth ?? 1.5 };
  }

  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    const { store } = this.#options;
    return visibleValueRange(store, indexRange, timeScale, (from, to) => store.priceRange(from, to));
  }
  draw(scope: SeriesDrawContext): void {
    const { store } = this.#options;
    strokeStoreLine(scope, store, (index) => store.closeAt(index), this.#options);
  }
}

/** A line over a filled ground. */
export class AreaSeriesRenderer extends CloseLineSeriesRenderer {
  /**
   * Private fields belong to their class: the base keeps its own options under the same name, and
   * its price range still reads those.
   */
  readonly #options: LineOptions & { fillColor: ColorSource };

  constructor(options: LineOptions & { fillColor: ColorSource }) {
    super(options);
    this.#options = options;
  }

  override draw(scope: SeriesDrawContext): void {
    const { store, fillColor, smoothFactor = 0 } = this.#options;
    // Collected once, so that fill and line follow the same points.
    const runs = collectStorePointRuns(scope, store, (index) => store.closeAt(index));
    const { top, height } = scope.priceScale.usableBand();
    // The fill comes first, or it would cover the inner half of the line.
    fillRuns(scope.context, runs, resolveSeriesColor(fillColor), top + height, smoothFactor);
    strokeRuns(scope, runs, { lineWidth: 1.5, ...this.#options });
  }
}

type AverageOptions = Omit<LineOptions, 'autoscale'> & {
  lineWidth: number;
  movingAverage: SimpleMovingAverage;
};

/** The chart's built-in average over the primary series. */
export class MovingAverageSeriesRenderer implements SeriesRenderer {
  readonly autoscale = true;
  readonly #options: AverageOptions;

  constructor(options: AverageOptions) {
    this.#options = options;
  }

  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    const { movingAverage, store } = this.#options;
    const range = storeIndexRange(store, indexRange, timeScale);
    // With bars 100 to 119 in view and 110 averages, the last index is 109. An empty average gives
    // -1 and therefore no range.
    const last = Math.min(range?.to ?? -1, movingAverage.length - 1);
    return range && range.from <= last ? movingAverage.priceRange(range.from, last) : undefined;
  }
  draw(scope: SeriesDrawContext): void {
    const { movingAverage, store } = this.#options;
    const last = movingAverage.length - 1;
    // The limit stops the line at the last average, even where the store has more bars.
    strokeStoreLine(scope, store, (index) => movingAverage.valueAt(index), this.#options, last);
  }
}
