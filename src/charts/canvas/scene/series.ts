import { validateNonEmptyId } from '../checks';
import type { Bar, LinePoint } from '../contract';
import { InvalidationMask } from '../invalidation-mask';
import { LastPriceAnimationController } from '../paint/last-price-animation';
import type { PriceLineApi, PriceLineOptions } from '../price-line-controller';
import { CandlestickStore } from '../store/candlestick-store';
import { checkPositivePrices } from '../store/price-data-checks';
import { ofLine, type SeriesDataOperations, type SeriesRecorder } from '../store/transaction';
import { MAIN_PANE_ID } from './chart-geometry';
import type { ManagedSeries, ManagedSeriesType } from './managed-series';
import { DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT } from './pane-weights';
import type { PriceScaleControls } from './price-scales';
import { forgetPane, registerOwnedPaneScale, type Scene } from './scene';
import { checkLineOptions, readScalePlace, type ScalePlace, type SeriesOptions } from './series-options';
import { createManagedSeriesRenderer } from './series-renderers';
import { syncMainPaneContentBandMargins, VOLUME_OVERLAY_SCALE_MARGINS } from './volume-band';

export type SeriesHandle<Item> = SeriesDataOperations<Item> & {
  readonly id: string;
  /** The same changes as parts of one transaction of the chart. */
  inTransaction(transaction: SeriesRecorder): SeriesDataOperations<Item>;
  /** On the series' own pane and scale; it goes with the series. */
  createPriceLine(options: PriceLineOptions): PriceLineApi;
  remove(): void;
};
type SeriesEntry = {
  id: string;
  type: ManagedSeriesType;
  pane: 'overlay' | 'new';
  paneId: string;
  dataLength: number;
};

export type SeriesApi = {
  addLine(options?: SeriesOptions): SeriesHandle<LinePoint>;
  /** A line that has another colour below a price. */
  addBaseline(options?: SeriesOptions): SeriesHandle<LinePoint>;
  addCandlestick(options?: SeriesOptions): SeriesHandle<Bar>;
  addHistogram(options?: SeriesOptions): SeriesHandle<Bar>;
  list(): SeriesEntry[];
  remove(id: string): void;
};

/** The series that pages add to a chart. They stand on the time axis of the primary series and never make it longer. */
export class SeriesControls {
  readonly api: SeriesApi = Object.freeze<SeriesApi>({
    addLine: (options) => this.#lineHandle(this.#add('line', options)),
    addBaseline: (options) => this.#lineHandle(this.#add('baseline', options)),
    addCandlestick: (options) => this.#barHandle(this.#add('candlestick', options)),
    addHistogram: (options) => this.#barHandle(this.#add('histogram', options)),
    list: () =>
      [...this.#scene.managedSeries.values()].map(({ id, type, paneId, store }) => ({
        id,
        type,
        pane: paneId === MAIN_PANE_ID ? 'overlay' : 'new',
        paneId,
        dataLength: store.length,
      })),
    remove: (id) => this.#remove(id),
  });
  readonly #scene: Scene;
  readonly #priceScales: PriceScaleControls;
  #nextId = 1;
  #nextResource = 1;

  constructor(scene: Scene, priceScales: PriceScaleControls) {
    this.#scene = scene;
    this.#priceScales = priceScales;
    scene.dataController.setValidateSeriesData((id, bars) => this.#checkPrices(this.#require(id), bars));
  }

  #add(type: ManagedSeriesType, options: SeriesOptions = {}): ManagedSeries {
    const { model, managedSeries, dataController, theme, barWidthRatio } = this.#scene;
    this.#scene.assertMutable();
    const id = validateNonEmptyId(options.id ?? `series-${this.#nextId++}`, 'series id');
    if (managedSeries.has(id)) throw new RangeError(`Canvas series id already exists: ${id}`);
    const place = readScalePlace(options);
    checkLineOptions(options);
    const seriesId = `managed-series-${this.#nextResource++}`;
    const valueSource = type === 'histogram' ? (options.valueSource ?? 'close') : undefined;
    const { paneId, scaleId } = this.#findPlace(
      place,
      { ...options, id },
      seriesId,
      valueSource === 'volume',
    );

    const store = new CandlestickStore();
    dataController.registerStore(id, store);
    const made = createManagedSeriesRenderer(type, { store, theme, barWidthRatio }, options);
    model.addSeries({
      id: seriesId,
      paneId,
      priceScaleId: scaleId,
      implementation: made.renderer,
      zOrder: options.zOrder,
    });
    const isOverlay = model.priceScale(scaleId).position === 'overlay';
    const lastValue = options.lastValue && {
      visible: options.lastValue.visible ?? true,
      lineVisible: options.lastValue.lineVisible ?? false,
      labelVisible: options.lastValue.labelVisible ?? true,
      markerVisible: options.lastValue.markerVisible ?? false,
      labelAxis: options.lastValue.labelAxis ?? (isOverlay ? ('host' as const) : ('own' as const)),
      color: options.lastValue.color,
    };
    const series: ManagedSeries = {
      id,
      type,
      ownsPane: place.kind === 'own-pane',
      paneId,
      scaleId,
      seriesId,
      store,
      valueSource,
      lastValue,
      animation: lastValue?.markerVisible ? new LastPriceAnimationController('on-data-update') : undefined,
      options: { ...options, color: made.color },
    };
    managedSeries.set(id, series);
    this.#seriesChanged();
    return series;
  }

  /** Creates pane and scale where the series brings its own. */
  #findPlace(place: ScalePlace, options: SeriesOptions, seriesId: string, isVolume: boolean) {
    const { model, weights } = this.#scene;
    if (place.kind === 'bound') {
      const { paneId, id: scaleId } = model.priceScale(place.scaleId);
      if (options.paneId !== undefined && options.paneId !== paneId)
        throw new RangeError(`Canvas price scale ${scaleId} does not belong to pane ${options.paneId}`);
      return { paneId, scaleId };
    }
    if (place.kind === 'own-pane') {
      const { priceScalePosition: position = 'right', priceScale } = options;
      const pane = model.addPane({ id: seriesId });
      const scale = model.addPriceScale(pane.id, { id: `${seriesId}-${position}`, position });
      try {
        registerOwnedPaneScale(this.#scene, scale, priceScale);
      } catch (error) {
        model.removePane(pane.id);
        throw error;
      }
      weights.set(pane.id, DEFAULT_SECONDARY_PANE_HEIGHT_WEIGHT);
      return { paneId: pane.id, scaleId: scale.id };
    }
    const pane = model.pane(options.paneId ?? MAIN_PANE_ID);
    if (place.kind === 'created') {
      const band = { scaleMargins: VOLUME_OVERLAY_SCALE_MARGINS, topPaddingRatio: 0, bottomPaddingRatio: 0 };
      const isBand = isVolume && place.position === 'overlay';
      const scaleId = this.#priceScales.add({
        ...(isBand ? band : undefined),
        ...options.priceScale,
        id: `${options.id}-scale`,
        paneId: pane.id,
        position: place.position,
      });
      return { paneId: pane.id, scaleId };
    }
    const scale = pane.priceScales[0];
    if (!scale) throw new Error(`Canvas pane has no price scale: ${pane.id}`);
    return { paneId: pane.id, scaleId: scale.id };
  }

  #remove(id: string): void {
    const { model, dataController, priceLines, managedSeries } = this.#scene;
    this.#scene.assertMutable();
    const { ownsPane, paneId, scaleId, seriesId } = this.#require(id);
    model.removeSeries(seriesId);
    dataController.unregisterStore(id);
    managedSeries.delete(id);
    priceLines.removeOwnedBySeries(id);
    if (ownsPane) {
      model.removePane(paneId);
      forgetPane(this.#scene, paneId, [scaleId]);
    } else {
      this.#priceScales.removeIfUnused(scaleId);
    }
    this.#seriesChanged();
  }

  #seriesChanged(): void {
    syncMainPaneContentBandMargins(this.#scene);
    this.#scene.dataController.noteSeriesGraphCommitted();
    this.#scene.changed();
    this.#scene.invalidate(InvalidationMask.All);
    this.#scene.emitVisibleRangeChange('series-data');
  }

  #require(id: string): ManagedSeries {
    const series = this.#scene.managedSeries.get(id);
    if (!series) throw new RangeError(`Unknown Canvas series: ${id}`);
    return series;
  }
  #checkPrices({ scaleId }: ManagedSeries, bars: readonly Bar[]): void {
    if (this.#scene.scales.require(scaleId).mode === 'logarithmic')
      checkPositivePrices(bars, `Logarithmic Canvas price scale ${scaleId}`);
  }

  /** `isLive`: the data have just come in, and the last value shows it. */
  #changeData(
    id: string,
    bars: readonly Bar[],
    change: (store: CandlestickStore) => void,
    isLive = false,
  ): void {
    const series = this.#require(id);
    this.#checkPrices(series, bars);
    const { version } = series.store;
    change(series.store);
    if (series.store.length === 0) series.animation?.onDataCleared();
    else if (isLive) series.animation?.onRealtimeUpdate();
    if (series.store.version === version) return;
    this.#scene.dataController.noteSeriesGraphCommitted();
    this.#scene.invalidate(
      InvalidationMask.Series | InvalidationMask.AutoScale | InvalidationMask.Interaction,
    );
    this.#scene.emitVisibleRangeChange('series-data');
  }

  #dataOperations(id: string): SeriesDataOperations<Bar> {
    const change = this.#changeData.bind(this, id);
    return {
      setData: (bars) => change(bars, (store) => store.setData(bars)),
      appendData: (bars) => change(bars, (store) => store.appendData(bars), bars.length > 0),
      updateData: (bar) => change([bar], (store) => store.updateData(bar), true),
      prependData: (bars) => change(bars, (store) => store.prependData(bars)),
      replaceRange: (from, to, bars) => change(bars, (store) => store.replaceRange(from, to, bars)),
      removeRange: (from, to) => change([], (store) => store.removeRange(from, to)),
    };
  }
  #barHandle(series: ManagedSeries): SeriesHandle<Bar> {
    const data = this.#dataOperations(series.id);
    return this.#handle(series, data, (transaction) => transaction.series(series.id));
  }
  #lineHandle(series: ManagedSeries): SeriesHandle<LinePoint> {
    const data = ofLine(this.#dataOperations(series.id));
    return this.#handle(series, data, (transaction) => transaction.line(series.id));
  }
  #handle<Item>(
    { id, paneId, scaleId }: ManagedSeries,
    data: SeriesDataOperations<Item>,
    inTransaction: SeriesHandle<Item>['inTransaction'],
  ): SeriesHandle<Item> {
    return Object.freeze({
      id,
      ...data,
      inTransaction,
      createPriceLine: (options: PriceLineOptions) =>
        this.#scene.priceLines.create({ ...options, paneId, priceScaleId: scaleId }, id),
      remove: () => this.#remove(id),
    });
  }
}
