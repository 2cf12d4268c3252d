/**
 * What the parts of the canvas chart know of each other. Types only.
 *
 * The ground, which `chart-core.ts` puts together:
 *   store/    bars in columns, changes to them, transactions
 *   time/     the time axis, its calendars
 *   scales/   price scales
 *   model/    which panes, scales and series there are
 *   scene/    where they stand, and how pages add and remove them
 *   theme/    colours and fonts
 *   paint/    series, axes, badges, the frame
 *
 * What stands on it, put together by `canvas-chart.ts`:
 *   formats/  numbers as texts, tick bases
 *   ticks/    tick spans, extents on whole ticks, the labels of both axes
 *   studies/  registry, built-in studies, the host that runs them on a chart
 *   input/    pointer, wheel, keys, gestures; view and crosshair events
 *   marks/    icons at bars
 *   layers/   painted layers of pages and plug-ins
 *   drawings/ plugins/ state/
 *
 * financial/ is a chart with a source of its bars.
 */

import type { DevicePixels } from '@/charts/surface/device-pixels';

// Bars

/** `time` in Unix milliseconds, here and everywhere in this chart. */
export type PricedBar = {
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  volume?: number;
};
/** Keeps a place on the time axis. */
type WhitespaceBar = { time: number };
export type Bar = PricedBar | WhitespaceBar;
/** Without a value it is a gap in the line. */
export type LinePoint = { time: number; value?: number };

/** The bars of one series, read by index. The prices of a whitespace bar are NaN. */
export interface BarReader {
  readonly length: number;
  timeAt(index: number): number;
  openAt(index: number): number;
  highAt(index: number): number;
  lowAt(index: number): number;
  closeAt(index: number): number;
  volumeAt(index: number): number | undefined;
  barAt(index: number): Bar;
  /** From `from` up to, but not including, `to`: for whoever reads many. */
  copyTimes(from: number, to: number, target: Float64Array): void;
  /** `length` when there is none. */
  findIndexAtOrAfter(time: number): number;
  /** -1 when there is none. */
  findIndexAtOrBefore(time: number): number;
}

// Ranges

export type PriceRange = { min: number; max: number };
/** Bar indices with fractions; 0 is the first bar. */
export type LogicalRange = { from: number; to: number };
export type TimeRange = { from: number; to: number };
/** Whole indices, both included. */
export type IndexRange = { from: number; to: number };

// Scales

export type PriceScaleMode = 'linear' | 'logarithmic' | 'percentage' | 'indexed-to-100';
/** 'auto-only' always fits its series; nobody drags it. */
export type PriceScaleInteraction = 'free' | 'auto-only';
export type PriceScalePosition = 'left' | 'right' | 'overlay';
/** Shares of the pane's height that stay free. */
export type ScaleMargins = { top: number; bottom: number };
export type PriceFormatter = { format(value: number): string };

export type PriceFormatOptions = {
  formatter?: PriceFormatter;
  minMove?: number;
  precision?: number;
  useGrouping?: boolean;
};
export type PriceScaleOptions = PriceFormatOptions & {
  baseValue?: number;
  topPaddingRatio?: number;
  bottomPaddingRatio?: number;
  scaleMargins?: Partial<ScaleMargins>;
  interaction?: PriceScaleInteraction;
  /** Shown instead of what would fit the series. */
  visibleRange?: PriceRange;
};

/** From prices to places in a pane: y counts from the pane's top. `scales/price-scale.ts` is it. */
export interface PriceAxis {
  readonly mode: PriceScaleMode;
  readonly interaction: PriceScaleInteraction;
  readonly autoScale: boolean;
  readonly height: number;
  readonly scaleMargins: ScaleMargins;
  readonly visibleRange: PriceRange;
  readonly allowsAxisDrag: boolean;
  readonly allowsVerticalPan: boolean;
  /** The part of the pane between the margins. */
  usableBand(): { top: number; height: number };
  priceToCoordinate(price: number): number;
  coordinateToPrice(y: number): number;
  /** What the axis says: the price, or its per cent or index value. */
  priceToDisplayValue(price: number): number;
  displayValueToPrice(value: number): number;
  coordinateToDisplayValue(y: number): number;
  /** Widens the extent to this range without leaving automatic scaling. */
  alignAutoscaleExtent(range: PriceRange): void;
  zoomAtCoordinate(y: number, factor: number): void;
  panByPixels(deltaY: number): void;
}

/** The times of the axis, one for each slot. */
export interface TimeSource {
  readonly length: number;
  /** Another number when the axis has other times. */
  readonly revision: number;
  timeAt(index: number): number;
  /** From `from` up to, but not including, `to`. */
  copyTimes(from: number, to: number, target: Float64Array): void;
  findIndexAtOrAfter(time: number): number;
}

/** From times to places in the plot: x counts from the plot's left edge. `time/time-scale.ts` is it. */
export interface TimeAxis {
  readonly barSpacing: number;
  readonly visibleRange: LogicalRange;
  readonly visibleTimeRange: TimeRange | undefined;
  isAtRightEdge(toleranceBars?: number): boolean;
  logicalToCoordinate(logical: number): number;
  /** Places and times of all slots of a range: for whoever needs many. */
  readSlots(range: IndexRange, places: Float64Array, times: Float64Array): void;
  coordinateToLogical(x: number): number;
  logicalToTime(logical: number): number | undefined;
  timeToLogical(time: number): number | undefined;
  timeToCoordinate(time: number): number | undefined;
  coordinateToTime(x: number): number | undefined;
  containsTime(time: number): boolean;
  panByPixels(deltaX: number): void;
  zoomAt(x: number, factor: number): void;
}

// Panes, and what stands in them

export type PriceScaleView = {
  readonly id: string;
  readonly paneId: string;
  readonly position: PriceScalePosition;
  readonly isDestroyed: boolean;
};
export type SeriesView = {
  readonly id: string;
  readonly paneId: string;
  readonly priceScaleId: string;
  readonly implementation: SeriesRenderer;
  readonly isDestroyed: boolean;
};
export type PaneView = {
  readonly id: string;
  /** The first one is the pane's own. */
  readonly priceScales: readonly PriceScaleView[];
  /** The first one is painted first. */
  readonly series: readonly SeriesView[];
  readonly isDestroyed: boolean;
};

/** A pane's place on the chart: `top` counts from the chart's top. */
export type PaneLayout = {
  pane: PaneView;
  top: number;
  height: number;
  leftColumns: number;
  rightColumns: number;
};
/** Column 0 stands beside the plot. `left` counts from the chart's left edge. */
export type AxisColumn = { position: 'left' | 'right'; column: number; left: number };

// Painting

/** A function is asked at every painting, so that a series follows the theme. */
export type ColorSource = string | (() => string);

export type SeriesDrawContext = {
  /** Begins at the pane's top left corner and is cut at its edges. */
  context: CanvasRenderingContext2D;
  /** Of that context. */
  pixels: DevicePixels;
  width: number;
  height: number;
  /** Slots of the time axis, two beyond the view on each side. */
  indexRange: IndexRange;
  timeScale: TimeAxis;
  priceScale: PriceAxis;
};
export interface SeriesRenderer {
  /** False: its values don't count for the price scale. */
  readonly autoscale: boolean;
  priceRange(indexRange: IndexRange, timeScale: TimeAxis): PriceRange | undefined;
  draw(context: SeriesDrawContext): void;
}

export type ChartFonts = {
  fontFamily: string;
  fontSize: number;
  axis: string;
  label: string;
  compact: string;
  watermark: string;
};

type GridLines = { visible: boolean; color: string; lineStyle: LineStyle };
type CandleColors = { body: string; border: string; wick: string };
export type LineStyle = 'solid' | 'dashed' | 'dotted';

/** Plain colours, as canvases take them. One record for the life of a chart; a change of theme writes into it. */
export type ChartTheme = {
  surface: { chart: string; pane: string; overlay: string; mask: string };
  border: { standard: string };
  text: { primary: string; muted: string };
  grid: { horizontal: GridLines; vertical: GridLines };
  series: {
    up: CandleColors;
    down: CandleColors;
    line: string;
    area: string;
    bar: string;
    volumeUp: string;
    volumeDown: string;
    comparison: string[];
  };
  axis: {
    timeBackground: string;
    timeText: string;
    priceBackground: string;
    priceText: string;
    priceBorder: string;
    priceLabelText: string;
  };
  crosshair: { horizontalLine: string; verticalLine: string; labelBackground: string; labelText: string };
  marker: { latestPriceUp: string; latestPriceDown: string; latestPriceNeutral: string };
  study: { palette: string[] };
  drawing: { line: string; selected: string };
  status: { loadingText: string; emptyText: string; errorText: string; background: string };
};

// View and crosshair

export type CrosshairOptions = {
  visible: boolean;
  /** 'magnet' stands on the close of the bar. */
  mode: 'normal' | 'magnet';
};
export type VisibleRangeChange = {
  logicalRange: LogicalRange;
  timeRange?: TimeRange;
  /** The latest bar stands at the right edge. */
  atRealtime: boolean;
  reason: string;
  dataVersion: number;
};
/** `point` counts from the plot's left edge and the chart's top. A slot without a price has a time all the same. */
export type CrosshairChange =
  | { visible: false; reason: string }
  | {
      visible: true;
      reason: string;
      point: Point;
      logicalIndex?: number;
      time?: number;
      candlestick?: PricedBar;
      /** Of the built-in average. */
      movingAverage?: number;
    };

// Painted layers

export type Point = { x: number; y: number };
/** Under the series, over them, or on the layer of the crosshair. */
export type LayerName = 'underlay' | 'series' | 'interaction';

/** Places for whoever paints or hits on the plot: x from its left edge, y from its top; prices of the main pane. */
export type OverlayCoordinates = {
  /** Of the plot, with all panes. */
  width: number;
  height: number;
  timeAxisHeight: number;
  mainPaneTop: number;
  mainPaneHeight: number;
  barSpacing: number;
  theme: ChartTheme;
  timeToCoordinate(time: number): number | undefined;
  coordinateToTime(x: number): number | undefined;
  priceToCoordinate(price: number): number | undefined;
  coordinateToPrice(y: number): number | undefined;
};
export type OverlayScope = OverlayCoordinates & { context: CanvasRenderingContext2D };

export type OverlayHit = { cursor?: string; payload?: unknown };
export type OverlayPointerEvent = {
  phase: 'down' | 'move' | 'up' | 'cancel';
  point: Point;
  pointerId: number;
};
export type Overlay = {
  id: string;
  /** 'series' when absent. */
  layer?: LayerName;
  /** 0 when absent; lower is painted first. */
  zOrder?: number;
  draw(scope: OverlayScope): void;
  hitTest?(scope: OverlayCoordinates, point: Point): OverlayHit | undefined;
  /** With it the overlay takes the pointer that is pressed on it, until it is released. */
  onPointerEvent?(event: OverlayPointerEvent, scope: OverlayCoordinates): void;
};

export type PrimitiveLayer = Pick<Overlay, 'id' | 'layer' | 'zOrder' | 'draw' | 'hitTest'>;
/** What a page paints on a chart: one layer of its own, or those that `layers` gives. */
export type Primitive = {
  id: string;
  layer?: LayerName;
  zOrder?: number;
  attached?(context: { requestUpdate(layer?: LayerName): void }): void;
  detached?(): void;
  layers?(): readonly PrimitiveLayer[];
  draw?(scope: OverlayScope): void;
  hitTest?(scope: OverlayCoordinates, point: Point): OverlayHit | undefined;
  /** Prices that the main pane's scale must show. */
  autoscaleInfo?(): { price?: PriceRange } | undefined;
};

export type PluginError = {
  pluginId: string;
  stage: 'setup' | 'dispose' | 'render' | 'hit-test' | 'pointer';
  error: unknown;
};

// Studies

/** One value for each bar, NaN where there is none. */
export type Column = Float64Array;
export type Columns = Record<string, Column>;

export type StudyParameter = number | boolean | string;
export type StudyParameterSchema =
  | { kind: 'number'; default?: number; minimum?: number; maximum?: number; integer?: boolean }
  | { kind: 'boolean'; default?: boolean }
  | { kind: 'string'; default?: string; values?: string[] };

export type ShapeName = 'arrowUp' | 'arrowDown' | 'circle' | 'diamond' | 'square' | 'flag';
export type StudyPlotStyle = {
  color?: string;
  lineWidth?: number;
  upColor?: string;
  downColor?: string;
  visible?: boolean;
  smooth?: boolean | number;
  shape?: ShapeName;
  fillOpacity?: number;
};
export type StudyPlot = {
  id: string;
  kind: 'line' | 'histogram' | 'fill' | 'shape';
  /** Two for a fill, its upper edge first; one for all others. */
  columns: string[];
  style?: StudyPlotStyle;
};

export type StudyContext = { signal: AbortSignal; yieldControl(): Promise<void> };
type StudyCalculator = {
  calculate(input: Columns, context: StudyContext): Promise<Columns>;
  /** After only the last bar has changed. `previous` is this calculator's last output. */
  updateLast?(input: Columns, previous: Columns, context: StudyContext): Columns | Promise<Columns>;
};
export type StudyDefinition = {
  id: string;
  version: number;
  inputs: string[];
  plots: StudyPlot[];
  pane?: 'overlay' | 'separate';
  parameters?: Record<string, StudyParameterSchema>;
  create(parameters: Record<string, StudyParameter>): StudyCalculator;
};
