/*
 * Describes the tree of styles for a chart, from Styles at the root down to single lines, fills
 * and fonts. Small records such as Font, Padding and Offset are joined by intersection, so their
 * fields lie flat side by side and the default builders can spread fragments into them. Most
 * fields are required: the defaults make a complete tree, and DeepPartial describes the changes
 * laid over it. Colours that depend on a bar rest on BarColor, CompareRule and ChangeColors, which
 * getCompareColor reads together.
 */
import type { Bar, Neighbours } from '../bar';

export type LineStyle = {
  style: 'solid' | 'dashed';
  size: number;
  color: string;
  /**
   * Required for solid lines too. The defaults give them [2, 2], so switching the style to
   * 'dashed' needs no second field.
   */
  dashedValue: number[];
  smooth?: boolean;
  lineCap?: CanvasLineCap;
  lineJoin?: CanvasLineJoin;
};

export type FillStyle = {
  style: 'fill' | 'stroke' | 'stroke_fill';
  color: string;
  borderColor: string;
  borderSize: number;
  borderStyle: 'solid' | 'dashed';
  borderDashedValue: number[];
};
export type RectStyle = FillStyle & { borderRadius: number };

export type Font = { size: number; family: string; weight: string | number };
type Padding = {
  paddingLeft: number;
  paddingTop: number;
  paddingRight: number;
  paddingBottom: number;
};
export type Margin = { marginLeft: number; marginTop: number; marginRight: number; marginBottom: number };
type Offset = { offsetLeft: number; offsetTop: number; offsetRight: number; offsetBottom: number };
/**
 * Here color is that of the letters and backgroundColor that of the box, while in a bare FillStyle
 * color is the fill itself.
 */
export type TextStyle = RectStyle & Font & Padding & { backgroundColor: string };

/**
 * The names are a contract: getCompareColor builds the key from 'up', 'down' or 'noChange' plus
 * 'Color', so a renamed field has to be renamed there as well.
 */
export type ChangeColors = { upColor: string; downColor: string; noChangeColor: string };
/** "current_open" compares the close with the bar's open, everything else with the previous close. */
export type CompareRule = 'current_open' | 'previous_close';
/** A fixed colour, one worked out from the bar, or null: the colour of the bar's change. */
export type BarColor = string | null | ((data: Neighbours<Bar>) => string);

type GradientStop = { offset: number; color: string };
export type CandleType =
  'candle_solid' | 'candle_stroke' | 'candle_up_stroke' | 'candle_down_stroke' | 'ohlc' | 'area';

export type CandleBarStyle = ChangeColors & {
  compareRule: CompareRule;
  upBorderColor: string;
  downBorderColor: string;
  noChangeBorderColor: string;
  upWickColor: string;
  downWickColor: string;
  noChangeWickColor: string;
};

/**
 * The font fields carry a text prefix here, so a Font record can't simply be spread in.
 */
export type PriceMarkStyle = {
  show: boolean;
  color: string;
  textOffset: number;
  textSize: number;
  textFamily: string;
  textWeight: string | number;
};

/**
 * The field is taken out before a BarColor is put in, because an intersection can't widen it:
 * string & BarColor still demands a string and would refuse null.
 */
type BareTextStyle = Omit<TextStyle, 'backgroundColor'>;
type ExtendTextStyle = Omit<TextStyle, 'backgroundColor'> & {
  show: boolean;
  position: 'above_price' | 'below_price';
  backgroundColor: BarColor;
  /** Milliseconds between two readings of the text; 0 or absent: only with the data. */
  updateInterval?: number;
};

type LastPriceStyle = ChangeColors & {
  show: boolean;
  /**
   * A bar that opens at 13 and closes at 12 after a close of 10 is down by 'current_open' and up
   * by 'previous_close'.
   */
  compareRule: CompareRule;
  /**
   * The plain color is removed for the same reason as the background above.
   */
  line: Omit<LineStyle, 'color'> & { show: boolean; color: BarColor };
  text: BareTextStyle & { show: boolean; backgroundColor: BarColor };
  extendTexts: ExtendTextStyle[];
};

/** A small button in a tooltip or on the crosshair. */
export type FeatureStyle = Margin &
  Padding & {
    id: string;
    position: 'left' | 'middle' | 'right';
    size: number;
    color: string;
    activeColor: string;
    backgroundColor: string;
    activeBackgroundColor: string;
    borderRadius: number;
  } & (
    | { type: 'path'; content: { path: string; style: 'stroke' | 'fill'; lineWidth: number } }
    | { type: 'icon_font'; content: { code: string; family: string } }
  );

export type TooltipShowRule = 'always' | 'follow_cross' | 'none';
type TooltipText = Font & Margin & { color: string };
type TooltipBase = Offset & {
  showRule: TooltipShowRule;
  showType: 'standard' | 'rect';
  features: FeatureStyle[];
};

/** A row of a tooltip; texts with a colour of their own are records. */
export type TooltipLegendPart = string | { text: string; color: string };
export type TooltipLegend = { title: TooltipLegendPart; value: TooltipLegendPart };

export type CandleTooltipStyle = TooltipBase & {
  rect: Padding &
    Offset & {
      position: 'fixed' | 'pointer';
      borderRadius: number;
      borderSize: number;
      borderColor: string;
      color: string;
    };
  title: TooltipText & { show: boolean; template: string };
  legend: TooltipText & {
    defaultValue: string;
    /**
     * A function can pick rows and their colours bar by bar; the default is a fixed list whose
     * values are placeholders such as '{close}'.
     */
    template: TooltipLegend[] | ((data: Neighbours<Bar>, styles: CandleStyle) => TooltipLegend[]);
  };
};

export type AreaStyle = {
  lineSize: number;
  lineColor: string;
  smooth: boolean;
  /**
   * Any string compiles, so the type doesn't catch a misspelt name; the default is 'close'.
   */
  value: string;
  /**
   * One plain colour or a list of stops. The default stops run from offset 0 at an opacity of 0.01
   * to offset 1 at 0.2.
   */
  backgroundColor: string | GradientStop[];
  point: {
    show: boolean;
    color: string;
    radius: number;
    rippleColor: string;
    rippleRadius: number;
    animation: boolean;
    animationDuration: number;
  };
};

export type CandleStyle = {
  type: CandleType;
  bar: CandleBarStyle;
  area: AreaStyle;
  priceMark: { show: boolean; high: PriceMarkStyle; low: PriceMarkStyle; last: LastPriceStyle };
  tooltip: CandleTooltipStyle;
};

/**
 * The single fill and border colours make way for the three colours of change.
 */
export type IndicatorBarStyle = Omit<FillStyle, 'color' | 'borderColor'> & ChangeColors;
export type IndicatorOhlcStyle = ChangeColors & { compareRule: CompareRule };

export type IndicatorStyle = {
  /**
   * The function returns the colour itself and, unlike BarColor, has no null with which to fall
   * back on the bar's change.
   */
  ohlc: IndicatorOhlcStyle | ((data: Neighbours<Bar>) => string);
  bars: IndicatorBarStyle[];
  lines: LineStyle[];
  circles: IndicatorBarStyle[];
  texts: TextStyle[];
  lastValueMark: { show: boolean; text: BareTextStyle & { show: boolean } };
  tooltip: TooltipBase & {
    title: TooltipText & { show: boolean; showName: boolean; showParams: boolean };
    legend: TooltipText & { defaultValue: string };
  };
};

export type GridLineStyle = LineStyle & { show: boolean };

export type AxisStyle = {
  show: boolean;
  size: number | 'auto';
  axisLine: { show: boolean; color: string; size: number };
  tickText: Font & { show: boolean; color: string; marginStart: number; marginEnd: number };
  tickLine: { show: boolean; size: number; length: number; color: string };
};

export type CrosshairDirectionStyle = {
  show: boolean;
  line: LineStyle & { show: boolean };
  text: TextStyle & { show: boolean };
};

/**
 * Each plain field has an active twin. In the defaults the pairs differ only in border size, 1
 * against 3.
 */
type OverlayPointStyle = {
  color: string;
  borderColor: string;
  borderSize: number;
  radius: number;
  activeColor: string;
  activeBorderColor: string;
  activeBorderSize: number;
  activeRadius: number;
};

/** Keyed by the name of the figure that takes it. */
export type OverlayStyle = {
  point: OverlayPointStyle;
  line: LineStyle;
  rect: RectStyle;
  polygon: FillStyle;
  circle: FillStyle;
  arc: LineStyle;
  text: TextStyle;
};

/**
 * No branch is optional, so a new one doesn't compile until getDefaultStyles supplies it.
 */
export type Styles = {
  grid: { show: boolean; horizontal: GridLineStyle; vertical: GridLineStyle };
  candle: CandleStyle;
  indicator: IndicatorStyle;
  xAxis: AxisStyle;
  yAxis: AxisStyle;
  separator: { size: number; color: string; fill: boolean; activeBackgroundColor: string };
  crosshair: {
    show: boolean;
    horizontal: CrosshairDirectionStyle & { features: FeatureStyle[] };
    vertical: CrosshairDirectionStyle;
  };
  overlay: OverlayStyle;
};

/** What callers hand in: any part of a tree. Lists are laid over the present ones entry by entry. */
export type DeepPartial<T> = T extends (...args: never[]) => unknown
  ? T
  : T extends (infer Item)[]
    ? DeepPartial<Item>[]
    : T extends object
      ? { [Key in keyof T]?: DeepPartial<T[Key]> }
      : T;
