import type { XAxisSettings } from './axis/x-axis';
import type { Bar, BarSpace, ChartSymbol, Coordinate, Crosshair, Period, VisibleRange } from './bar';
import { ChartContents } from './chart-contents';
import { RELAYOUT_ALL } from './chart-panes';
import { PaneIdConstants, SCALE_MULTIPLIER } from './constants';
import type { ChartActions, ChartActionType, ChartPoint } from './contract';
import { EventRouter } from './input/event-router';
import type {
  ChartOptions,
  Formatter,
  HotkeySettings,
  LayoutOptions,
  StylesInput,
  ZoomAnchor,
  ZoomAnchorType,
} from './options';
import type { DataLoader } from './store/data-loader';
import type { DeepPartial } from './styles/style-types';
import { Animation } from './utils/animation';
import { binarySearchNearest } from './utils/nearest';

export type ConversionFilter = { paneId?: string; yAxisId?: string; absolute?: boolean };

/** What pages and widgets use of a candlestick chart. */
export class ChartImp extends ChartContents {
  readonly id: string;

  readonly #events: EventRouter;

  constructor(id: string, container: HTMLElement, options: ChartOptions = {}) {
    super(container, options);
    this.id = id;
    this.#events = new EventRouter(this.root, this);
  }

  override destroy(): void {
    this.#events.destroy();
    super.destroy();
  }

  // ---- Data

  /** A new record loads anew, whatever is in it. */
  setSymbol(symbol: Partial<ChartSymbol> & { ticker: string }): void {
    if (symbol === this.store.getSymbol()) return;
    this.resetYAxes();
    this.store.setSymbol(symbol);
  }

  setPeriod(period: Period): void {
    if (period === this.store.getPeriod()) return;
    this.resetYAxes();
    this.store.setPeriod(period);
  }

  getPeriod(): Period | null {
    return this.store.getPeriod();
  }

  setDataLoader(loader: DataLoader): void {
    this.resetYAxes();
    this.store.setDataLoader(loader);
  }

  resetData(): void {
    this.store.resetData();
  }

  getDataList(): readonly Bar[] {
    return this.store.getDataList();
  }

  // ---- Settings

  setStyles(styles: StylesInput): void {
    this.store.setStyles(styles);
    this.layout(RELAYOUT_ALL);
  }

  setFormatter(formatter: Partial<Formatter>): void {
    this.store.setFormatter(formatter);
    this.layout(RELAYOUT_ALL);
  }

  getFormatter(): Formatter {
    return this.store.getFormatter();
  }

  setLocale(locale: string): void {
    this.store.setLocale(locale);
    this.layout(RELAYOUT_ALL);
  }

  getLocale(): string {
    return this.store.getLocale();
  }

  setTimezone(timezone: string): void {
    this.store.setTimezone(timezone);
    this.layout(RELAYOUT_ALL);
  }

  getTimezone(): string {
    return this.store.getTimezone();
  }

  setThousandsSeparator(separator: { sign: string }): void {
    this.store.setThousandsSeparator(separator);
    this.layout(RELAYOUT_ALL);
  }

  getThousandsSeparator() {
    return this.store.getThousandsSeparator();
  }

  setDecimalFold(fold: { threshold: number }): void {
    this.store.setDecimalFold(fold);
    this.layout(RELAYOUT_ALL);
  }

  getDecimalFold() {
    return this.store.getDecimalFold();
  }

  /** Takes effect with what is made or set next. */
  setLayoutOptions(options: DeepPartial<LayoutOptions>): void {
    this.store.setLayoutOptions(options);
  }

  getLayoutOptions(): LayoutOptions {
    return this.store.getLayoutOptions();
  }

  setHotkey(settings: Partial<HotkeySettings>): void {
    this.store.setHotkey(settings);
  }

  getHotKey(): HotkeySettings {
    return this.store.getHotKey();
  }

  getHotkey(): HotkeySettings {
    return this.store.getHotKey();
  }

  overrideXAxis(settings: XAxisSettings): void {
    this.getXAxisPane().overrideXAxis(settings);
    this.layout({ ...RELAYOUT_ALL, measureWidth: undefined });
  }

  // ---- Place among the bars

  setOffsetRightDistance(distance: number): void {
    this.store.setOffsetRightDistance(distance, true);
  }

  getOffsetRightDistance(): number {
    return this.store.getOffsetRightDistance();
  }

  setMaxOffsetLeftDistance(distance: number): void {
    if (distance >= 0) this.store.setMaxOffsetLeftDistance(distance);
  }

  setMaxOffsetRightDistance(distance: number): void {
    if (distance >= 0) this.store.setMaxOffsetRightDistance(distance);
  }

  setLeftMinVisibleBarCount(count: number): void {
    if (count >= 0) this.store.setLeftMinVisibleBarCount(Math.ceil(count));
  }

  setRightMinVisibleBarCount(count: number): void {
    if (count >= 0) this.store.setRightMinVisibleBarCount(Math.ceil(count));
  }

  setBarSpace(space: number): void {
    this.store.setBarSpace(space);
  }

  getBarSpace(): BarSpace {
    return this.store.getBarSpace();
  }

  getVisibleRange(): VisibleRange {
    return this.store.getVisibleRange();
  }

  setZoomEnabled(enabled: boolean): void {
    this.store.setZoomEnabled(enabled);
  }

  isZoomEnabled(): boolean {
    return this.store.isZoomEnabled();
  }

  setZoomAnchor(anchor: ZoomAnchorType | Partial<ZoomAnchor>): void {
    this.store.setZoomAnchor(anchor);
  }

  getZoomAnchor(): ZoomAnchor {
    return this.store.getZoomAnchor();
  }

  setScrollEnabled(enabled: boolean): void {
    this.store.setScrollEnabled(enabled);
  }

  isScrollEnabled(): boolean {
    return this.store.isScrollEnabled();
  }

  /** Towards older bars when positive. */
  scrollByDistance(distance: number, duration = 0): void {
    this.#events.stopFlingScroll();
    this.store.startScroll();
    if (!(duration > 0)) {
      this.store.scroll(distance);
      return;
    }
    new Animation({ duration })
      .doFrame((elapsed) => this.store.scroll((distance * elapsed) / duration))
      .start();
  }

  scrollToRealTime(duration?: number): void {
    const { bar } = this.store.getBarSpace();
    const slots =
      this.store.getLastBarRightSideDiffBarCount() - this.store.getInitialOffsetRightDistance() / bar;
    this.scrollByDistance(slots * bar, duration);
  }

  /** Puts the bar at the right edge, as far as the limits allow. */
  scrollToDataIndex(index: number, duration?: number): void {
    const slots = this.store.getLastBarRightSideDiffBarCount() + this.getDataList().length - 1 - index;
    this.scrollByDistance(slots * this.store.getBarSpace().bar, duration);
  }

  scrollToTimestamp(timestamp: number, duration?: number): void {
    const bars = this.getDataList();
    if (bars.length > 0) this.scrollToDataIndex(binarySearchNearest(bars, 'timestamp', timestamp), duration);
  }

  /** 1.05 makes bars 5 % wider; what stands at the coordinate stays there. */
  zoomAtCoordinate(scale: number, coordinate?: Partial<Coordinate>, duration = 0): void {
    const { bar } = this.store.getBarSpace();
    const wanted = bar * scale - bar;
    if (!(duration > 0)) {
      this.store.zoom((wanted / bar) * SCALE_MULTIPLIER, coordinate);
      return;
    }
    let reached = 0;
    const step = (elapsed: number) => {
      const progress = (wanted * elapsed) / duration;
      const ratio = (progress - reached) / this.store.getBarSpace().bar;
      reached = progress;
      this.store.zoom(ratio * SCALE_MULTIPLIER, coordinate);
    };
    new Animation({ duration }).doFrame(step).start();
  }

  zoomAtDataIndex(scale: number, index: number, duration?: number): void {
    this.zoomAtCoordinate(scale, { x: this.store.dataIndexToCoordinate(index), y: 0 }, duration);
  }

  zoomAtTimestamp(scale: number, timestamp: number, duration?: number): void {
    const bars = this.getDataList();
    if (bars.length > 0)
      this.zoomAtDataIndex(scale, binarySearchNearest(bars, 'timestamp', timestamp), duration);
  }

  // ---- Values and pixels

  convertToPixel(points: ChartPoint[], filter?: ConversionFilter): Partial<Coordinate>[];
  convertToPixel(point: ChartPoint, filter?: ConversionFilter): Partial<Coordinate>;
  convertToPixel(points: ChartPoint | ChartPoint[], filter: ConversionFilter = {}) {
    const pane = this.contentPane(filter.paneId ?? PaneIdConstants.CANDLE);
    if (!pane) return Array.isArray(points) ? [] : {};
    const yAxis = pane.getYAxisComponentById(filter.yAxisId);
    const top = filter.absolute ? pane.getBounding().top : 0;
    const convert = ({ timestamp, dataIndex, value }: ChartPoint): Partial<Coordinate> => {
      const index = timestamp === undefined ? dataIndex : this.store.timestampToDataIndex(timestamp);
      return {
        ...(index !== undefined && { x: this.store.dataIndexToCoordinate(index) }),
        ...(value !== undefined && yAxis && { y: yAxis.convertToPixel(value) + top }),
      };
    };
    return Array.isArray(points) ? points.map(convert) : convert(points);
  }

  convertFromPixel(coordinates: Partial<Coordinate>[], filter?: ConversionFilter): ChartPoint[];
  convertFromPixel(coordinate: Partial<Coordinate>, filter?: ConversionFilter): ChartPoint;
  convertFromPixel(coordinates: Partial<Coordinate> | Partial<Coordinate>[], filter: ConversionFilter = {}) {
    const pane = this.contentPane(filter.paneId ?? PaneIdConstants.CANDLE);
    if (!pane) return Array.isArray(coordinates) ? [] : {};
    const yAxis = pane.getYAxisComponentById(filter.yAxisId);
    const top = filter.absolute ? pane.getBounding().top : 0;
    const convert = ({ x, y }: Partial<Coordinate>): ChartPoint => {
      const dataIndex = x === undefined ? undefined : this.store.coordinateToDataIndex(x);
      const timestamp = dataIndex === undefined ? null : this.store.dataIndexToTimestamp(dataIndex);
      return {
        ...(dataIndex !== undefined && { dataIndex }),
        ...(timestamp !== null && { timestamp }),
        ...(y !== undefined && yAxis && { value: yAxis.convertFromPixel(y - top) }),
      };
    };
    return Array.isArray(coordinates) ? coordinates.map(convert) : convert(coordinates);
  }

  // ---- Actions

  /** Moves the crosshair from outside; its subscribers are not told. */
  executeAction(type: 'onCrosshairChange', data?: Crosshair): void {
    if (type !== 'onCrosshairChange') return;
    this.store.setCrosshair(data && { paneId: PaneIdConstants.CANDLE, ...data }, { notExecuteAction: true });
  }

  subscribeAction<Type extends ChartActionType>(
    type: Type,
    callback: (data: ChartActions[Type]) => void,
  ): void {
    this.store.subscribeAction(type, callback);
  }

  unsubscribeAction<Type extends ChartActionType>(
    type: Type,
    callback?: (data: ChartActions[Type]) => void,
  ): void {
    this.store.unsubscribeAction(type, callback);
  }

  /** The chart as an image, as sharp as on the screen. */
  getConvertPictureUrl(includeOverlay = false, type = 'jpeg', backgroundColor = '#FFFFFF'): string {
    const { width, height } = this.panes.size;
    const { ratio } = this.getPixelGrid();
    const canvas = document.createElement('canvas');
    canvas.width = Math.round(width * ratio);
    canvas.height = Math.round(height * ratio);
    const picture = canvas.getContext('2d');
    if (!picture) return '';
    picture.scale(ratio, ratio);
    picture.fillStyle = backgroundColor;
    picture.fillRect(0, 0, width, height);
    for (const pane of this.getDrawPanes()) {
      this.getSeparatorPanes().get(pane)?.drawInto(picture);
      pane.drawInto(picture, includeOverlay);
    }
    return canvas.toDataURL(`image/${type}`);
  }
}
