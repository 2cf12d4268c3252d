import { textWidth } from '@/charts/surface/text-width';
import type { IndexRange } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import type { ChartMetrics } from '../metrics';
import type { LegendItem, StatusKind } from '../options';
import type { ChartArea } from '../scene/chart-area';
import {
  enumeratePriceAxisTickCandidates,
  type PriceAxisTick,
  priceMarkHeight,
} from '../ticks/price-axis-ticks';
import { type TimeAxisTick, timeAxisTickLabels } from '../ticks/time-axis-ticks';
import type { CanvasTimeDomain } from '../time/time-domain';
import type { TimeScale } from '../time/time-scale';
import { redrawAxes } from './axes';
import { limitColumnWidths, measureColumnWidth } from './axis-width';
import { drawBackgroundLayer, hasBackground } from './background-layer';
import type { ChartLayers } from './chart-layers';
import { type CoveredFigures, findCoveredFigures } from './crosshair-labels';
import type { PriceScaleFitting } from './fit-price-scales';
import { drawInteractionLayer } from './interaction-layer';
import type { PaintFrame } from './paint-frame';
import { drawSeriesLayer } from './series-layer';

/** Labels wider than before make the plot narrower, which may show other prices: seldom more than once. */
const MOST_WIDENINGS = 3;

/** Looked up anew for every frame. */
type FrameSource = Omit<
  PaintFrame,
  'layouts' | 'indexRange' | 'priceTicks' | 'timeTicks' | keyof ChartArea['plan']
>;

type PainterNeeds = {
  layers: ChartLayers;
  area: ChartArea;
  fitting: PriceScaleFitting;
  timeScale: TimeScale;
  times: CanvasTimeDomain;
  metrics: ChartMetrics;
  timeZone: string;
  /** Of one column; without it the labels decide. */
  fixedAxisWidth: number | undefined;
  read(): FrameSource;
  /** Plot or panes have other sizes. */
  areaChanged(): void;
  legendItems(): readonly LegendItem[];
  status(): StatusKind;
  /** Besides the crosshair something may stand on the uppermost layer. */
  hasForeground(): boolean;
};

/** Draws what a mask asks for. */
export class FramePainter {
  readonly #needs: PainterNeeds;
  // From the last painting of the series, for frames that draw only the crosshair.
  #priceTicks: readonly PriceAxisTick[] = [];
  #timeTicks: readonly TimeAxisTick[] = [];
  #coveredFigures: CoveredFigures = new Set();

  constructor(needs: PainterNeeds) {
    this.#needs = needs;
  }

  /** Returns what it has drawn in the end. */
  draw(mask: number): { mask: number; priceTicks: readonly PriceAxisTick[] } {
    const { Background, Series, Overlays, Interaction, Axes, AutoScale, SkipAutoScale, All } =
      InvalidationMask;
    const { layers, metrics, fitting, legendItems, status, hasForeground } = this.#needs;
    const startedAt = performance.now();
    let drawn = mask & (Axes | Overlays) ? mask | Series : mask;
    const isFitted = (mask & AutoScale) !== 0 || (mask & SkipAutoScale) === 0;
    let frame = drawn & Series ? this.#prepare(isFitted) : this.#compose(fitting.visibleSlots());
    for (let times = 0; drawn & Series && times < MOST_WIDENINGS && this.#fitAxes(frame); times++) {
      drawn = All;
      frame = this.#prepare(true);
    }
    const { indexRange, look } = frame;
    if (drawn & Background) {
      layers.show('background', hasBackground(frame));
      if (hasBackground(frame)) drawBackgroundLayer(frame, layers.begin('background'));
    }
    const before = this.#coveredFigures;
    const covered = findCoveredFigures(frame);
    this.#coveredFigures = covered;
    if (drawn & Series) {
      metrics.live.visibleBars = indexRange ? indexRange.to - indexRange.from + 1 : 0;
      drawSeriesLayer(frame, layers.begin('series'), look.legend.visible ? legendItems() : [], covered);
    } else if (covered.size !== before.size || [...covered].some((figure) => !before.has(figure))) {
      redrawAxes(frame, layers.resume('series'), covered);
    }
    if (drawn & Interaction) {
      const isEmpty = status() === 'ready' && !frame.crosshair.visible && !hasForeground();
      layers.show('interaction', !isEmpty);
      if (!isEmpty) drawInteractionLayer(frame, layers.begin('interaction'), status());
    }
    metrics.frameDrawn(startedAt);
    return { mask: drawn, priceTicks: this.#priceTicks };
  }

  #compose(indexRange: IndexRange | undefined, source = this.#needs.read()): PaintFrame {
    return {
      ...source,
      ...this.#needs.area.plan,
      layouts: source.geometry.paneLayouts(),
      indexRange,
      priceTicks: this.#priceTicks,
      timeTicks: this.#timeTicks,
    };
  }

  /** Fits the scales, and finds the labels of both axes. */
  #prepare(isFitted: boolean): PaintFrame {
    const { fitting, area, timeScale, times, timeZone, read } = this.#needs;
    const slots = fitting.visibleSlots();
    if (isFitted) fitting.run(slots);
    const source = read();
    const { geometry, scales, fonts } = source;
    const ticks = {
      axisColumnForScale: geometry.axisColumnForScale.bind(geometry),
      requireScale: (id: string) => scales.require(id),
      tickMarkBase: (id: string) => scales.tickMarkBase(id),
      formatScaleValue: (id: string, value: number) => scales.format(id, value),
    };
    const markHeight = priceMarkHeight(fonts.fontSize);
    this.#priceTicks = enumeratePriceAxisTickCandidates(ticks, geometry.paneLayouts(), markHeight);
    const labelWidth = textWidth('88/88', fonts.axis);
    const { plotWidth } = area.plan;
    this.#timeTicks = timeAxisTickLabels({ timeScale, times, plotWidth, timeZone, labelWidth });
    return this.#compose(slots, source);
  }

  /** True when the price axes have another width now. */
  #fitAxes(frame: PaintFrame): boolean {
    const { area, fixedAxisWidth, metrics, areaChanged } = this.#needs;
    const columns = { left: frame.geometry.maxColumns('left'), right: frame.geometry.maxColumns('right') };
    const widthOf = (side: 'left' | 'right') => fixedAxisWidth ?? measureColumnWidth(frame, side);
    const widths = { left: widthOf('left'), right: widthOf('right') };
    const { left, right } = limitColumnWidths(widths, columns, frame.width);
    metrics.live.priceAxisWidth = left + right;
    if (!area.setAxisWidths(left, right)) return false;
    areaChanged();
    return true;
  }
}
