import { Listeners } from '@/shared-core/listeners';
import { compareCandles } from './candle-delta';
import { ChartCore, MAIN_SCALE_ID } from './chart-core';
import { checkChartOptions } from './check-options';
import type {
  Bar,
  ChartTheme,
  CrosshairChange,
  LogicalRange,
  Point,
  PriceRange,
  TimeRange,
  VisibleRangeChange,
} from './contract';
import { CanvasDrawingController, type DrawingsApi } from './drawings/canvas-drawing-controller';
import { CanvasInteractionController } from './input/canvas-interaction-controller';
import { CanvasViewportEvents } from './input/canvas-viewport-events';
import { DEFAULT_WHEEL_ZOOM_SENSITIVITY, resolveInteractionOptions } from './input/interaction-options';
import { createChartInsightApi, type InsightApi } from './insight';
import { InvalidationMask } from './invalidation-mask';
import { CanvasOverlayHost } from './layers/canvas-overlay-host';
import { CanvasPrimitiveHost, type ExtensionsApi } from './layers/canvas-primitive-host';
import { drawCanvasPluginOverlays } from './layers/draw-plugin-overlays';
import { type ChartLayout, readChartLayout } from './layout-readout';
import { CanvasMarksHost, type MarksApi } from './marks/canvas-marks-host';
import type { CanvasChartMetrics } from './metrics';
import type {
  CanvasChartOptions,
  CanvasChartOptionsPatch,
  LegendItem,
  SeriesType,
  StatusKind,
  ThemeInput,
} from './options';
import { enumeratePriceAxisAutoButtons, priceAxisAutoButtonAt } from './paint/auto-buttons';
import { FramePainter } from './paint/frame-painter';
import { LastPriceAnimationController, type LastPriceAnimationMode } from './paint/last-price-animation';
import type { LastValueMarker } from './paint/paint-frame';
import { joinRanges } from './paint/series/visible-bars';
import { createErrorReporter } from './plugin-errors';
import { CanvasChartPluginHost, type PluginsApi } from './plugins/canvas-chart-plugin-host';
import { type PluginChart, pluginChartOf } from './plugins/plugin-chart';
import { type CanvasPluginContext, createPluginContext } from './plugins/plugin-context';
import { CanvasPriceLineController, type PriceLinesApi } from './price-line-controller';
import { MAIN_PANE_ID } from './scene/chart-geometry';
import { listLastValues, listLegendItems, listValuesAt } from './scene/latest-values';
import type { ManagedSeries } from './scene/managed-series';
import { addMovingAverage } from './scene/moving-average';
import { DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT } from './scene/pane-weights';
import { PaneControls, type PanesApi } from './scene/panes';
import { PriceScaleControls, type PriceScalesApi } from './scene/price-scales';
import { registerOwnedPaneScale, type Scene } from './scene/scene';
import { type SeriesApi, SeriesControls } from './scene/series';
import { CanvasStateLifecycle } from './state/canvas-state-lifecycle';
import type { CanvasChartState } from './state/chart-state';
import type { CanvasStateExtension } from './state/state-extensions';
import type { SeriesDataOperations, SeriesRecorder } from './store/transaction';
import type { StudiesApi } from './studies/studies-api';
import { CanvasStudyHost } from './studies/study-host';
import { studyColorsOf } from './theme/chart-theme';

type PluginContext = CanvasPluginContext<PluginChart<CanvasChart>>;
type PaintNews = { mask: number; priceTicks: readonly { text: string; y: number }[] };
type PriceRangeState = { autoScale: boolean; range: PriceRange };

const PULSING_TYPES: readonly SeriesType[] = ['line', 'area', 'baseline'];

/**
 * A chart of any series on one time axis. It fills its container; whoever made it destroys it. Its parts are put together
 * on their common core here and nowhere else: each gets what it needs of the others, and asks for what changes.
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
    get: (): ChartLayout => readChartLayout(this.#core.area.plan, this.#core.geometry, this.#paneControls),
    subscribe: (listener: (layout: ChartLayout) => void) => this.#layoutListeners.add(listener),
  });

  readonly #core: ChartCore;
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
  readonly #lastPriceAnimation = new LastPriceAnimationController('disabled');
  readonly #stopFollowing: () => void;

  readonly #paintListeners = new Listeners<PaintNews>();
  readonly #layoutListeners = new Listeners<ChartLayout>();
  readonly #destroyListeners = new Listeners<'destroyed'>();
  #animationMode: LastPriceAnimationMode | undefined;
  #status: StatusKind = 'ready';
  #pointer: Point | undefined;
  #isVerticalVisible = true;
  #isRestoringState = false;

  constructor(container: HTMLElement, options: CanvasChartOptions = {}) {
    checkChartOptions(options);
    const interaction = resolveInteractionOptions(options.interaction);
    const { priceAxisWidth, movingAverage } = options;
    const core = new ChartCore(container, options, {
      draw: (mask) => this.#drawFrame(mask),
      studiesChanged: (change) => this.#studyHost.dataChanged(change),
      emitVisibleRangeChange: (reason) => this.#viewportEvents.emitVisibleRangeChange(reason),
      emitCrosshairChange: (reason) => this.#viewportEvents.emitCrosshairChange(reason),
      mustFollowLiveBar: () => this.#pointer !== undefined || this.drawings.selected() !== undefined,
      extraRange: (scaleId) => this.#extraRange(scaleId),
    });
    this.#core = core;
    this.container = container;
    const { model, layers, scales, weights, data, timeScale, geometry, invalidate, assertMutable } = core;
    const { store, timeDomain: times } = data;
    const { root } = layers;
    const theme = core.theme.colors;
    const isDestroyed = () => core.isDestroyed;
    this.#priceLineController = new CanvasPriceLineController({
      assertMutable,
      invalidate,
      defaultColor: () => theme.axis.priceText,
      resolveBinding: (paneId, priceScaleId) => core.resolveBinding('price line', paneId, priceScaleId),
    });
    this.priceLines = this.#priceLineController.api;
    this.#drawingController = new CanvasDrawingController({
      style: options.drawings ?? {},
      isDestroyed,
      invalidate,
      timeScale,
      geometry,
      plan: () => core.area.plan,
      requireScale: (id) => scales.require(id),
      axisFont: () => core.fonts.axis,
      pointer: () => this.#pointer,
      resolveBinding: (paneId, priceScaleId) => core.resolveBinding('drawing', paneId, priceScaleId),
      onCancelInteraction: () => this.#interaction.releasePointers(),
    });
    this.drawings = this.#drawingController.api;

    this.#scene = {
      model,
      scales,
      weights,
      dataController: data,
      priceLines: this.#priceLineController,
      theme,
      barWidthRatio: core.barWidthRatio,
      managedSeries: this.#managedSeries,
      publicScaleIds: new Set(),
      plotHeight: () => core.area.plan.plotHeight,
      hasBoundDrawing: (paneId, scaleId) => this.#drawingController.hasBoundDrawing(paneId, scaleId),
      assertMutable,
      changed: () => core.sceneChanged(),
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
    if (movingAverage) {
      // It shows prices, too.
      const { minMove, precision } = options.priceScale ?? {};
      const format = { minMove, precision, formatter: core.priceFormatter };
      addMovingAverage(this.#scene, movingAverage, () => theme.study.palette[0]!, format);
    }

    this.#marksHost = new CanvasMarksHost({
      isDestroyed,
      invalidate,
      store: () => store,
      seriesType: () => core.look.seriesType,
    });
    this.marks = this.#marksHost.api;

    const studyColors = () => studyColorsOf(theme);
    this.#studyHost = new CanvasStudyHost({
      ...options.studies,
      store,
      model,
      mainPane: model.pane(MAIN_PANE_ID),
      marksHost: this.#marksHost,
      // Other series' data are none of the studies' business.
      dataVersion: () => store.version,
      isDestroyed,
      invalidate,
      colors: studyColors,
      registerPaneScale: (scale, pane) => {
        registerOwnedPaneScale(this.#scene, scale);
        core.weights.set(pane.id, DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT);
      },
      unregisterPaneScale: (scaleId, paneId) => {
        scales.remove(scaleId);
        core.weights.remove(paneId);
        this.#priceLineController.removeOwnedByPane(paneId);
        this.#drawingController.removeOwnedByPane(paneId);
      },
      onResourcesChanged: () => core.sceneChanged(),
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
      plotWidth: () => core.area.plan.plotWidth,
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
      movingAverage: core.data.movingAverage,
      primaryIndexAtTime: (time) => core.data.primaryIndexAtTime(time),
      dataVersion: () => core.data.dataVersion,
      crosshairOptions: () => core.look.crosshair,
      plotSize: () => ({ width: core.area.plan.plotWidth, height: core.area.plan.plotHeight }),
      pointer: () => this.#pointer,
      setPointer: (point, { verticalVisible = true } = {}) => {
        this.#pointer = point;
        this.#isVerticalVisible = verticalVisible;
      },
      invalidateInteraction: () => invalidate(InvalidationMask.Interaction),
      resolveMagnetY: (close) => this.priceToCoordinate(close),
    });
    this.#interaction = new CanvasInteractionController({
      root,
      interaction,
      wheelZoomSensitivity: options.timeScale?.wheelZoomSensitivity ?? DEFAULT_WHEEL_ZOOM_SENSITIVITY,
      timeScale,
      geometry,
      overlayHost: this.#overlayHost,
      marksHost: this.#marksHost,
      primitiveHost: this.#primitiveHost,
      plan: () => core.area.plan,
      overlayCoordinates: () => core.overlayCoordinates(),
      requireScale: (id) => scales.require(id),
      setAutoScale: (id, isOn) => this.#priceScaleControls.setAutoScale(id, isOn),
      priceAxisAutoButtonAt: (x, y) => {
        const layouts = core.geometry.paneLayouts();
        const area = { layouts, scales, geometry, fonts: core.fonts };
        return priceAxisAutoButtonAt(x, y, enumeratePriceAxisAutoButtons(area));
      },
      paneWeight: core.weights.weightOf,
      setPaneWeights: (weights) => {
        for (const [id, weight] of Object.entries(weights)) core.weights.set(id, weight);
        core.sceneChanged();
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
      markInteractionStarted: (time) => core.metrics.interactionStarted(time),
    });
    this.insight = createChartInsightApi({
      subscribeCrosshairChange: (listener) => this.#viewportEvents.subscribeCrosshairChange(listener),
      subscribePrimitiveHit: this.extensions.subscribeHit,
      subscribeMarkHit: this.marks.subscribeHit,
      priceLines: () => this.#priceLineController.snapshot(),
      priceToCoordinate: (price) => this.priceToCoordinate(price),
      coordinateToPrice: (y) => this.coordinateToPrice(y),
    });

    this.#animateLastPrice(options.lastPrice?.animation);
    this.#painter = new FramePainter({
      layers: core.layers,
      area: core.area,
      fitting: core.fitting,
      timeScale,
      times,
      metrics: core.metrics,
      timeZone: core.timeZone,
      fixedAxisWidth: priceAxisWidth === 'auto' ? undefined : priceAxisWidth,
      areaChanged: () => core.areaChanged(),
      legendItems: () => this.legendItems(),
      status: () => this.#status,
      hasForeground: () =>
        this.#isPulsing() || this.#overlayHost.has('interaction') || !this.#drawingController.isEmpty,
      read: () => ({
        ...this.#readCrosshair(),
        look: core.look,
        theme,
        fonts: core.fonts,
        geometry,
        scales,
        timeScale,
        times,
        store,
        priceLines: this.#priceLineController.snapshot(),
        lastValues: this.listManagedLastValueMarkers(),
        lastPriceAnimation: this.#lastPriceAnimation,
        priceFormatter: core.priceFormatter,
        volumeFormatter: core.volumeFormatter,
        formatTime: core.formatTime,
        pointer: this.#pointer,
        isVerticalVisible: this.#isVerticalVisible,
        drawLayers: (layer, context) => {
          const hasMarks = layer === 'series' && this.marks.list().length > 0;
          if (!hasMarks && !this.#overlayHost.has(layer) && this.#drawingController.isEmpty) return;
          const { plotLeft } = core.area.plan;
          const coordinates = core.overlayCoordinates();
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

    core.sceneChanged();
    core.layers.host.measure();
    this.resize();
    this.#stopFollowing = core.layers.host.follow(this.resize);
    try {
      for (const primitive of options.extensions ?? []) this.extensions.attach(primitive);
    } catch (error) {
      this.destroy();
      throw error;
    }
  }

  // Data of the primary series

  setData(bars: readonly Bar[]): void {
    this.#core.data.setData(bars);
    if (bars.length === 0) this.#lastPriceAnimation.onDataCleared();
  }
  appendData(bars: readonly Bar[]): void {
    this.#core.data.appendData(bars);
    if (bars.length > 0) this.#lastPriceAnimation.onRealtimeUpdate();
  }
  updateData(bar: Bar): void {
    this.#core.data.updateData(bar);
    this.#lastPriceAnimation.onRealtimeUpdate();
  }
  prependData(bars: readonly Bar[]): void {
    this.#core.data.prependData(bars);
  }
  replaceRange(fromTime: number, toTime: number, bars: readonly Bar[]): void {
    this.#core.data.replaceRange(fromTime, toTime, bars);
  }
  removeRange(fromTime: number, toTime: number): void {
    this.#core.data.removeRange(fromTime, toTime);
  }
  /** Changes of any series, as one: all or none. */
  transaction(update: (recorder: SeriesRecorder) => void): void {
    this.#core.data.transaction(update);
  }
  /** For feeds that hand over their whole list each time: only what differs is changed. */
  applyCandleDelta(previous: readonly Bar[], next: readonly Bar[]): 'noop' | 'reset' | 'patch' {
    if (this.#core.isDestroyed) return 'noop';
    const delta = compareCandles(previous, next);
    if (delta.kind === 'reset') {
      this.#core.data.setData(next);
      if (next.length > 0) this.#lastPriceAnimation.onRealtimeUpdate();
    }
    if (delta.kind === 'patch') {
      if (delta.live) this.#core.data.updateData(delta.live);
      this.#core.data.appendData(delta.appended);
      this.#lastPriceAnimation.onRealtimeUpdate();
    }
    return delta.kind;
  }

  // View

  /** A new record at each reading, which tells the state of the moment. */
  get viewport() {
    const { store } = this.#core.data;
    const { visibleTimeRange } = this.#core.timeScale;
    return {
      visibleLogicalRange: { ...this.#core.timeScale.visibleRange },
      visibleTimeRange: visibleTimeRange && { ...visibleTimeRange },
      dataLength: store.length,
      dataVersion: this.#core.data.dataVersion,
      dataAt: (index: number) => store.barAt(index),
      setVisibleTimeRange: (range: TimeRange) => this.setVisibleTimeRange(range),
      setVisibleLogicalRange: (range: LogicalRange) => this.setVisibleLogicalRange(range),
      subscribe: (listener: (change: VisibleRangeChange) => void) =>
        this.subscribeVisibleRangeChange(listener),
    };
  }
  timeToLogical(time: number): number | undefined {
    return this.#core.timeScale.timeToLogical(time);
  }
  logicalToTime(logical: number): number | undefined {
    return this.#core.timeScale.logicalToTime(logical);
  }
  timeToCoordinate(time: number): number | undefined {
    return this.#core.timeScale.timeToCoordinate(time);
  }
  coordinateToTime(x: number): number | undefined {
    return this.#core.timeScale.coordinateToTime(x);
  }
  /** Of the main pane; counted from the chart's top. */
  priceToCoordinate(price: number): number | undefined {
    return this.#core.priceToCoordinate(price);
  }
  coordinateToPrice(y: number): number | undefined {
    return this.#core.coordinateToPrice(y);
  }

  fitContent(): void {
    this.#core.moveView((timeScale) => timeScale.fitContent());
    this.#core.fitting.begin();
  }
  scrollToRealtime(): void {
    this.#core.moveView((timeScale) => timeScale.scrollToRightEdge());
  }
  isAtRealtime(): boolean {
    return this.#core.timeScale.isAtRightEdge();
  }
  /** False when there is no such range. */
  setVisibleTimeRange(range: TimeRange): boolean {
    return this.#core.moveView((timeScale) => timeScale.setVisibleTimeRange(range));
  }
  setVisibleLogicalRange(range: LogicalRange): boolean {
    return this.#core.moveView((timeScale) => timeScale.setVisibleLogicalRange(range));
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
    const { autoScale, visibleRange } = this.#core.mainScale;
    return { autoScale, range: visibleRange };
  }

  // Look

  applyOptions(patch: CanvasChartOptionsPatch): void {
    if (this.#core.isDestroyed) return;
    this.#core.applyOptions(patch);
    this.#animateLastPrice(patch.lastPrice?.animation);
  }
  setSeriesType(seriesType: SeriesType): void {
    this.applyOptions({ seriesType });
  }
  /** Without colours of its own the chart takes those that the page has now. */
  setTheme(theme: ThemeInput): void {
    this.applyOptions({ theme });
  }
  getTheme(): ChartTheme {
    return this.#core.theme.colors;
  }
  /** Above it the last price counts as risen. */
  setLastPriceReference(price: number | undefined): void {
    if (this.#core.isDestroyed || this.#core.look.lastPrice.referencePrice === price) return;
    this.#core.look = {
      ...this.#core.look,
      lastPrice: { ...this.#core.look.lastPrice, referencePrice: price },
    };
    this.#core.invalidate(InvalidationMask.Series | InvalidationMask.SkipAutoScale);
  }
  setStatus({ kind }: { kind: StatusKind }): void {
    if (this.#core.isDestroyed || kind === this.#status) return;
    this.#status = kind;
    this.#core.invalidate(InvalidationMask.Interaction);
  }
  legendItems(): LegendItem[] {
    return listLegendItems(
      this.#core.data.store,
      this.#core.look,
      this.#core.theme.colors,
      this.#managedSeries.values(),
    );
  }
  listManagedLastValueMarkers(): LastValueMarker[] {
    return listLastValues(this.#managedSeries.values());
  }
  getMetrics(): CanvasChartMetrics {
    return this.#core.metrics.read();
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
    if (this.#core.isDestroyed || !this.#core.resize()) return;
    this.#layoutListeners.notify(this.layout.get());
    this.#viewportEvents.emitVisibleRangeChange('resize');
    this.#viewportEvents.emitCrosshairChange('viewport');
  };

  destroy(): void {
    if (this.#core.isDestroyed) return;
    this.#core.isDestroyed = true;
    this.#destroyListeners.notify('destroyed');
    this.#destroyListeners.clear();
    this.#pluginHost.destroy();
    this.#state.destroy();
    this.#primitiveHost.clear();
    this.#overlayHost.clear();
    this.#studyHost.destroy();
    this.#marksHost.destroy();
    this.#core.scheduler.destroy();
    this.#stopFollowing?.();
    this.#interaction.destroy();
    this.#core.layers.root.remove();
    this.#core.model.destroy();
    this.#viewportEvents.clearListeners();
    this.#paintListeners.clear();
    this.#layoutListeners.clear();
    this.#managedSeries.clear();
  }

  #drawFrame(mask: number): void {
    const drawn = this.#painter.draw(mask);
    if (this.#status === 'loading' || this.#isPulsing())
      this.#core.scheduler.requestContinuous(InvalidationMask.Interaction);
    else this.#core.scheduler.cancelContinuous(InvalidationMask.Interaction);
    // Something else may stand under a resting pointer now.
    if (drawn.mask & InvalidationMask.Series) this.#interaction.refreshHover();
    this.#paintListeners.notify(drawn);
  }

  /** Unless somebody has chosen, lines have a ring where they have a dot. */
  #animateLastPrice(mode = this.#animationMode): void {
    this.#animationMode = mode;
    const { seriesType, lastPrice } = this.#core.look;
    const hasRing = lastPrice.markerVisible && PULSING_TYPES.includes(seriesType);
    this.#lastPriceAnimation.setMode(mode ?? (hasRing ? 'on-data-update' : 'disabled'));
  }

  #readCrosshair() {
    const crosshair = this.#viewportEvents.createCrosshairChange('move');
    const time = crosshair.visible ? crosshair.time : undefined;
    return {
      crosshair,
      crosshairValues: time === undefined ? [] : listValuesAt(this.#managedSeries.values(), time),
    };
  }

  #isPulsing(): boolean {
    const now = performance.now();
    if (this.#lastPriceAnimation.isActive(now)) return true;
    return [...this.#managedSeries.values()].some(({ animation }) => animation?.isActive(now));
  }

  /** What a scale must show beside its series. */
  #extraRange(scaleId: string): PriceRange | undefined {
    let range = scaleId === MAIN_SCALE_ID ? this.#primitiveHost.collectAutoscalePriceRange() : undefined;
    for (const { includeInAutoscale, priceScaleId, price } of this.#priceLineController.snapshot())
      if (includeInAutoscale && priceScaleId === scaleId)
        range = joinRanges(range, { min: price, max: price });
    return range;
  }
}
