import type {
  BarReader,
  Column,
  Columns,
  IndexRange,
  PriceRange,
  SeriesDrawContext,
  SeriesRenderer,
  StudyPlot,
  TimeAxis,
} from '../contract';
import { resolveSeriesColor } from '../paint/colors';
import { ColumnsRenderer } from '../paint/series/column-series';
import { collectStorePointRuns, resolveSmooth, strokeStoreLine } from '../paint/series/store-line';
import { joinRanges, visibleValueRange } from '../paint/series/visible-bars';
import type { CandlestickStore } from '../store/candlestick-store';
import type { ResolvedPlotStyle } from './plot-styles';

const NO_VALUES: Column = new Float64Array(0);

/** What a study has calculated, as one of the chart's series. */
export interface StudySeriesRenderer extends SeriesRenderer {
  /** Nothing is shown without an output. */
  show(output: Columns | undefined): void;
}

const columnIn = (output: Columns | undefined, name: string | undefined): Column =>
  (name === undefined ? undefined : output?.[name]) ?? NO_VALUES;

function rangeOf(column: Column, from: number, to: number): PriceRange | undefined {
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  for (let index = from; index <= to && index < column.length; index++) {
    const value = column[index] as number;
    if (!Number.isFinite(value)) continue;
    if (value < min) min = value;
    if (value > max) max = value;
  }
  return min <= max ? { min, max } : undefined;
}

export class StudyLineSeriesRenderer implements StudySeriesRenderer {
  readonly autoscale = true;
  readonly #store: BarReader;
  readonly #plot: StudyPlot;
  readonly #style: ResolvedPlotStyle;
  #values = NO_VALUES;

  constructor(store: BarReader, plot: StudyPlot, style: ResolvedPlotStyle) {
    this.#store = store;
    this.#plot = plot;
    this.#style = style;
  }

  show(output: Columns | undefined): void {
    this.#values = columnIn(output, this.#plot.columns[0]);
  }
  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    return visibleValueRange(this.#store, indexRange, timeScale, (from, to) =>
      rangeOf(this.#values, from, to),
    );
  }
  draw(scope: SeriesDrawContext): void {
    const { color, lineWidth, smooth } = this.#style;
    const stroke = { color, lineWidth, smoothFactor: resolveSmooth(smooth) };
    strokeStoreLine(scope, this.#store, (index) => this.#values[index], stroke, this.#values.length - 1);
  }
}

/** Columns on zero, in one colour above it and in another one below. */
export class StudyHistogramSeriesRenderer extends ColumnsRenderer implements StudySeriesRenderer {
  readonly #plot: StudyPlot;
  #values = NO_VALUES;

  constructor(store: CandlestickStore, plot: StudyPlot, style: ResolvedPlotStyle) {
    const { color, upColor = color, downColor = color } = style;
    super({ store, upColor, downColor });
    this.#plot = plot;
  }

  show(output: Columns | undefined): void {
    this.#values = columnIn(output, this.#plot.columns[0]);
  }
  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    return visibleValueRange(this.store, indexRange, timeScale, (from, to) => {
      const range = rangeOf(this.#values, from, to);
      return range && joinRanges({ min: 0, max: 0 }, range);
    });
  }
  protected valueAt(index: number): number {
    return this.#values[index] ?? Number.NaN;
  }
  protected valueRange(from: number, to: number): PriceRange | undefined {
    return rangeOf(this.#values, from, to);
  }
  protected isRising(_: number, value: number): boolean {
    return value >= 0;
  }
  protected levelOf({ priceScale, height }: SeriesDrawContext): number {
    return priceScale.mode === 'logarithmic' ? height : priceScale.priceToCoordinate(0);
  }
}

/** The ground between two of a study's columns. */
export class StudyFillSeriesRenderer implements StudySeriesRenderer {
  readonly autoscale = true;
  readonly #store: BarReader;
  readonly #plot: StudyPlot;
  readonly #style: ResolvedPlotStyle;
  #edges: readonly Column[] = [];

  constructor(store: BarReader, plot: StudyPlot, style: ResolvedPlotStyle) {
    this.#store = store;
    this.#plot = plot;
    this.#style = style;
  }

  show(output: Columns | undefined): void {
    this.#edges = this.#plot.columns.map((name) => columnIn(output, name));
  }
  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined {
    return visibleValueRange(this.#store, indexRange, timeScale, (from, to) =>
      this.#edges.map((edge) => rangeOf(edge, from, to)).reduce(joinRanges, undefined),
    );
  }
  draw(scope: SeriesDrawContext): void {
    const { context } = scope;
    const [upper = [], lower = []] = this.#edges.map((edge) =>
      collectStorePointRuns(scope, this.#store, (index) => edge[index], edge.length - 1).flat(),
    );
    const points = [...upper, ...lower.reverse()];
    if (points.length === 0) return;
    context.save();
    context.globalAlpha = this.#style.fillOpacity ?? 1;
    context.fillStyle = resolveSeriesColor(this.#style.color);
    context.beginPath();
    for (const { x, y } of points) context.lineTo(x, y);
    context.fill();
    context.restore();
  }
}
