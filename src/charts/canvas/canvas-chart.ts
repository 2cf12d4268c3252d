import { frameClock } from '@/charts/surface/shared-frame-clock';
import { compareCandles } from './candle-delta';
import { checkChartOptions } from './check-options';
import type {
  Bar,
  ChartFonts,
  ChartTheme,
  CrosshairChange,
  LogicalRange,
  OverlayCoordinates,
  Point,
  PriceRange,
  TimeRange,
  VisibleRangeChange,
} from './contract';
import { CanvasDrawingController, type DrawingsApi } from './drawings/canvas-drawing-controller';
import { createChartPriceFormatter } from './formats/price-formatters';
import { FrameScheduler } from './frame-scheduler';
import { CanvasInteractionController } from './input/canvas-interaction-controller';
import { CanvasViewportEvents } from './input/canvas-viewport-events';
import { DEFAULT_WHEEL_ZOOM_SENSITIVITY, resolveInteractionOptions } from './input/interaction-options';
import { createChartInsightApi, type InsightApi } from './insight';
import { InvalidationMask } from './invalidation-mask';
import { CanvasOverlayHost } from './layers/canvas-overlay-host';
import { CanvasPrimitiveHost, type ExtensionsApi } from './layers/canvas-primitive-host';
import { drawCanvasPluginOverlays } from './layers/draw-plugin-overlays';
import { type ChartLayout, readChartLayout } from './layout-readout';
import { Listeners } from './listeners';
import { type ChartLook, changeLook, createLook } from './look';
import { CanvasMarksHost, type MarksApi } from './marks/canvas-marks-host';
import { type CanvasChartMetrics, ChartMetrics } from './metrics';
import { ChartModel } from './model/chart-model';
import type {
  CanvasChartOptions,
  CanvasChartOptionsPatch,
  LegendItem,
  SeriesType,
  StatusKind,
  ThemeInput,
} from './options';
import { enumeratePriceAxisAutoButtons, priceAxisAutoButtonAt } from './paint/auto-buttons';
import { ChartLayers } from './paint/chart-layers';
import { PriceScaleFitting } from './paint/fit-price-scales';
import { FramePainter } from './paint/frame-painter';
import { LastPriceAnimationController } from './paint/last-price-animation';
import type { LastValueMarker } from './paint/paint-frame';
import { joinRanges } from './paint/series/visible-bars';
import { createErrorReporter } from './plugin-errors';
import { CanvasChartPluginHost, type PluginsApi } from './plugins/canvas-chart-plugin-host';
import { type PluginChart, pluginChartOf } from './plugins/plugin-chart';
import { type CanvasPluginContext, createPluginContext } from './plugins/plugin-context';
import { CanvasPriceLineController, type PriceLinesApi } from './price-line-controller';
import { ChartScales, createChartPriceScale } from './scales/chart-scales';
import { ChartArea } from './scene/chart-area';
import { ChartGeometry, MAIN_PANE_ID } from './scene/chart-geometry';
import { listLastValues, listLegendItems } from './scene/latest-values';
import type { ManagedSeries } from './scene/managed-series';
import { addMovingAverage } from './scene/moving-average';
import { DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT, PaneWeights } from './scene/pane-weights';
import { PaneControls, type PanesApi } from './scene/panes';
import { PriceScaleControls, type PriceScalesApi } from './scene/price-scales';
import { registerOwnedPaneScale, type Scene } from './scene/scene';
import { type SeriesApi, SeriesControls } from './scene/series';
import { createPrimarySeriesRenderer } from './scene/series-renderers';
import { CanvasStateLifecycle } from './state/canvas-state-lifecycle';
import type { CanvasChartState } from './state/chart-state';
import type { CanvasStateExtension } from './state/state-extensions';
import { hasPrices } from './store/bars';
import { CanvasDataController } from './store/data-controller';
import type { SeriesDataOperations, SeriesRecorder } from './store/transaction';
import type { StudiesApi } from './studies/studies-api';
import { CanvasStudyHost } from './studies/study-host';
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

const MAIN_SCALE_ID = 'main-right';
const PRIMARY_SERIES_ID = 'primary';

type PluginContext = CanvasPluginContext<PluginChart<CanvasChart>>;
type PaintNews = { mask: number; priceTicks: readonly { text: string; y: number }[] };
type PriceRangeState = { autoScale: boolean; range: PriceRange };

const PULSING_TYPES: readonly SeriesType[] = ['line', 'area', 'baseline'];

function strategyOf(mode: string | undefined, marketCalendar: MarketCalendar | undefined) {
  if (marketCalendar) return createMarketTimeScaleStrategy(marketCalendar);
  return mode === 'continuous' ? ContinuousTimeScaleStrategy : LogicalTimeScaleStrategy;
}

/**
 * A chart of any series on one time axis. It fills its container; whoever made it destroys it. Its parts are put together
 * here and nowhere else: each gets what it needs of the others, and asks for what changes.
 */
export class CanvasChart implements SeriesDataOperations<Bar> {
  readonly container: HTMLElement;
  readonly series: SeriesApi;
  readonly panes: PanesApi;
  readonly priceScales: PriceScalesApi;
  readonly priceLines: PriceLinesApi;
  readonly marks: MarksApi;
  readonly studies: StudiesApi;
  /** What pages paint on the chart. */
  readonly extensions: ExtensionsApi;
  readonly drawings: DrawingsApi;
  readonly plugins: PluginsApi<PluginContext>;
  readonly insight: InsightApi;
  readonly layout = Object.freeze({
    get: (): ChartLayout => readChartLayout(this.#area.plan, this.#geometry, this.#paneControls),
    subscribe: (listener: (layout: ChartLayout) => void) => this.#layoutListeners.add(listener),
  });

  readonly #model = new ChartModel();
  readonly #metrics = new ChartMetrics();
  readonly #layers: ChartLayers;
  readonly #theme: LiveTheme;
  readonly #area: ChartArea;
  readonly #scales: ChartScales;
  readonly #weights = new PaneWeights();
  readonly #data: CanvasDataController;
  readonly #timeScale: TimeScale;
  readonly #geometry: ChartGeometry;
  readonly #scheduler: FrameScheduler;
  readonly #fitting: PriceScaleFitting;
  readonly #painter: FramePainter;
  readonly #scene: Scene;
  readonly #managedSeries = new Map<string, ManagedSeries>();
  readonly #paneControls: PaneControls;
  readonly #priceScaleControls: PriceScaleControls;
  readonly #priceLineController: CanvasPriceLineController;
  readonly #marksHost: CanvasMarksHost;
  readonly #studyHost: CanvasStudyHost;
  readonly #overlayHost: CanvasOverlayHost;
  readonly #primitiveHost: CanvasPrimitiveHost;
  readonly #drawingController: CanvasDrawingController;
  readonly #pluginHost: CanvasChartPluginHost<PluginContext>;
  readonly #state: CanvasStateLifecycle;
  readonly #viewportEvents: CanvasViewportEvents;
  readonly #interaction: CanvasInteractionController;
  readonly #lastPriceAnimation: LastPriceAnimationController;
  readonly #stopFollowing: () => void;

  readonly #paintListeners = new Listeners<PaintNews>();
  readonly #layoutListeners = new Listeners<ChartLayout>();
  readonly #destroyListeners = new Listeners<'destroyed'>();
  readonly #timeZone: string;
  #look: ChartLook;
  #fonts: ChartFonts;
  #formatTime: (time: number) => string;
  #status: StatusKind = 'ready';
  #pointer: Point | undefined;
  #isVerticalVisible = true;
  #isHidden = false;
  #isRestoringState = false;
  #isDestroyed = false;

  constructor(container: HTMLElement, options: CanvasChartOptions = {}) {
    checkChartOptions(options);
    const interaction = resolveInteractionOptions(options.interaction);
    const {
      timeScale: timeOptions = {},
      priceScale: priceOptions = {},
      priceAxisWidth,
      movingAverage,
    } = options;
    const { mode: priceMode = 'linear' } = priceOptions;
    const priceFormatter = createChartPriceFormatter(priceMode, priceOptions);
    const marketCalendar =
      timeOptions.mode === 'market' ? (timeOptions.marketCalendar ?? new ChinaAShareCalendar()) : undefined;
    const volumeFormatter = new Intl.NumberFormat('zh-CN', {
      notation: 'compact',
      maximumFractionDigits: 1,
      useGrouping: false,
    });
    const invalidate = this.#invalidate;
    const isDestroyed = () => this.#isDestroyed;
    const assertMutable = () => this.#assertMutable();

    this.container = container;
    this.#look = createLook(options);
    this.#timeZone = options.timeZone ?? 'Asia/Shanghai';
    this.#formatTime = createFormatTime(this.#timeZone, this.#look.timePrecision);
    this.#area = new ChartArea(options.timeAxisHeight ?? 24);
    const plotHeight = () => this.#area.plan.plotHeight;
    const mainScale = createChartPriceScale(plotHeight(), priceMode, priceOptions);

    const hasOwnBase = priceMode === 'percentage' || priceMode === 'indexed-to-100';
    const automaticBaseValue = hasOwnBase && priceOptions.baseValue === undefined;
    this.#data = new CanvasDataController({
      movingAveragePeriod: movingAverage?.period,
      marketCalendar,
      priceScaleMode: priceMode,
      automaticBaseValue,
      shiftVisibleRangeOnNewBar: timeOptions.shiftVisibleRangeOnNewBar !== false,
      shiftVisibleRangeOnWhitespaceChange: timeOptions.shiftVisibleRangeOnWhitespaceChange === true,
      isDestroyed,
      updateBaseValue(value) {
        if (automaticBaseValue && value) mainScale.setBaseValue(value);
      },
      studiesChanged: (change) => this.#studyHost.dataChanged(change),
      updateTotalBars: (count) => {
        this.#metrics.live.totalBars = count;
        this.#metrics.live.movingAveragePoints = this.#data.movingAverage?.definedCount() ?? 0;
      },
      invalidate,
      shouldInvalidateInteraction: () => this.#pointer !== undefined,
      liveReplaceNeedsAutoscale(bar) {
        if (!hasPrices(bar) || !mainScale.autoScale) return false;
        const { min, max } = mainScale.visibleRange;
        return bar.high > max || bar.low < min;
      },
      emitVisibleRangeChange: (reason) => this.#viewportEvents.emitVisibleRangeChange(reason),
      emitCrosshairDataChange: () => this.#viewportEvents.emitCrosshairChange('data'),
    });
    const { store, timeDomain: times } = this.#data;

    this.#layers = new ChartLayers(container);
    const { root } = this.#layers;
    try {
      this.#theme = new LiveTheme(root, options.theme);
    } catch (error) {
      root.remove();
      throw error;
    }
    const theme = this.#theme.colors;
    const { fontFamily } = getComputedStyle(root);
    this.#fonts = resolveChartFonts({ fontFamily: fontFamily || undefined, ...options.layout });

    const timeScale = new TimeScale({
      width: this.#area.plan.plotWidth,
      source: times,
      strategy: strategyOf(timeOptions.mode, marketCalendar),
      barSpacing: options.barSpacing,
      minBarSpacing: timeOptions.minBarSpacing,
      maxBarSpacing: timeOptions.maxBarSpacing,
    });
    this.#timeScale = timeScale;
    this.#data.attachTimeScale(timeScale);

    const barWidthRatio = options.barWidthRatio ?? 0.72;
    const scales = new ChartScales(priceFormatter);
    this.#scales = scales;
    const mainPane = this.#model.addPane({ id: MAIN_PANE_ID });
    this.#model.addPriceScale(MAIN_PANE_ID, { id: MAIN_SCALE_ID, position: 'right' });
    scales.addMain(MAIN_SCALE_ID, mainScale, priceOptions);
    this.#geometry = new ChartGeometry({
      panes: () => this.#model.panes,
      weightOf: this.#weights.weightOf,
      plan: () => this.#area.plan,
    });
    this.#scheduler = new FrameScheduler((mask) => this.#drawFrame(mask), frameClock);

    this.#priceLineController = new CanvasPriceLineController({
      assertMutable,
      invalidate,
      defaultColor: () => theme.axis.priceText,
      resolveBinding: (paneId, priceScaleId) => this.#resolveBinding('price line', paneId, priceScaleId),
    });
    this.priceLines = this.#priceLineController.api;
    this.#drawingController = new CanvasDrawingController({
      style: options.drawings ?? {},
      isDestroyed,
      invalidate,
      timeScale,
      geometry: this.#geometry,
      plan: () => this.#area.plan,
      requireScale: (id) => scales.require(id),
      axisFont: () => this.#fonts.axis,
      pointer: () => this.#pointer,
      resolveBinding: (paneId, priceScaleId) => this.#resolveBinding('drawing', paneId, priceScaleId),
      onCancelInteraction: () => this.#interaction.releasePointers(),
    });
    this.drawings = this.#drawingController.api;

    this.#scene = {
      model: this.#model,
      scales,
      weights: this.#weights,
      dataController: this.#data,
      priceLines: this.#priceLineController,
      theme,
      barWidthRatio,
      managedSeries: this.#managedSeries,
      publicScaleIds: new Set(),
      plotHeight,
      hasBoundDrawing: (paneId, scaleId) => this.#drawingController.hasBoundDrawing(paneId, scaleId),
      assertMutable,
      changed: () => this.#sceneChanged(),
      invalidate,
      emitVisibleRangeChange: (reason) => this.#viewportEvents.emitVisibleRangeChange(reason),
    };
    this.#paneControls = new PaneControls(this.#scene);
    this.#priceScaleControls = new PriceScaleControls(this.#scene, (reason) =>
      this.#viewportEvents.emitCrosshairChange(reason),
    );
    this.panes = this.#paneControls.api;
    this.priceScales = this.#priceScaleControls.api;
    this.series = new SeriesControls(this.#scene, this.#priceScaleControls).api;
    this.#addPrimarySeries();
    if (movingAverage) addMovingAverage(this.#scene, movingAverage, () => theme.study.palette[0]!);

    this.#marksHost = new CanvasMarksHost({
      isDestroyed,
      invalidate,
      store: () => store,
      seriesType: () => this.#look.seriesType,
    });
    this.marks = this.#marksHost.api;

    const studyColors = () => ({
      palette: theme.study.palette,
      trend: {
        up: theme.series.up.body,
        down: theme.series.down.body,
        oscillator: theme.text.primary,
        signal: theme.drawing.line,
      },
    });
    this.#studyHost = new CanvasStudyHost({
      ...options.studies,
      store,
      model: this.#model,
      mainPane,
      marksHost: this.#marksHost,
      // Other series' data are none of the studies' business.
      dataVersion: () => store.version,
      isDestroyed,
      invalidate,
      colors: studyColors,
      registerPaneScale: (scale, pane) => {
        registerOwnedPaneScale(this.#scene, scale);
        this.#weights.set(pane.id, DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT);
      },
      unregisterPaneScale: (scaleId, paneId) => {
        scales.remove(scaleId);
        this.#weights.remove(paneId);
        this.#priceLineController.removeOwnedByPane(paneId);
      },
      onResourcesChanged: () => this.#sceneChanged(),
    });
    this.studies = this.#studyHost.api;

    const reportPluginError = createErrorReporter(options.onPluginError);
    this.#overlayHost = new CanvasOverlayHost(reportPluginError);
    this.#primitiveHost = new CanvasPrimitiveHost({
      overlayHost: this.#overlayHost,
      invalidate,
      isDestroyed,
      reportError: reportPluginError,
    });
    this.extensions = this.#primitiveHost.api;
    this.#state = new CanvasStateLifecycle({
      scene: this.#scene,
      panes: this.panes,
      priceScales: this.priceScales,
      series: this.series,
      studyHost: this.#studyHost,
      studyColors,
      drawings: this.#drawingController,
      timeScale,
      plotWidth: () => this.#area.plan.plotWidth,
      setRestoringState: (isRestoring) => {
        this.#isRestoringState = isRestoring;
      },
      emitCrosshairChange: (reason) => this.#viewportEvents.emitCrosshairChange(reason),
    });
    this.#pluginHost = new CanvasChartPluginHost({
      isDestroyed,
      reportError: reportPluginError,
      createContext: (pluginId, onDispose) =>
        createPluginContext(
          {
            chart: pluginChartOf<CanvasChart>(this),
            overlayHost: this.#overlayHost,
            registerStateExtension: (extension) => this.registerStateExtension(extension),
            isDestroyed,
            invalidate,
          },
          pluginId,
          onDispose,
        ),
    });
    this.plugins = this.#pluginHost.api;

    this.#viewportEvents = new CanvasViewportEvents({
      isDestroyed,
      isRestoringState: () => this.#isRestoringState,
      timeScale,
      times,
      store,
      movingAverage: this.#data.movingAverage,
      primaryIndexAtTime: (time) => this.#data.primaryIndexAtTime(time),
      dataVersion: () => this.#data.dataVersion,
      crosshairOptions: () => this.#look.crosshair,
      plotSize: () => ({ width: this.#area.plan.plotWidth, height: this.#area.plan.plotHeight }),
      pointer: () => this.#pointer,
      setPointer: (point, { verticalVisible = true } = {}) => {
        this.#pointer = point;
        this.#isVerticalVisible = verticalVisible;
      },
      invalidateInteraction: () => invalidate(InvalidationMask.Interaction),
      resolveMagnetY: (close) => this.priceToCoordinate(close),
    });
    this.#interaction = new CanvasInteractionController({
      canvas: root,
      root,
      interaction,
      wheelZoomSensitivity: timeOptions.wheelZoomSensitivity ?? DEFAULT_WHEEL_ZOOM_SENSITIVITY,
      timeScale,
      geometry: this.#geometry,
      overlayHost: this.#overlayHost,
      marksHost: this.#marksHost,
      primitiveHost: this.#primitiveHost,
      plan: () => this.#area.plan,
      overlayCoordinates: () => this.#overlayCoordinates(),
      requireScale: (id) => scales.require(id),
      setAutoScale: (id, isOn) => this.#priceScaleControls.setAutoScale(id, isOn),
      priceAxisAutoButtonAt: (x, y) => {
        const layouts = this.#geometry.paneLayouts();
        const area = { layouts, scales, geometry: this.#geometry, fonts: this.#fonts };
        return priceAxisAutoButtonAt(x, y, enumeratePriceAxisAutoButtons(area));
      },
      paneWeight: this.#weights.weightOf,
      setPaneWeights: (weights) => {
        for (const [id, weight] of Object.entries(weights)) this.#weights.set(id, weight);
        this.#sceneChanged();
        invalidate(InvalidationMask.All);
      },
      notifyPaneLayoutChange: this.#paneControls.notifyLayoutChange,
      drawings: this.#drawingController,
      pointer: () => this.#pointer,
      setPointer: (point) => {
        this.#pointer = point;
        this.#isVerticalVisible = true;
      },
      invalidate,
      emitVisibleRangeChange: (reason) => this.#viewportEvents.emitVisibleRangeChange(reason),
      emitCrosshairChange: (reason) => this.#viewportEvents.emitCrosshairChange(reason),
      clearCrosshair: (reason) => this.#viewportEvents.clearCrosshair(reason),
      fitContent: () => this.fitContent(),
      scrollToRealtime: () => this.scrollToRealtime(),
      markInteractionStarted: (time) => this.#metrics.interactionStarted(time),
    });
    this.insight = createChartInsightApi({
      subscribeCrosshairChange: (listener) => this.#viewportEvents.subscribeCrosshairChange(listener),
      subscribePrimitiveHit: this.extensions.subscribeHit,
      subscribeMarkHit: this.marks.subscribeHit,
      priceLines: () => this.#priceLineController.snapshot(),
      priceToCoordinate: (price) => this.priceToCoordinate(price),
      coordinateToPrice: (y) => this.coordinateToPrice(y),
    });

    const { animation } = options.lastPrice ?? {};
    const isPulsing = PULSING_TYPES.includes(this.#look.seriesType);
    this.#lastPriceAnimation = new LastPriceAnimationController(
      animation ?? (isPulsing ? 'on-data-update' : 'disabled'),
    );
    this.#fitting = new PriceScaleFitting({
      panes: () => this.#model.panes,
      scales,
      timeScale,
      times,
      fontSize: () => this.#fonts.fontSize,
      extraRange: (scaleId) => this.#extraRange(scaleId),
    });
    this.#painter = new FramePainter({
      layers: this.#layers,
      area: this.#area,
      fitting: this.#fitting,
      timeScale,
      times,
      metrics: this.#metrics,
      timeZone: this.#timeZone,
      fixedAxisWidth: priceAxisWidth === 'auto' ? undefined : priceAxisWidth,
      areaChanged: () => this.#areaChanged(),
      legendItems: () => this.legendItems(),
      status: () => this.#status,
      crosshair: () => this.#viewportEvents.createCrosshairChange('move'),
      isVerticalVisible: () => this.#isVerticalVisible,
      hasForeground: () =>
        this.#isPulsing() || this.#overlayHost.has('interaction') || this.drawings.list().length > 0,
      read: () => ({
        look: this.#look,
        theme,
        fonts: this.#fonts,
        geometry: this.#geometry,
        scales,
        timeScale,
        times,
        store,
        priceLines: this.#priceLineController.snapshot(),
        lastValues: this.listManagedLastValueMarkers(),
        lastPriceAnimation: this.#lastPriceAnimation,
        priceFormatter,
        volumeFormatter,
        formatTime: this.#formatTime,
        pointer: this.#pointer,
        drawLayers: (layer, context) => {
          const hasMarks = layer === 'series' && this.marks.list().length > 0;
          if (!hasMarks && !this.#overlayHost.has(layer) && this.drawings.list().length === 0) return;
          const { plotLeft } = this.#area.plan;
          const coordinates = this.#overlayCoordinates();
          const hosts = {
            drawings: this.#drawingController,
            overlayHost: this.#overlayHost,
            marksHost: this.#marksHost,
          };
          drawCanvasPluginOverlays(
            { ...hosts, plotLeft, overlayCoordinates: () => coordinates },
            layer,
            context,
          );
        },
      }),
    });

    this.#sceneChanged();
    this.#layers.host.measure();
    this.resize();
    this.#stopFollowing = this.#layers.host.follow(this.resize);
    try {
      for (const primitive of options.extensions ?? []) this.extensions.attach(primitive);
    } catch (error) {
      this.destroy();
      throw error;
    }
  }

  // Data of the primary series

  setData(bars: readonly Bar[]): void {
    this.#data.setData(bars);
    if (bars.length === 0) this.#lastPriceAnimation.onDataCleared();
  }
  appendData(bars: readonly Bar[]): void {
    this.#data.appendData(bars);
    if (bars.length > 0) this.#lastPriceAnimation.onRealtimeUpdate();
  }
  updateData(bar: Bar): void {
    this.#data.updateData(bar);
    this.#lastPriceAnimation.onRealtimeUpdate();
  }
  prependData(bars: readonly Bar[]): void {
    this.#data.prependData(bars);
  }
  replaceRange(fromTime: number, toTime: number, bars: readonly Bar[]): void {
    this.#data.replaceRange(fromTime, toTime, bars);
  }
  removeRange(fromTime: number, toTime: number): void {
    this.#data.removeRange(fromTime, toTime);
  }
  /** Changes of any series, as one: all or none. */
  transaction(update: (recorder: SeriesRecorder) => void): void {
    this.#data.transaction(update);
  }
  /** For feeds that hand over their whole list each time: only what differs is changed. */
  applyCandleDelta(previous: readonly Bar[], next: readonly Bar[]): 'noop' | 'reset' | 'patch' {
    if (this.#isDestroyed) return 'noop';
    const delta = compareCandles(previous, next);
    if (delta.kind === 'reset') {
      this.#data.setData(next);
      if (next.length > 0) this.#lastPriceAnimation.onRealtimeUpdate();
    }
    if (delta.kind === 'patch') {
      if (delta.live) this.#data.updateData(delta.live);
      this.#data.appendData(delta.appended);
      this.#lastPriceAnimation.onRealtimeUpdate();
    }
    return delta.kind;
  }

  // View

  /** A new record at each reading, which tells the state of the moment. */
  get viewport() {
    const { store } = this.#data;
    const { visibleTimeRange } = this.#timeScale;
    return {
      visibleLogicalRange: { ...this.#timeScale.visibleRange },
      visibleTimeRange: visibleTimeRange && { ...visibleTimeRange },
      dataLength: store.length,
      dataVersion: this.#data.dataVersion,
      dataAt: (index: number) => store.barAt(index),
      setVisibleTimeRange: (range: TimeRange) => this.setVisibleTimeRange(range),
      setVisibleLogicalRange: (range: LogicalRange) => this.setVisibleLogicalRange(range),
      subscribe: (listener: (change: VisibleRangeChange) => void) =>
        this.subscribeVisibleRangeChange(listener),
    };
  }
  timeToLogical(time: number): number | undefined {
    return this.#timeScale.timeToLogical(time);
  }
  logicalToTime(logical: number): number | undefined {
    return this.#timeScale.logicalToTime(logical);
  }
  timeToCoordinate(time: number): number | undefined {
    return this.#timeScale.timeToCoordinate(time);
  }
  coordinateToTime(x: number): number | undefined {
    return this.#timeScale.coordinateToTime(x);
  }
  /** Of the main pane; counted from the chart's top. */
  priceToCoordinate(price: number): number | undefined {
    const layout = this.#isDestroyed ? undefined : this.#geometry.mainPaneLayout();
    if (!layout || !Number.isFinite(price)) return undefined;
    const y = layout.top + this.#scales.require(MAIN_SCALE_ID).priceToCoordinate(price);
    return Number.isFinite(y) ? y : undefined;
  }
  coordinateToPrice(y: number): number | undefined {
    const layout = this.#isDestroyed ? undefined : this.#geometry.mainPaneLayout();
    if (!layout || !(y >= layout.top && y <= layout.top + layout.height)) return undefined;
    const price = this.#scales.require(MAIN_SCALE_ID).coordinateToPrice(y - layout.top);
    return Number.isFinite(price) ? price : undefined;
  }

  fitContent(): void {
    this.#moveView(() => this.#timeScale.fitContent());
    this.#fitting.begin();
  }
  scrollToRealtime(): void {
    this.#moveView(() => this.#timeScale.scrollToRightEdge());
  }
  isAtRealtime(): boolean {
    return this.#timeScale.isAtRightEdge();
  }
  /** False when there is no such range. */
  setVisibleTimeRange(range: TimeRange): boolean {
    return this.#moveView(() => this.#timeScale.setVisibleTimeRange(range));
  }
  setVisibleLogicalRange(range: LogicalRange): boolean {
    return this.#moveView(() => this.#timeScale.setVisibleLogicalRange(range));
  }
  setCrosshairPosition(position?: { time: number; y?: number; verticalVisible?: boolean }): boolean {
    return this.#viewportEvents.setCrosshairPosition(position);
  }

  setPriceRange(range: PriceRange): void {
    this.priceScales.setRange(MAIN_SCALE_ID, range);
  }
  setAutoScale(isAutomatic: boolean): void {
    this.priceScales.setAutoScale(MAIN_SCALE_ID, isAutomatic);
  }
  getAutoScale(): boolean {
    return this.getPriceRange().autoScale;
  }
  /** After the chart's end, as it was then. */
  getPriceRange(): PriceRangeState {
    const { autoScale, visibleRange } = this.#mainScale;
    return { autoScale, range: visibleRange };
  }

  // Look

  applyOptions(patch: CanvasChartOptionsPatch): void {
    if (this.#isDestroyed) return;
    const before = this.#look;
    this.#look = changeLook(before, patch);
    const { seriesType, smooth, baselineGuideLineVisible } = this.#look;
    if (
      seriesType !== before.seriesType ||
      smooth !== before.smooth ||
      baselineGuideLineVisible !== before.baselineGuideLineVisible
    )
      this.#rebindPrimarySeries();
    if (patch.theme) this.#theme.apply(patch.theme);
    if (patch.layout) this.#fonts = resolveChartFonts({ ...this.#fonts, ...patch.layout });
    const { animation } = patch.lastPrice ?? {};
    if (animation) this.#lastPriceAnimation.setMode(animation);
    this.#formatTime = createFormatTime(this.#timeZone, this.#look.timePrecision);
    this.#fitting.begin();
    this.#invalidate(InvalidationMask.All);
  }
  setSeriesType(seriesType: SeriesType): void {
    this.applyOptions({ seriesType });
  }
  /** Without colours of its own the chart takes those that the page has now. */
  setTheme(theme: ThemeInput): void {
    this.applyOptions({ theme });
  }
  getTheme(): ChartTheme {
    return this.#theme.colors;
  }
  /** Above it the last price counts as risen. */
  setLastPriceReference(price: number | undefined): void {
    if (this.#isDestroyed || this.#look.lastPrice.referencePrice === price) return;
    this.#look = { ...this.#look, lastPrice: { ...this.#look.lastPrice, referencePrice: price } };
    this.#invalidate(InvalidationMask.Series | InvalidationMask.SkipAutoScale);
  }
  setStatus({ kind }: { kind: StatusKind }): void {
    if (this.#isDestroyed || kind === this.#status) return;
    this.#status = kind;
    this.#invalidate(InvalidationMask.Interaction);
  }
  legendItems(): LegendItem[] {
    return listLegendItems(this.#data.store, this.#look, this.#theme.colors, this.#managedSeries.values());
  }
  listManagedLastValueMarkers(): LastValueMarker[] {
    return listLastValues(this.#managedSeries.values());
  }
  getMetrics(): CanvasChartMetrics {
    return this.#metrics.read();
  }

  // Make-up

  /** Panes, scales, series without their data, studies, drawings and the view, as a record that can be stored. */
  exportState(): CanvasChartState {
    return this.#state.exportState();
  }
  restoreState(state: unknown): void {
    this.#state.restoreState(state);
  }
  registerStateExtension(extension: CanvasStateExtension): () => void {
    return this.#state.registerStateExtension(extension);
  }

  // News

  subscribeVisibleRangeChange(listener: (change: VisibleRangeChange) => void): () => void {
    return this.#viewportEvents.subscribeVisibleRangeChange(listener);
  }
  subscribeCrosshairChange(listener: (change: CrosshairChange) => void): () => void {
    return this.#viewportEvents.subscribeCrosshairChange(listener);
  }
  /** After every frame, in that frame. */
  subscribePaint(listener: (news: PaintNews) => void): () => void {
    return this.#paintListeners.add(listener);
  }
  subscribeDestroy(listener: () => void): () => void {
    return this.#destroyListeners.add(listener);
  }

  /** Fits the chart to its element and draws it at once. While it is hidden nothing changes, and no frame is asked for. */
  readonly resize = (): void => {
    if (this.#isDestroyed) return;
    const { width, height } = this.#layers.host.size;
    this.#isHidden = width === 0 || height === 0;
    if (this.#isHidden) return;
    this.#area.resize(width, height);
    this.#layers.fit(this.#area.plan.width, this.#area.plan.height);
    this.#areaChanged();
    this.#fitting.begin();
    this.#scheduler.flushNow(InvalidationMask.All);
    this.#layoutListeners.notify(this.layout.get());
    this.#viewportEvents.emitVisibleRangeChange('resize');
    this.#viewportEvents.emitCrosshairChange('viewport');
  };

  destroy(): void {
    if (this.#isDestroyed) return;
    this.#isDestroyed = true;
    this.#destroyListeners.notify('destroyed');
    this.#destroyListeners.clear();
    this.#pluginHost.destroy();
    this.#state.destroy();
    this.#primitiveHost.clear();
    this.#overlayHost.clear();
    this.#studyHost.destroy();
    this.#marksHost.destroy();
    this.#scheduler.destroy();
    this.#stopFollowing?.();
    this.#interaction.destroy();
    this.#layers.root.remove();
    this.#model.destroy();
    this.#viewportEvents.clearListeners();
    this.#paintListeners.clear();
    this.#layoutListeners.clear();
    this.#managedSeries.clear();
  }

  get #mainScale() {
    return this.#scales.require(MAIN_SCALE_ID);
  }

  readonly #invalidate = (mask: number): void => {
    if (!this.#isHidden) this.#scheduler.invalidate(mask);
  };

  #assertMutable(): void {
    if (this.#isDestroyed) throw new Error('Canvas chart is destroyed');
  }

  #moveView<Result>(move: () => Result): Result {
    const moved = move();
    const { Series, AutoScale, Interaction } = InvalidationMask;
    this.#invalidate(Series | AutoScale | Interaction);
    this.#viewportEvents.emitVisibleRangeChange('zoom');
    this.#viewportEvents.emitCrosshairChange('viewport');
    return moved;
  }

  #drawFrame(mask: number): void {
    const drawn = this.#painter.draw(mask);
    if (this.#status === 'loading' || this.#isPulsing())
      this.#scheduler.requestContinuous(InvalidationMask.Interaction);
    else this.#scheduler.cancelContinuous(InvalidationMask.Interaction);
    // Something else may stand under a resting pointer now.
    if (drawn.mask & InvalidationMask.Series) this.#interaction.refreshHover();
    this.#paintListeners.notify(drawn);
  }

  #isPulsing(): boolean {
    const now = performance.now();
    if (this.#lastPriceAnimation.isActive(now)) return true;
    return [...this.#managedSeries.values()].some(({ animation }) => animation?.isActive(now));
  }

  /** Panes, scales or series came or went. */
  #sceneChanged(): void {
    const { panes } = this.#model;
    const count = (counted: (pane: (typeof panes)[number]) => number) =>
      panes.reduce((sum, pane) => sum + counted(pane), 0);
    Object.assign(this.#metrics.live, {
      paneCount: panes.length,
      priceScaleCount: count(({ priceScales }) => priceScales.length),
      seriesCount: count(({ series }) => series.length),
    });
    this.#fitting.begin();
    this.#areaChanged();
    this.#invalidate(InvalidationMask.All);
  }

  #areaChanged(): void {
    this.#geometry.reset();
    this.#timeScale.setWidth(this.#area.plan.plotWidth);
    for (const { pane, height } of this.#geometry.paneLayouts())
      for (const { id } of pane.priceScales) this.#scales.require(id).setHeight(height);
  }

  #overlayCoordinates(): OverlayCoordinates {
    const { plotWidth, plotHeight, timeAxisHeight } = this.#area.plan;
    const main = this.#geometry.mainPaneLayout();
    return {
      width: plotWidth,
      height: plotHeight,
      timeAxisHeight,
      mainPaneTop: main?.top ?? 0,
      mainPaneHeight: main?.height ?? plotHeight,
      barSpacing: this.#timeScale.barSpacing,
      theme: this.#theme.colors,
      timeToCoordinate: (time) => this.timeToCoordinate(time),
      coordinateToTime: (x) => this.coordinateToTime(x),
      priceToCoordinate: (price) => this.priceToCoordinate(price),
      coordinateToPrice: (y) => this.coordinateToPrice(y),
    };
  }

  /** What a scale must show beside its series. */
  #extraRange(scaleId: string): PriceRange | undefined {
    let range = scaleId === MAIN_SCALE_ID ? this.#primitiveHost.collectAutoscalePriceRange() : undefined;
    for (const { includeInAutoscale, priceScaleId, price } of this.#priceLineController.snapshot())
      if (includeInAutoscale && priceScaleId === scaleId)
        range = joinRanges(range, { min: price, max: price });
    return range;
  }

  #resolveBinding(kind: 'drawing' | 'price line', paneId?: string, priceScaleId?: string) {
    const scale = priceScaleId === undefined ? undefined : this.#model.priceScale(priceScaleId);
    const pane = this.#model.pane(paneId ?? scale?.paneId ?? MAIN_PANE_ID);
    if (scale && scale.paneId !== pane.id)
      throw new RangeError(`Canvas ${kind} scale ${scale.id} does not belong to pane ${pane.id}`);
    const bound = scale ?? pane.priceScales[0];
    if (!bound) throw new Error(`Canvas ${kind} pane has no price scale: ${pane.id}`);
    return { paneId: pane.id, priceScaleId: bound.id };
  }

  #addPrimarySeries(zOrder?: number): void {
    const { theme, barWidthRatio } = this.#scene;
    const ground = { store: this.#data.store, theme, barWidthRatio };
    this.#model.addSeries({
      id: PRIMARY_SERIES_ID,
      paneId: MAIN_PANE_ID,
      priceScaleId: MAIN_SCALE_ID,
      implementation: createPrimarySeriesRenderer(this.#look.seriesType, ground, () => this.#look),
      zOrder,
    });
  }
  #rebindPrimarySeries(): void {
    const zOrder = this.#model.pane(MAIN_PANE_ID).series.findIndex(({ id }) => id === PRIMARY_SERIES_ID);
    this.#model.removeSeries(PRIMARY_SERIES_ID);
    this.#addPrimarySeries(zOrder);
  }
}
