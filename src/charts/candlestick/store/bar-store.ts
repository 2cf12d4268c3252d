import type { Bar, BarSpace, ChartSymbol, Crosshair, Period, VisibleEntry, VisibleRange } from '../bar';
import { SCALE_MULTIPLIER, SymbolDefaultPrecisionConstants, UpdateLevel } from '../constants';
import type { Chart, ChartActions, ChartActionType } from '../contract';
import type { ChartOptions } from '../options';
import { ActionRegistry } from './action';
import { type DataLoader, LoadState, type LoadType, type MoreBars } from './data-loader';
import { ChartSettings } from './settings';
import {
  dataIndexToTimestamp,
  floatIndexToTimestamp,
  timestampToDataIndex,
  timestampToFloatIndex,
} from './time-index';
import { DEFAULT_OFFSET_RIGHT_DISTANCE, Viewport } from './viewport';
import { highLowOf, visibleEntries } from './visible-bars';

const getDefaultVisibleRange = (): VisibleRange => ({ from: 0, to: 0, realFrom: 0, realTo: 0 });

type CrosshairOptions = { notInvalidate?: boolean; notExecuteAction?: boolean; forceInvalidate?: boolean };

/** The bars, which of them are on screen, and where the pointer stands among them. */
export abstract class BarStore extends ChartSettings {
  protected readonly chart: Chart;
  protected readonly actions = new ActionRegistry();
  readonly #load = new LoadState();
  readonly #view = new Viewport();
  #bars: Bar[] = [];
  #symbol: ChartSymbol | null = null;
  #period: Period | null = null;
  #offsetRightDistance = DEFAULT_OFFSET_RIGHT_DISTANCE;
  #scrollStart = 0;
  #zoomEnabled = true;
  #scrollEnabled = true;
  #visibleRange = getDefaultVisibleRange();
  #visibleEntries: VisibleEntry[] | null = null;
  #highLow: ReturnType<typeof highLowOf> | null = null;
  #crosshair: Crosshair = {};

  constructor(chart: Chart, options: ChartOptions) {
    super(chart, options);
    this.chart = chart;
  }

  /** The bars have changed: what hangs on them is calculated and drawn anew. */
  protected abstract dataChanged(): void;
  protected abstract symbolChanged(): void;

  // ---- Actions

  subscribeAction<Type extends ChartActionType>(
    type: Type,
    callback: (data: ChartActions[Type]) => void,
  ): void {
    this.actions.subscribe(type, callback);
  }

  unsubscribeAction<Type extends ChartActionType>(
    type: Type,
    callback?: (data: ChartActions[Type]) => void,
  ): void {
    this.actions.unsubscribe(type, callback);
  }

  executeAction<Type extends ChartActionType>(type: Type, data: ChartActions[Type]): void {
    this.actions.execute(type, data);
  }

  hasAction(type: ChartActionType): boolean {
    return this.actions.has(type);
  }

  // ---- Series

  getSymbol(): ChartSymbol | null {
    return this.#symbol;
  }

  setSymbol(symbol: Partial<ChartSymbol> & { ticker: string }): void {
    this.resetData(() => {
      this.#symbol = {
        pricePrecision: SymbolDefaultPrecisionConstants.PRICE,
        volumePrecision: SymbolDefaultPrecisionConstants.VOLUME,
        ...this.#symbol,
        ...symbol,
      };
      this.symbolChanged();
    });
  }

  getPeriod(): Period | null {
    return this.#period;
  }

  setPeriod(period: Period): void {
    this.resetData(() => {
      this.#period = period;
    });
  }

  setDataLoader(loader: DataLoader): void {
    this.resetData(() => {
      this.#load.loader = loader;
    });
  }

  resetData(change?: () => void): void {
    this.#load.reset();
    change?.();
    this.#clearData();
    this.chart.layout({ measureWidth: true, update: true, buildYAxisTick: true });
    this.#processDataLoad('init');
  }

  getDataList(): readonly Bar[] {
    return this.#bars;
  }

  getDataByDataIndex(index: number): Bar | null {
    return this.#bars[index] ?? null;
  }

  #processDataLoad(type: LoadType): void {
    const symbol = this.#symbol;
    const period = this.#period;
    if (!symbol || !period) return;
    const outermost = type === 'init' ? undefined : type === 'forward' ? this.#bars[0] : this.#bars.at(-1);
    this.#load.load(type, { symbol, period }, outermost?.timestamp ?? null, (bars, more) => {
      this.#addBars(bars, type, more);
      if (type === 'init') this.#load.subscribe({ symbol, period }, (bar) => this.#updateBar(bar));
    });
  }

  #addBars(bars: Bar[], type: LoadType, more?: MoreBars): void {
    if (type === 'init') {
      this.#clearData();
      this.#bars = bars;
      this.#view.rightSpace = this.#offsetRightDistance / this.#view.barSpace;
    } else if (type === 'forward') {
      this.#bars = [...bars, ...this.#bars];
    } else {
      this.#bars = [...this.#bars, ...bars];
      this.#view.rightSpace -= bars.length;
      this.#scrollStart -= bars.length;
    }
    this.#load.announce(type, more);
    if (type === 'init' || bars.length > 0) this.#barsChanged();
  }

  /** The running bar as it now is, or the next one. */
  #updateBar(bar: Bar): void {
    const lastIndex = this.#bars.length - 1;
    const last = this.#bars[lastIndex]?.timestamp ?? 0;
    if (bar.timestamp < last) return;
    // In the same list: whoever holds on to it need not start anew at every tick.
    if (bar.timestamp === last && lastIndex >= 0) this.#bars[lastIndex] = bar;
    else {
      this.appendBar(bar);
      // Who looks at the past keeps it, also in the middle of a drag.
      if (this.#view.rightSpace < 0) {
        this.#view.rightSpace--;
        this.#scrollStart--;
      }
    }
    this.#barsChanged();
  }

  protected appendBar(bar: Bar): void {
    this.#bars.push(bar);
  }

  #barsChanged(): void {
    this.#adjustVisibleRange();
    this.#refreshCrosshair();
    this.dataChanged();
  }

  #clearData(): void {
    this.#load.forget();
    this.#bars = [];
    this.#visibleRange = getDefaultVisibleRange();
    this.#visibleEntries = null;
    this.#highLow = null;
    this.#crosshair = {};
  }

  protected releaseData(): void {
    this.#load.reset();
    this.#clearData();
  }

  // ---- What is on screen

  /** True when it is another, and so other bars may be on screen. */
  setTotalBarSpace(width: number): boolean {
    // A hidden chart has no width; its place among the bars must outlast that.
    if (width === this.#view.width || width <= 0) return false;
    this.#view.width = width;
    this.#adjustVisibleRange();
    this.#refreshCrosshair();
    return true;
  }

  getBarSpace(): BarSpace {
    return this.#view.getBarSpace();
  }

  setBarSpace(barSpace: number, adjustBefore?: () => void): void {
    const { min, max } = this.getLayoutOptions().barSpaceLimit;
    if (!(barSpace >= min && barSpace <= max) || barSpace === this.#view.barSpace) return;
    this.#view.barSpace = barSpace;
    adjustBefore?.();
    this.#viewChanged();
  }

  setOffsetRightDistance(distance: number, update = false): this {
    const { limitedBy, maxOffsetDistance } = this.#view;
    this.#offsetRightDistance =
      limitedBy === 'distance' ? Math.min(maxOffsetDistance.right, distance) : distance;
    this.#view.rightSpace = this.#offsetRightDistance / this.#view.barSpace;
    if (update) this.#viewChanged();
    return this;
  }

  getInitialOffsetRightDistance(): number {
    return this.#offsetRightDistance;
  }

  /** The empty space right of the last bar as it is now. */
  getOffsetRightDistance(): number {
    return Math.max(0, this.#view.rightSpace * this.#view.barSpace);
  }

  setLeftMinVisibleBarCount(count: number): void {
    this.#limit('bar_count', () => {
      this.#view.minVisibleBarCount.left = count;
    });
  }

  setRightMinVisibleBarCount(count: number): void {
    this.#limit('bar_count', () => {
      this.#view.minVisibleBarCount.right = count;
    });
  }

  setMaxOffsetLeftDistance(distance: number): void {
    this.#limit('distance', () => {
      this.#view.maxOffsetDistance.left = distance;
    });
  }

  setMaxOffsetRightDistance(distance: number): void {
    this.#limit('distance', () => {
      this.#view.maxOffsetDistance.right = distance;
    });
  }

  #limit(role: 'bar_count' | 'distance', set: () => void): void {
    this.#view.limitedBy = role;
    set();
    this.#viewChanged();
  }

  getLastBarRightSideDiffBarCount(): number {
    return this.#view.rightSpace;
  }

  setLastBarRightSideDiffBarCount(count: number): void {
    this.#view.rightSpace = count;
  }

  isZoomEnabled(): boolean {
    return this.#zoomEnabled;
  }

  setZoomEnabled(enabled: boolean): void {
    this.#zoomEnabled = enabled;
  }

  isScrollEnabled(): boolean {
    return this.#scrollEnabled;
  }

  setScrollEnabled(enabled: boolean): void {
    this.#scrollEnabled = enabled;
  }

  startScroll(): void {
    this.#scrollStart = this.#view.rightSpace;
  }

  /** By so many pixels since `startScroll`; a positive distance brings older bars into view. */
  scroll(distance: number): void {
    if (!this.#scrollEnabled) return;
    const { barSpace, rightSpace } = this.#view;
    const before = rightSpace * barSpace;
    this.#view.rightSpace = this.#scrollStart - distance / barSpace;
    this.#viewChanged();
    const moved = Math.round(before - this.#view.rightSpace * barSpace);
    if (moved !== 0) this.executeAction('onScroll', { distance: moved });
  }

  /** A scale of 1 makes bars a tenth wider. What stands under the anchor stays there. */
  zoom(scale: number, coordinate?: { x?: number } | null, position: 'main' | 'xAxis' = 'main'): void {
    if (!this.#zoomEnabled) return;
    const count = this.#bars.length;
    const x =
      this.getZoomAnchor()[position] === 'last_bar'
        ? this.#view.centreOf(count - 1, count)
        : (coordinate?.x ?? this.#crosshair.x ?? this.#view.width / 2);
    const anchored = this.#view.floatIndexAt(x, count);
    const before = this.#view.barSpace;
    this.setBarSpace(before + (scale * before) / SCALE_MULTIPLIER, () => {
      this.#view.rightSpace += anchored - this.#view.floatIndexAt(x, count);
    });
    const ratio = this.#view.barSpace / before;
    if (ratio !== 1) this.executeAction('onZoom', { scale: ratio });
  }

  #viewChanged(): void {
    this.#adjustVisibleRange();
    this.#refreshCrosshair();
    this.chart.layout({ measureWidth: true, update: true, buildYAxisTick: true });
  }

  #adjustVisibleRange(): void {
    const count = this.#bars.length;
    this.#visibleRange = this.#view.adjust(count);
    // Worked out when somebody asks: with all bars on screen they are many.
    this.#visibleEntries = null;
    this.#highLow = null;
    const { from, to } = this.#visibleRange;
    this.executeAction('onVisibleRangeChange', this.#visibleRange);
    if (from === 0 && this.#load.more.forward) this.#processDataLoad('forward');
    else if (to === count && this.#load.more.backward) this.#processDataLoad('backward');
  }

  getVisibleRange(): VisibleRange {
    return this.#visibleRange;
  }

  getVisibleRangeDataList(): VisibleEntry[] {
    this.#visibleEntries ??= visibleEntries(this.#bars, this.#visibleRange, this.#xOf);
    return this.#visibleEntries;
  }

  getVisibleRangeHighLowPrice(): ReturnType<typeof highLowOf> {
    this.#highLow ??= highLowOf(this.#bars, this.#visibleRange, this.#xOf);
    return this.#highLow;
  }

  // ---- Indexes, times and pixels

  readonly #xOf = (index: number): number => this.dataIndexToCoordinate(index);

  /** Bars stand on whole pixels, so that their wicks are sharp; what lies between them does not. */
  dataIndexToCoordinate(dataIndex: number): number {
    const x = this.#view.centreOf(dataIndex, this.#bars.length);
    return Number.isInteger(dataIndex) ? Math.floor(x) : x;
  }

  coordinateToDataIndex(x: number): number {
    return this.#view.indexAt(x, this.#bars.length);
  }

  coordinateToFloatIndex(x: number): number {
    return this.#view.floatIndexAt(x, this.#bars.length);
  }

  dataIndexToTimestamp(index: number): number | null {
    return dataIndexToTimestamp(this.#bars, this.#period, index);
  }

  timestampToDataIndex(timestamp: number): number {
    return timestampToDataIndex(this.#bars, this.#period, timestamp);
  }

  floatIndexToTimestamp(index: number): number | null {
    return floatIndexToTimestamp(this.#bars, this.#period, index);
  }

  timestampToFloatIndex(timestamp: number): number {
    return timestampToFloatIndex(this.#bars, timestamp);
  }

  // ---- Crosshair

  getCrosshair(): Crosshair {
    return this.#crosshair;
  }

  /** Without a place it stands for the newest bar. */
  setCrosshair(crosshair?: Crosshair | null, options: CrosshairOptions = {}): void {
    const { x, y, paneId } = crosshair ?? {};
    const lastIndex = this.#bars.length - 1;
    const realDataIndex = x === undefined ? lastIndex : this.coordinateToDataIndex(x);
    const dataIndex = Math.max(0, Math.min(realDataIndex, lastIndex));
    const previous = this.#crosshair;
    this.#crosshair = {
      x,
      y,
      paneId,
      realX: this.dataIndexToCoordinate(realDataIndex),
      kLineData: this.#bars[dataIndex],
      realDataIndex,
      dataIndex,
      timestamp: this.dataIndexToTimestamp(realDataIndex) ?? undefined,
    };
    const moved = previous.x !== x || previous.y !== y || previous.paneId !== paneId;
    if (!moved && !options.forceInvalidate) return;
    if (crosshair && paneId !== undefined && this.#crosshair.kLineData && !options.notExecuteAction) {
      this.executeAction('onCrosshairChange', crosshair);
    }
    if (!options.notInvalidate) this.chart.updatePane(UpdateLevel.Overlay);
  }

  #refreshCrosshair(): void {
    this.setCrosshair(this.#crosshair, { notInvalidate: true });
  }
}
