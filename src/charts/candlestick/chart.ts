import type { XAxisSettings } from './axis/x-axis';
import type { Bar, ChartSymbol, Crosshair, Period } from './bar';
import { ChartView } from './chart-view';
import { PaneIdConstants, UpdateLevel } from './constants';
import type { ChartActions, ChartActionType } from './contract';
import { routeEvents } from './input/event-router';
import { createFling } from './input/fling';
import { RELAYOUT_ALL } from './layout/relayout';
import type { ChartOptions, Formatter, HotkeySettings, LayoutOptions, StylesInput } from './options';
import type { DataLoader } from './store/data-loader';
import type { DeepPartial } from './styles/style-types';

/** What pages and widgets use of a candlestick chart. */
export class ChartImp extends ChartView {
  readonly id: string;

  readonly #fling = createFling(this.store);
  readonly #endInput: () => void;

  constructor(id: string, container: HTMLElement, options: ChartOptions = {}) {
    super(container, options);
    this.id = id;
    this.#endInput = routeEvents({
      root: this.root,
      chart: this,
      store: this.store,
      areas: this.panes,
      fling: this.#fling,
      getXAxis: () => this.getXAxis(),
      layout: (flags) => this.layout(flags),
      redrawOverlays: () => this.updatePane(UpdateLevel.Overlay),
    });
  }

  protected override stopFling(): void {
    this.#fling.stop();
  }

  override destroy(): void {
    this.#endInput();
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
