import type {
  ChartTheme,
  CrosshairChange,
  CrosshairOptions,
  PluginError,
  PriceScaleMode,
  PriceScaleOptions,
  Primitive,
} from './contract';
import type { DrawingOptions } from './drawings/drawing-options';
import type { InteractionOptions } from './input/interaction-options';
import type { LastPriceAnimationMode } from './paint/last-price-animation';
import type { StudyHostSettings } from './studies/study-host';
import type { ChartFontOptions } from './theme/chart-fonts';
import type { Overrides } from './theme/merge-theme';
import type { MarketCalendar } from './time/strategies';

export type SeriesType =
  'candlestick' | 'hollow-candlestick' | 'bar' | 'line' | 'area' | 'baseline' | 'histogram' | 'columns';

/** Without colours it is the page's own theme, as it is at that moment. */
export type ThemeInput = { colors?: Overrides<ChartTheme> };

export type LastPriceOptions = {
  visible: boolean;
  lineVisible: boolean;
  labelVisible: boolean;
  markerVisible: boolean;
  /** Above it the last price has the rising colour, below it the falling one. */
  referencePrice?: number | undefined;
};

export type TooltipField =
  'time' | 'open' | 'high' | 'low' | 'close' | 'volume' | 'change' | 'changePercent' | 'ma';
export type TooltipRow = { label: string; value: string };
export type TooltipOptions = {
  visible: boolean;
  /** In a corner, or beside the pointer. */
  mode: 'fixed' | 'follow';
  position: 'top-left' | 'top-right' | 'bottom-left' | 'bottom-right';
  offsetX: number;
  offsetY: number;
  fields: readonly TooltipField[];
  formatter?: ((change: CrosshairChange) => string | readonly TooltipRow[]) | undefined;
};

export type LegendOptions = { visible: boolean; position: 'left' | 'right' };
export type StatusKind = 'ready' | 'loading' | 'empty' | 'error';
export type StatusMessages = Record<Exclude<StatusKind, 'ready'>, string>;
export type TitleAlign = 'left' | 'center' | 'right';
export type TimePrecision = 'minute' | 'day';

/** What can also be changed while the chart stands. */
export type CanvasChartOptionsPatch = {
  theme?: ThemeInput;
  layout?: ChartFontOptions;
  crosshair?: Partial<CrosshairOptions>;
  seriesType?: SeriesType;
  /** Rounds the primary line; true is half. */
  smooth?: boolean | number;
  /** The price at which a baseline changes its colour; null takes it away. */
  baseline?: { price?: number | null; guideLineVisible?: boolean };
  lastPrice?: Partial<LastPriceOptions> & { animation?: LastPriceAnimationMode };
  title?: string;
  titleAlign?: TitleAlign;
  /** Large and faint in the middle of the plot. */
  watermark?: string;
  legend?: Partial<LegendOptions>;
  tooltip?: Partial<TooltipOptions>;
  statusMessages?: Partial<StatusMessages>;
  timePrecision?: TimePrecision;
};

export type CanvasChartOptions = CanvasChartOptionsPatch & {
  priceAxisWidth?: 'auto' | number;
  timeAxisHeight?: number;
  barSpacing?: number;
  barWidthRatio?: number;
  timeScale?: {
    /** One slot for each bar, room for each minute, or for each minute in which the market is open. */
    mode?: 'logical' | 'continuous' | 'market';
    /** That of the stock exchanges when absent. */
    marketCalendar?: MarketCalendar;
    minBarSpacing?: number;
    maxBarSpacing?: number;
    wheelZoomSensitivity?: number;
    shiftVisibleRangeOnNewBar?: boolean;
    shiftVisibleRangeOnWhitespaceChange?: boolean;
  };
  priceScale?: PriceScaleOptions & { mode?: PriceScaleMode };
  timeZone?: string;
  movingAverage?: {
    period: number;
    pane?: 'main' | 'secondary';
    color?: string;
    lineWidth?: number;
    smooth?: boolean | number;
  };
  interaction?: InteractionOptions;
  drawings?: DrawingOptions;
  studies?: StudyHostSettings;
  extensions?: readonly Primitive[];
  onPluginError?: (event: PluginError) => void;
};

/** `close` is what the series shows last; without a scale of its own it is a price of the primary series. */
export type LegendItem = { id: string; name: string; color: string; close: number; priceScaleId?: string };
