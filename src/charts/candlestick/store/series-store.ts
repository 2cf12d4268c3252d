/*
 * Keeps the bar list for the chosen symbol and period and turns the loader's answers and live bars
 * into changes of it. Changing symbol, period or loader goes through `resetData`, which ends in an
 * 'init' request; its answer fills the list and opens the live subscription. Later answers add
 * bars at either end, while live bars overwrite or extend the end. A subclass hears of this
 * through the abstract hooks and asks for further bars with `loadMoreAround`.
 */
import type { Bar, ChartSymbol, Period } from '../bar';
import { SymbolDefaultPrecisionConstants } from '../constants';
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

/** The bars of one symbol and period, as its loader brings them, and the times that they stand for. */
export abstract class SeriesStore extends ChartSettings {
  protected readonly chart: Chart;
  protected readonly actions = new ActionRegistry();
  readonly #load = new LoadState();
  #bars: Bar[] = [];
  #symbol: ChartSymbol | null = null;
  #period: Period | null = null;

  constructor(chart: Chart, options: ChartOptions) {
    super(chart, options);
    this.chart = chart;
  }

  /**
   * Called with the new symbol already set but the former bars still in the list, since
   * `resetData` clears them only afterwards.
   */
  protected abstract symbolChanged(): void;
  /** So many bars came at once; then `barsChanged` follows, unless there were none. */
  protected abstract barsLoaded(type: LoadType, count: number): void;
  /**
   * Follows an 'init' answer even if it was empty, and each live bar that was accepted.
   */
  protected abstract barsChanged(): void;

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

  // ---- Symbol, period, loader

  getSymbol(): ChartSymbol | null {
    return this.#symbol;
  }

  /**
   * Later spreads win: after a symbol with `pricePrecision` 4, passing only a ticker keeps 4, and
   * the default counts only while no precision was ever given.
   */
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

  /**
   * The order matters: loading is reset before `change` runs, so the change meets no request of
   * the former series, and the new request goes out last, when symbol, period and loader are in
   * place and the list is empty.
   */
  resetData(change?: () => void): void {
    this.#load.reset();
    change?.();
    this.clearData();
    this.chart.layout({ measureWidth: true, update: true, buildYAxisTick: true });
    this.#processDataLoad('init');
  }

  // ---- Bars

  getDataList(): readonly Bar[] {
    return this.#bars;
  }

  getDataByDataIndex(index: number): Bar | null {
    return this.#bars[index] ?? null;
  }

  /** Asks for what lies beyond the bars when they are in view to their end. */
  protected loadMoreAround(from: number, to: number): void {
    // 'forward' means older bars, put before index 0, and 'backward' newer ones. One call asks for
    // one side at most, the older side first when both ends are in view.
    if (from === 0 && this.#load.more.forward) this.#processDataLoad('forward');
    else if (to === this.#bars.length && this.#load.more.backward) this.#processDataLoad('backward');
  }

  #processDataLoad(type: LoadType): void {
    const symbol = this.#symbol;
    const period = this.#period;
    // Lets the setters be called in any order: until both symbol and period are known, a reset
    // only clears.
    if (!symbol || !period) return;
    // The bar next to the gap: the first for 'forward', the last for 'backward'. With an empty
    // list or for 'init' the timestamp passed on is null.
    const outermost = type === 'init' ? undefined : type === 'forward' ? this.#bars[0] : this.#bars.at(-1);
    this.#load.load(type, { symbol, period }, outermost?.timestamp ?? null, (bars, more) => {
      this.#addBars(bars, type, more);
      // Subscribes after the first bars are in the list, so that a live bar has a last bar to be
      // compared with. The other load types reuse this subscription.
      if (type === 'init') this.#load.subscribe({ symbol, period }, (bar) => this.#updateBar(bar));
    });
  }

  /**
   * An 'init' array is kept, not copied, so live bars are later written into that very array. The
   * other types build a new array, and a list fetched earlier no longer grows.
   */
  #addBars(bars: Bar[], type: LoadType, more?: MoreBars): void {
    if (type === 'init') {
      this.clearData();
      this.#bars = bars;
    } else this.#bars = type === 'forward' ? [...bars, ...this.#bars] : [...this.#bars, ...bars];
    this.barsLoaded(type, bars.length);
    // Comes before `barsChanged`, since a hook that calls `loadMoreAround` there reads `more`.
    this.#load.announce(type, more);
    if (type === 'init' || bars.length > 0) this.barsChanged();
  }

  /** The running bar as it now is, or the next one. */
  #updateBar(bar: Bar): void {
    const lastIndex = this.#bars.length - 1;
    // An empty list counts as time 0. A first bar stamped 0 then equals `last`, and the `lastIndex
    // >= 0` check below sends it to `appendBar` instead of writing to index -1.
    const last = this.#bars[lastIndex]?.timestamp ?? 0;
    if (bar.timestamp < last) return;
    // In the same list: whoever holds on to it need not start anew at every tick.
    if (bar.timestamp === last && lastIndex >= 0) this.#bars[lastIndex] = bar;
    else this.appendBar(bar);
    this.barsChanged();
  }

  /**
   * Protected, so that a subclass can do work around the moment the list grows.
   */
  protected appendBar(bar: Bar): void {
    this.#bars.push(bar);
  }

  /**
   * Puts a new array in place instead of emptying the old one, so a list handed out before keeps
   * its bars.
   */
  protected clearData(): void {
    this.#load.forget();
    this.#bars = [];
  }

  protected releaseData(): void {
    this.#load.reset();
    this.clearData();
  }

  // ---- Indexes and times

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
}
