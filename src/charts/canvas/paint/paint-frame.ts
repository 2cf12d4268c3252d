import type {
  ChartFonts,
  ChartTheme,
  CrosshairChange,
  IndexRange,
  LayerName,
  PaneLayout,
  Point,
  PriceFormatter,
  TimeAxis,
  TimeSource,
} from '../contract';
import type { ChartLook } from '../look';
import type { PriceLine } from '../price-line-controller';
import type { ChartScales } from '../scales/chart-scales';
import type { ChartGeometry, ChartPlan } from '../scene/chart-geometry';
import type { CandlestickStore } from '../store/candlestick-store';
import type { PriceAxisTick } from '../ticks/price-axis-ticks';
import type { TimeAxisTick } from '../ticks/time-axis-ticks';
import type { LastPriceAnimationController } from './last-price-animation';

/** Where a value's axis label stands: on its own scale's column, on the pane's, or on the own one if there is one. */
export type LabelAxis = 'own' | 'host' | 'auto';

/** The latest value of a series, as the chart marks it. */
export type LastValueMarker = {
  paneId: string;
  priceScaleId: string;
  value: number;
  color: string;
  lineVisible: boolean | 'ahead';
  labelVisible: boolean;
  markerVisible: boolean;
  labelAxis: LabelAxis;
  time: number;
  animation?: LastPriceAnimationController | undefined;
};

/** What a series is worth where the crosshair stands. */
export type CrosshairValue = Pick<LastValueMarker, 'paneId' | 'priceScaleId' | 'value' | 'color'>;

/** What the paintings of one frame know of the chart. */
export type PaintFrame = ChartPlan & {
  look: ChartLook;
  theme: ChartTheme;
  fonts: ChartFonts;
  layouts: readonly PaneLayout[];
  geometry: ChartGeometry;
  scales: ChartScales;
  timeScale: TimeAxis;
  times: TimeSource;
  store: CandlestickStore;
  /** Slots to draw; none when the axis is empty. */
  indexRange: IndexRange | undefined;
  priceTicks: readonly PriceAxisTick[];
  timeTicks: readonly TimeAxisTick[];
  priceLines: readonly PriceLine[];
  /** Of the managed series. */
  lastValues: readonly LastValueMarker[];
  lastPriceAnimation: LastPriceAnimationController;
  priceFormatter: PriceFormatter;
  volumeFormatter: PriceFormatter;
  formatTime(time: number): string;
  /** x from the plot's left edge. */
  pointer: Point | undefined;
  crosshair: CrosshairChange;
  /** Of the managed series that show theirs. */
  crosshairValues: readonly CrosshairValue[];
  /** Else only the crosshair's level line is shown. */
  isVerticalVisible: boolean;
  drawLayers(layer: LayerName, context: CanvasRenderingContext2D): void;
};
