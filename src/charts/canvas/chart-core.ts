import { frameClock } from '@/charts/surface/shared-frame-clock';
import type { ChartFonts, OverlayCoordinates, PriceFormatter, PriceRange } from './contract';
import { createChartPriceFormatter } from './formats/price-formatters';
import { FrameScheduler } from './frame-scheduler';
import { InvalidationMask } from './invalidation-mask';
import { type ChartLook, changeLook, createLook } from './look';
import { ChartMetrics } from './metrics';
import { ChartModel } from './model/chart-model';
import type { CanvasChartOptions, CanvasChartOptionsPatch } from './options';
import { ChartLayers } from './paint/chart-layers';
import { PriceScaleFitting } from './paint/fit-price-scales';
import { ChartScales, createChartPriceScale } from './scales/chart-scales';
import type { PriceScale } from './scales/price-scale';
import { ChartArea } from './scene/chart-area';
import { ChartGeometry, MAIN_PANE_ID } from './scene/chart-geometry';
import { PaneWeights } from './scene/pane-weights';
import { createPrimarySeriesRenderer } from './scene/series-renderers';
import { hasPrices } from './store/bars';
import { CanvasDataController } from './store/data-controller';
import { resolveChartFonts } from './theme/chart-fonts';
import { LiveTheme } from './theme/live-theme';
import { ChinaAShareCalendar } from './time/china-a-share-calendar';
import { createFormatTime } from './time/format-time';
import {
  ContinuousTimeScaleStrategy,
  createMarketTimeScaleStrategy,
  LogicalTimeScaleStrategy,
  type MarketCalendar,
} from './time/strategies';
import { TimeScale } from './time/time-scale';

export const MAIN_SCALE_ID = 'main-right';
const PRIMARY_SERIES_ID = 'primary';

/** What stands on the core, and hears of its changes. */
type CoreHooks = {
  draw(mask: number): void;
  studiesChanged(change: 'full' | 'replace-last'): void;
  emitVisibleRangeChange(reason: string): void;
  emitCrosshairChange(reason: string): void;
  /** Whether the crosshair or a selected drawing must follow the live bar. */
  mustFollowLiveBar(): boolean;
  /** What a price scale must show beside its series. */
  extraRange(scaleId: string): PriceRange | undefined;
};

function strategyOf(mode: string | undefined, marketCalendar: MarketCalendar | undefined) {
  if (marketCalendar) return createMarketTimeScaleStrategy(marketCalendar);
  return mode === 'continuous' ? ContinuousTimeScaleStrategy : LogicalTimeScaleStrategy;
}

/** The ground of a chart: its element, its bars and axes, and where everything stands. */
export class ChartCore {
  readonly model = new ChartModel();
  readonly metrics = new ChartMetrics();
  readonly weights = new PaneWeights();
  readonly area: ChartArea;
  readonly layers: ChartLayers;
  readonly theme: LiveTheme;
  readonly mainScale: PriceScale;
  readonly scales: ChartScales;
  readonly data: CanvasDataController;
  readonly timeScale: TimeScale;
  readonly geometry: ChartGeometry;
  readonly scheduler: FrameScheduler;
  readonly fitting: PriceScaleFitting;
  /** Of prices; the axis may count in per cent. */
  readonly priceFormatter: PriceFormatter;
  /** In units of ten thousand and a hundred million. */
  readonly volumeFormatter: PriceFormatter = new Intl.NumberFormat('zh-CN', {
    notation: 'compact',
    maximumFractionDigits: 1,
    useGrouping: false,
  });
  readonly barWidthRatio: number;
  readonly timeZone: string;
  look: ChartLook;
  fonts: ChartFonts;
  formatTime: (time: number) => string;
  isDestroyed = false;
  #isHidden = false;
  readonly #hooks: CoreHooks;

  constructor(container: HTMLElement, options: CanvasChartOptions, hooks: CoreHooks) {
    const { priceScale: priceOptions = {}, timeScale: timeOptions = {} } = options;
    const { mode = 'linear' } = priceOptions;
    this.#hooks = hooks;
    this.look = createLook(options);
    this.timeZone = options.timeZone ?? 'Asia/Shanghai';
    this.formatTime = createFormatTime(this.timeZone, this.look.timePrecision);
    this.barWidthRatio = options.barWidthRatio ?? 0.72;
    this.area = new ChartArea(options.timeAxisHeight ?? 24);
    this.priceFormatter = createChartPriceFormatter('linear', priceOptions);
    this.scales = new ChartScales(createChartPriceFormatter(mode, priceOptions));
    this.mainScale = createChartPriceScale(this.area.plan.plotHeight, mode, priceOptions);

    const calendar =
      timeOptions.mode === 'market' ? (timeOptions.marketCalendar ?? new ChinaAShareCalendar()) : undefined;
    this.data = this.#createData(options, calendar);
    this.layers = new ChartLayers(container);
    const { root } = this.layers;
    try {
      this.theme = new LiveTheme(root, options.theme);
    } catch (error) {
      root.remove();
      throw error;
    }
    const { fontFamily } = getComputedStyle(root);
    this.fonts = resolveChartFonts({ fontFamily: fontFamily || undefined, ...options.layout });

    this.timeScale = new TimeScale({
      width: this.area.plan.plotWidth,
      source: this.data.timeDomain,
      strategy: strategyOf(timeOptions.mode, calendar),
      barSpacing: options.barSpacing,
      minBarSpacing: timeOptions.minBarSpacing,
      maxBarSpacing: timeOptions.maxBarSpacing,
    });
    this.data.attachTimeScale(this.timeScale);
    this.geometry = new ChartGeometry({
      panes: () => this.model.panes,
      weightOf: this.weights.weightOf,
      plan: () => this.area.plan,
    });
    this.scheduler = new FrameScheduler((mask) => hooks.draw(mask), frameClock);
    this.fitting = new PriceScaleFitting({
      panes: () => this.model.panes,
      scales: this.scales,
      timeScale: this.timeScale,
      times: this.data.timeDomain,
      fontSize: () => this.fonts.fontSize,
      extraRange: (scaleId) => hooks.extraRange(scaleId),
    });

    this.model.addPane({ id: MAIN_PANE_ID });
    this.model.addPriceScale(MAIN_PANE_ID, { id: MAIN_SCALE_ID, position: 'right' });
    this.scales.addMain(MAIN_SCALE_ID, this.mainScale, priceOptions);
    this.#addPrimarySeries();
  }

  readonly invalidate = (mask: number): void => {
    if (!this.#isHidden) this.scheduler.invalidate(mask);
  };
  readonly assertMutable = (): void => {
    if (this.isDestroyed) throw new Error('Canvas chart is destroyed');
  };

  /** Takes the element's size and draws at once. False while it is hidden: nothing changes, and no frame is asked for. */
  resize(): boolean {
    const { width, height } = this.layers.host.size;
    this.#isHidden = width === 0 || height === 0;
    if (this.#isHidden) return false;
    this.area.resize(width, height);
    this.layers.fit(this.area.plan.width, this.area.plan.height);
    this.areaChanged();
    this.fitting.begin();
    this.scheduler.flushNow(InvalidationMask.All);
    return true;
  }

  /** The plot or its panes have other sizes. */
  areaChanged(): void {
    this.geometry.reset();
    this.timeScale.setWidth(this.area.plan.plotWidth);
    for (const { pane, height } of this.geometry.paneLayouts())
      for (const { id } of pane.priceScales) this.scales.require(id).setHeight(height);
  }

  /** Panes, scales or series came or went. */
  sceneChanged(): void {
    const { panes } = this.model;
    const count = (counted: (pane: (typeof panes)[number]) => number) =>
      panes.reduce((sum, pane) => sum + counted(pane), 0);
    Object.assign(this.metrics.live, {
      paneCount: panes.length,
      priceScaleCount: count(({ priceScales }) => priceScales.length),
      seriesCount: count(({ series }) => series.length),
    });
    this.fitting.begin();
    this.areaChanged();
    this.invalidate(InvalidationMask.All);
  }

  /** Changes what is in view, and tells of it. */
  moveView<Result>(move: (timeScale: TimeScale) => Result): Result {
    const moved = move(this.timeScale);
    const { Series, AutoScale, Interaction } = InvalidationMask;
    this.invalidate(Series | AutoScale | Interaction);
    this.#hooks.emitVisibleRangeChange('zoom');
    this.#hooks.emitCrosshairChange('viewport');
    return moved;
  }

  applyOptions(patch: CanvasChartOptionsPatch): void {
    const before = this.look;
    this.look = changeLook(before, patch);
    const { seriesType, smooth, baselineGuideLineVisible } = this.look;
    if (
      seriesType !== before.seriesType ||
      smooth !== before.smooth ||
      baselineGuideLineVisible !== before.baselineGuideLineVisible
    )
      this.#rebindPrimarySeries();
    if (patch.theme) this.theme.apply(patch.theme);
    if (patch.layout) this.fonts = resolveChartFonts({ ...this.fonts, ...patch.layout });
    this.formatTime = createFormatTime(this.timeZone, this.look.timePrecision);
    this.fitting.begin();
    this.invalidate(InvalidationMask.All);
  }

  /** Of the main pane; counted from the chart's top. */
  priceToCoordinate(price: number): number | undefined {
    const layout = this.isDestroyed ? undefined : this.geometry.mainPaneLayout();
    if (!layout || !Number.isFinite(price)) return undefined;
    const y = layout.top + this.mainScale.priceToCoordinate(price);
    return Number.isFinite(y) ? y : undefined;
  }
  coordinateToPrice(y: number): number | undefined {
    const layout = this.isDestroyed ? undefined : this.geometry.mainPaneLayout();
    if (!layout || !(y >= layout.top && y <= layout.top + layout.height)) return undefined;
    const price = this.mainScale.coordinateToPrice(y - layout.top);
    return Number.isFinite(price) ? price : undefined;
  }

  overlayCoordinates(): OverlayCoordinates {
    const { plotWidth, plotHeight, timeAxisHeight } = this.area.plan;
    const main = this.geometry.mainPaneLayout();
    return {
      width: plotWidth,
      height: plotHeight,
      timeAxisHeight,
      mainPaneTop: main?.top ?? 0,
      mainPaneHeight: main?.height ?? plotHeight,
      barSpacing: this.timeScale.barSpacing,
      theme: this.theme.colors,
      timeToCoordinate: (time) => this.timeScale.timeToCoordinate(time),
      coordinateToTime: (x) => this.timeScale.coordinateToTime(x),
      priceToCoordinate: (price) => this.priceToCoordinate(price),
      coordinateToPrice: (y) => this.coordinateToPrice(y),
    };
  }

  /** Where a drawing or a price line stands that names its pane, its scale, both or none. */
  resolveBinding(kind: 'drawing' | 'price line', paneId?: string, priceScaleId?: string) {
    const scale = priceScaleId === undefined ? undefined : this.model.priceScale(priceScaleId);
    const pane = this.model.pane(paneId ?? scale?.paneId ?? MAIN_PANE_ID);
    if (scale && scale.paneId !== pane.id)
      throw new RangeError(`Canvas ${kind} scale ${scale.id} does not belong to pane ${pane.id}`);
    const bound = scale ?? pane.priceScales[0];
    if (!bound) throw new Error(`Canvas ${kind} pane has no price scale: ${pane.id}`);
    return { paneId: pane.id, priceScaleId: bound.id };
  }

  #createData(options: CanvasChartOptions, marketCalendar: MarketCalendar | undefined): CanvasDataController {
    const { priceScale = {}, timeScale = {}, movingAverage } = options;
    const { mode, baseValue } = { mode: this.mainScale.mode, ...priceScale };
    const countsFromBase = mode === 'percentage' || mode === 'indexed-to-100';
    const automaticBaseValue = countsFromBase && baseValue === undefined;
    const hooks = this.#hooks;
    return new CanvasDataController({
      movingAveragePeriod: movingAverage?.period,
      marketCalendar,
      priceScaleMode: mode,
      automaticBaseValue,
      shiftVisibleRangeOnNewBar: timeScale.shiftVisibleRangeOnNewBar !== false,
      shiftVisibleRangeOnWhitespaceChange: timeScale.shiftVisibleRangeOnWhitespaceChange === true,
      isDestroyed: () => this.isDestroyed,
      updateBaseValue: (value) => {
        // Without a first price, or with one of zero, the old one still counts.
        if (automaticBaseValue && value) this.mainScale.setBaseValue(value);
      },
      studiesChanged: (change) => hooks.studiesChanged(change),
      updateTotalBars: (count) => {
        this.metrics.live.totalBars = count;
        this.metrics.live.movingAveragePoints = this.data.movingAverage?.definedCount() ?? 0;
      },
      invalidate: this.invalidate,
      shouldInvalidateInteraction: () => hooks.mustFollowLiveBar(),
      liveReplaceNeedsAutoscale: (bar) => {
        if (!hasPrices(bar) || !this.mainScale.autoScale) return false;
        const { min, max } = this.mainScale.visibleRange;
        return bar.high > max || bar.low < min;
      },
      emitVisibleRangeChange: (reason) => hooks.emitVisibleRangeChange(reason),
      emitCrosshairDataChange: () => hooks.emitCrosshairChange('data'),
    });
  }

  #addPrimarySeries(zOrder?: number): void {
    const ground = {
      store: this.data.store,
      theme: this.theme.colors,
      barWidthRatio: this.barWidthRatio,
    };
    this.model.addSeries({
      id: PRIMARY_SERIES_ID,
      paneId: MAIN_PANE_ID,
      priceScaleId: MAIN_SCALE_ID,
      implementation: createPrimarySeriesRenderer(this.look.seriesType, ground, () => this.look),
      zOrder,
    });
  }
  #rebindPrimarySeries(): void {
    const zOrder = this.model.pane(MAIN_PANE_ID).series.findIndex(({ id }) => id === PRIMARY_SERIES_ID);
    this.model.removeSeries(PRIMARY_SERIES_ID);
    this.#addPrimarySeries(zOrder);
  }
}
