import type { XAxis, YAxis } from './axis/axis-contract';
import type {
  Bar,
  BarSpace,
  Bounding,
  ChartSymbol,
  Coordinate,
  Crosshair,
  Neighbours,
  Period,
  VisibleEntry,
  VisibleRange,
} from './bar';
import type { UpdateLevel, WidgetName } from './constants';
import type { ChartPointerEvent, Eventful } from './eventful';
import type {
  DeepPartial,
  FeatureStyle,
  IndicatorStyle,
  OverlayStyle,
  Styles,
  TooltipLegend,
} from './styles/style-types';

/*
 * The parts of a chart know each other by these types alone: views, indicators and drawings reach the chart
 * through them, and the chart holds them the same way.
 */

// ---- Panes and widgets ---------------------------------------------------------------------------------

export interface Widget extends Eventful {
  getName(): WidgetName;
  getPane(): Pane;
  getBounding(): Readonly<Bounding>;
  getContainer(): HTMLElement;
  /** Ignored while a cursor is forced. */
  setCursor(cursor: string): void;
  setForceCursor(cursor: string | null): void;
  getForceCursor(): string | null;
}

export interface Pane {
  getId(): string;
  getChart(): Chart;
  /** To its least height, in which its values have no room. */
  isFolded(): boolean;
  getBounding(): Readonly<Bounding>;
  getContainer(): HTMLElement;
  getMainWidget(): Widget;
  /** The widget of the default y-axis. */
  getYAxisWidget(): Widget | null;
  getYAxisComponents(): YAxis[];
  /** The default y-axis without an id. */
  getYAxisComponentById(id?: string): YAxis | null;
  getDefaultYAxisId(): string | null;
  isDefaultYAxis(id: string): boolean;
  /** Made by `createYAxis`; it also covers what is drawn against the default y-axis. */
  isManualYAxis(id: string): boolean;
}

// ---- Indicators ----------------------------------------------------------------------------------------

/** One bar's values by figure key; a missing or non-numeric one is "no value here". */
export type IndicatorRow = Record<string, number | null | undefined>;

export type IndicatorFigureStyle = Record<string, unknown> & { color?: string };

export type IndicatorFigure = {
  key: string;
  /** Before the value in the tooltip, such as "MA5: ". */
  title?: string;
  /** Without a type it is not drawn, but counts in the range of its y-axis. The last three need `attrs`. */
  type?: 'line' | 'bar' | 'circle' | 'text' | 'rect' | 'polygon' | 'arc' | 'path';
  /** What bars grow from; the bottom of the axis when absent. */
  baseValue?: number;
  styles?: (params: {
    data: Neighbours<IndicatorRow>;
    indicator: Indicator;
    barSpace: BarSpace;
    defaultStyles: IndicatorStyle;
  }) => IndicatorFigureStyle | undefined;
  attrs?: (params: {
    data: Neighbours<IndicatorRow>;
    coordinate: Neighbours<Record<string, number> & { x: number }>;
    bounding: Readonly<Bounding>;
    barSpace: BarSpace;
    xAxis: XAxis;
    yAxis: YAxis;
  }) => Record<string, unknown>;
};

type IndicatorViewParams = {
  chart: Chart;
  indicator: Indicator;
  bounding: Readonly<Bounding>;
  xAxis: XAxis;
  yAxis: YAxis;
};
export type IndicatorTooltipSource = {
  name?: string;
  calcParamsText?: string;
  legends?: TooltipLegend[];
  features?: FeatureStyle[];
};

/** What templates and callers may set. */
export type IndicatorSettings = {
  shortName: string;
  precision: number;
  calcParams: number[];
  shouldOhlc: boolean;
  shouldFormatBigNumber: boolean;
  visible: boolean;
  zLevel: number;
  series: 'normal' | 'price' | 'volume';
  figures: IndicatorFigure[];
  minValue: number | null;
  maxValue: number | null;
  styles: DeepPartial<IndicatorStyle> | null;
  extendData: unknown;
  shouldUpdate: (previous: Indicator, current: Indicator) => boolean | { calc: boolean; draw: boolean };
  calc: (bars: readonly Bar[], indicator: Indicator) => IndicatorRow[] | Promise<IndicatorRow[]>;
  regenerateFigures: ((calcParams: number[]) => IndicatorFigure[]) | null;
  createTooltipDataSource:
    | ((params: IndicatorViewParams & { crosshair: Crosshair }) => IndicatorTooltipSource)
    | null;
  /** True: nothing else of it is drawn. */
  draw: ((params: IndicatorViewParams & { ctx: CanvasRenderingContext2D }) => boolean) | null;
};
export type IndicatorTemplate = Partial<IndicatorSettings> & { name: string };
/** To create one; for a change the ids and the name select which. */
export type IndicatorRequest = Partial<IndicatorSettings> & {
  name?: string;
  id?: string;
  paneId?: string;
  yAxisId?: string;
};
export type IndicatorFilter = { id?: string; name?: string; paneId?: string };

export interface Indicator extends IndicatorSettings {
  readonly id: string;
  readonly name: string;
  paneId: string;
  yAxisId: string;
  /** One row a bar; what the last calculation gave. */
  result: IndicatorRow[];
  override(request: IndicatorRequest): void;
  /** Has no effect once a caller gave a precision. */
  setSeriesPrecision(precision: number): void;
  /** What the last `override` asks for. */
  shouldUpdateImp(): { calc: boolean; draw: boolean; sort: boolean };
  /** Settles when `result` is stored. */
  calcImp(bars: readonly Bar[]): Promise<unknown>;
}

// ---- Drawings ------------------------------------------------------------------------------------------

/** Kept in chart terms; a timestamp goes before an index. */
export type ChartPoint = { timestamp?: number; dataIndex?: number; value?: number };

export type OverlayFigure = {
  key?: string;
  /** A name of the figure registry. */
  type: string;
  attrs: unknown;
  styles?: Record<string, unknown>;
  /** True: reacts to nothing; a list: not to these callbacks. */
  ignoreEvent?: boolean | OverlayCallbackName[];
};
type OverlayFigureParams = {
  chart: Chart;
  overlay: Overlay;
  coordinates: Coordinate[];
  bounding: Readonly<Bounding>;
  xAxis: XAxis | null;
  yAxis: YAxis | null;
};
export type OverlayEvent = Partial<ChartPointerEvent> & {
  chart: Chart;
  overlay: Overlay;
  figure?: OverlayFigure;
};

export type OverlayCallbackName =
  | 'onDrawStart'
  | 'onDrawing'
  | 'onDrawEnd'
  | 'onClick'
  | 'onDoubleClick'
  | 'onRightClick'
  | 'onPressedMoveStart'
  | 'onPressedMoving'
  | 'onPressedMoveEnd'
  | 'onMouseMove'
  | 'onMouseEnter'
  | 'onMouseLeave'
  | 'onRemoved'
  | 'onSelected'
  | 'onDeselected';

export type CreateOverlayFigures = (params: OverlayFigureParams) => OverlayFigure | OverlayFigure[];
/** Told of a point that was just set, it may adjust the others in place. */
export type AdjustPoints = (params: {
  currentStep: number;
  mode: string;
  points: ChartPoint[];
  performPointIndex: number;
  performPoint: ChartPoint;
}) => void;

export type OverlaySettings = {
  groupId: string;
  /** One more than the points that are placed by clicks. */
  totalStep: number;
  /** A point a click, or a stroke while the pointer is pressed. */
  drawingMode: 'step' | 'continuous';
  /** It can neither be dragged nor can its points. */
  lock: boolean;
  visible: boolean;
  zLevel: number;
  /** Hovering does not bring it to the top. */
  fixedZLevel: boolean;
  /** Handles on its points while it is hovered or selected. */
  needDefaultPointFigure: boolean;
  /** Marks on the axes while it is selected. */
  needDefaultXAxisFigure: boolean;
  needDefaultYAxisFigure: boolean;
  /** "normal", "weak_magnet", or any other text for a magnet without an end to its reach. */
  mode: string;
  /** Reach of the weak magnet beyond a bar, in pixels. */
  modeSensitivity: number;
  points: ChartPoint[];
  styles: DeepPartial<OverlayStyle> | null;
  extendData: unknown;
  createPointFigures: CreateOverlayFigures | null;
  createXAxisFigures: CreateOverlayFigures | null;
  createYAxisFigures: CreateOverlayFigures | null;
  performEventPressedMove: AdjustPoints | null;
  performEventMoveForDrawing: AdjustPoints | null;
} & { [Name in OverlayCallbackName]?: ((event: OverlayEvent) => void) | null };

export type OverlayTemplate = Partial<OverlaySettings> & { name: string };
export type OverlayRequest = Partial<OverlaySettings> & { name?: string; id?: string; paneId?: string };
export type OverlayFilter = { id?: string; groupId?: string; name?: string; paneId?: string };

export interface Overlay extends OverlaySettings {
  readonly id: string;
  readonly name: string;
  paneId: string;
  /** The number of the point that is being placed; -1 when all are. */
  currentStep: number;
  override(request: OverlayRequest): void;
  /** What the last `override` asks for. */
  shouldUpdate(): { sort: boolean; draw: boolean };
  getPrevZLevel(): number;
  setPrevZLevel(level: number): void;

  isDrawing(): boolean;
  isStart(): boolean;
  isContinuousDrawingMode(): boolean;
  nextStep(): void;
  forceComplete(): void;
  /** Sets the point that is being placed. */
  stepDrawingModeEventMoveForDrawing(point: ChartPoint): void;
  startContinuousDrawing(point: ChartPoint): void;
  continuousDrawingModeEventMoveForDrawing(point: ChartPoint): boolean;

  /** A press on it; the moves that follow count from here. */
  startPressedMove(point: ChartPoint): void;
  eventPressedPointMove(point: ChartPoint, pointIndex: number): void;
  eventPressedOtherMove(point: ChartPoint, chartStore: ChartStore): void;
}

/** The drawing being placed; at most one per chart. */
export type ProgressOverlay<T extends Overlay = Overlay> = {
  paneId: string;
  overlay: T;
  /** The pane was chosen and no longer follows the pointer. */
  appointPaneFlag: boolean;
};

/** Which part of which drawing is hovered, pressed or selected. */
export type OverlayPointerInfo = {
  paneId: string;
  overlay: Overlay | null;
  figureType: 'none' | 'point' | 'other';
  figureIndex: number;
  figure: OverlayFigure | null;
};
export type OverlayPointerHandler = (overlay: Overlay, figure: OverlayFigure | null) => boolean;

// ---- Store and chart -----------------------------------------------------------------------------------

/** What a chart reports, with what it hands over. */
export type ChartActions = {
  onVisibleRangeChange: VisibleRange;
  onScroll: { distance: number };
  onZoom: { scale: number };
  onCrosshairChange: Crosshair;
  onPaneDrag: { paneId: string };
  onCandleBarClick: VisibleEntry;
  onCandleTooltipFeatureClick: { paneId: string; feature: FeatureStyle };
  onIndicatorTooltipFeatureClick: { paneId: string; feature: FeatureStyle; indicator: Indicator };
  onCrosshairFeatureClick: { crosshair: Crosshair; feature: FeatureStyle };
  /**
   * Once in the display frame after a change, when calculations and layout are done: ranges, pixels and results
   * are those on screen. Whatever stands on a price or a bar places itself here and nowhere else.
   */
  onLayout: undefined;
};
export type ChartActionType = keyof ChartActions;

export type FormatDateType = 'xAxis' | 'crosshair' | 'tooltip';

/** The chart's state. Lists and records that it hands out are live: read them, never change them. */
export interface ChartStore {
  getStyles(): Styles;
  getLocale(): string;
  getSymbol(): ChartSymbol | null;
  getPeriod(): Period | null;
  getInnerFormatter(): {
    formatDate(timestamp: number, template: string, type: FormatDateType): string;
    formatBigNumber(value: string | number): string;
    formatExtendText(params: { type: 'last_price'; data: Bar; index: number }): string;
  };
  getThousandsSeparator(): { sign: string; format(value: string | number): string };
  getDecimalFold(): { threshold: number; format(value: string | number): string };

  getDataList(): readonly Bar[];
  getBarSpace(): BarSpace;
  getVisibleRange(): VisibleRange;
  /** One entry a slot. With ten thousands of bars on screen walk the indexes of `getVisibleRange` instead. */
  getVisibleRangeDataList(): VisibleEntry[];
  /** The highest high, then the lowest low. */
  getVisibleRangeHighLowPrice(): [{ x: number; price: number }, { x: number; price: number }];
  getCrosshair(): Crosshair;
  dataIndexToCoordinate(dataIndex: number): number;
  coordinateToDataIndex(x: number): number;
  coordinateToFloatIndex(x: number): number;
  dataIndexToTimestamp(dataIndex: number): number | null;
  timestampToDataIndex(timestamp: number): number;
  floatIndexToTimestamp(floatIndex: number): number | null;
  timestampToFloatIndex(timestamp: number): number;

  getIndicatorsByPaneId(paneId: string): Indicator[];

  /** All of them without a pane id; in drawing order. */
  getOverlaysByPaneId(paneId?: string): Overlay[];
  getProgressOverlayInfo(): ProgressOverlay | null;
  isOverlayDrawing(): boolean;
  progressOverlayComplete(): void;
  updateProgressOverlayInfo(paneId: string, appointPane?: boolean): void;
  removeOverlay(filter?: OverlayFilter): boolean;
  getPressedOverlayInfo(): OverlayPointerInfo;
  setPressedOverlayInfo(info: OverlayPointerInfo): void;
  getHoverOverlayInfo(): OverlayPointerInfo;
  setHoverOverlayInfo(
    info: OverlayPointerInfo,
    enter: OverlayPointerHandler,
    leave: OverlayPointerHandler,
  ): void;
  getClickOverlayInfo(): OverlayPointerInfo;
  setClickOverlayInfo(
    info: OverlayPointerInfo,
    select: OverlayPointerHandler,
    deselect: OverlayPointerHandler,
  ): void;

  hasAction(type: ChartActionType): boolean;
  executeAction<Type extends ChartActionType>(type: Type, data: ChartActions[Type]): void;
}

/** What a change makes necessary; the requests of one piece of work are joined into one layout after it. */
export type LayoutFlags = {
  sort?: boolean;
  measureHeight?: boolean;
  measureWidth?: boolean;
  secondMeasureWidth?: boolean;
  update?: boolean;
  buildYAxisTick?: boolean;
  forceBuildYAxisTick?: boolean;
};

export interface Chart {
  readonly id: string;
  getChartStore(): ChartStore;
  getStyles(): Styles;
  getSymbol(): ChartSymbol | null;
  getXAxis(): XAxis;
  getDrawPaneById(paneId: string): Pane | null;
  getIndicators(filter?: IndicatorFilter): Indicator[];
  layout(flags: LayoutFlags): void;
  /** Draws in the next display frame, however often it is asked. All panes without an id. */
  updatePane(level: UpdateLevel, paneId?: string): void;
}
