import { CanvasChart } from '../canvas-chart';
import type { Bar } from '../contract';
import type { CanvasChartOptions } from '../options';
import type { SeriesRecorder } from '../store/transaction';
import {
  applyLiveBar,
  type FinancialBatchChange,
  type FinancialDataSource,
  isBatchChange,
} from './data-source';
import {
  FinancialHistoryLoadController,
  type FinancialHistoryLoadState,
  type FinancialHistoryOptions,
} from './history-loading';

type FinancialPreset = 'trading' | 'research';
export type FinancialChartOptions = CanvasChartOptions & {
  symbol?: string;
  /** 'research' begins with a line. */
  preset?: FinancialPreset;
  dataSource?: FinancialDataSource;
  /** Fetches older bars when the user comes near the first one. */
  history?: FinancialHistoryOptions;
};

const STATUS_MESSAGES = { loading: '正在加载行情…', empty: '暂无行情数据', error: '行情加载失败' };

/** A canvas chart with a source of its bars. */
export class FinancialCanvasChart extends CanvasChart {
  readonly symbol: string | undefined;
  readonly preset: FinancialPreset;
  readonly #history: FinancialHistoryLoadController | undefined;
  readonly #stops: ((() => void) | undefined)[] = [];
  /** What the source has given, as the chart shows it. */
  #applied: Bar[] = [];
  #isApplyingHistory = false;
  /** The view moves when a page comes; that alone must not ask for the next. */
  #isTriggerSuppressed = false;

  constructor(container: HTMLElement, options: FinancialChartOptions = {}) {
    const { dataSource, symbol, preset = 'trading', history, ...chartOptions } = options;
    super(container, {
      seriesType: preset === 'research' ? 'line' : 'candlestick',
      // The hours of the stock exchanges; whoever shows other bars asks for another axis.
      timeScale: { mode: 'market' },
      statusMessages: STATUS_MESSAGES,
      ...chartOptions,
    });
    this.symbol = symbol;
    this.preset = preset;
    try {
      if (history) this.#history = this.#followHistory(history);
      if (dataSource?.initial) {
        super.setData(dataSource.initial);
        this.#applied = [...dataSource.initial];
      }
      this.#stops.push(dataSource?.subscribe?.((change) => this.#take(change)));
    } catch (error) {
      this.destroy();
      throw error;
    }
  }

  override setData(bars: readonly Bar[]): void {
    super.setData(bars);
    this.#beginHistory();
  }
  override prependData(bars: readonly Bar[]): void {
    this.#keepHistory(() => super.prependData(bars));
  }
  override replaceRange(fromTime: number, toTime: number, bars: readonly Bar[]): void {
    this.#keepHistory(() => super.replaceRange(fromTime, toTime, bars));
  }
  override removeRange(fromTime: number, toTime: number): void {
    this.#keepHistory(() => super.removeRange(fromTime, toTime));
  }
  override transaction(update: (recorder: SeriesRecorder) => void): void {
    this.#keepHistory(() => super.transaction(update));
  }

  requestMoreHistory(): Promise<FinancialHistoryLoadState> {
    return this.#requireHistory().load(this.#firstTime ?? this.viewport.visibleTimeRange?.from);
  }
  getHistoryLoadState(): FinancialHistoryLoadState {
    return this.#requireHistory().state;
  }
  subscribeHistoryLoadState(listener: (state: FinancialHistoryLoadState) => void): () => void {
    return this.#requireHistory().subscribe(listener);
  }

  override destroy(): void {
    for (const stop of this.#stops.splice(0)) stop?.();
    this.#history?.destroy();
    super.destroy();
  }

  get #firstTime(): number | undefined {
    const { dataLength, dataAt } = this.viewport;
    return dataLength > 0 ? dataAt(0).time : undefined;
  }
  #requireHistory(): FinancialHistoryLoadController {
    if (!this.#history) throw new Error('Financial history is not configured');
    return this.#history;
  }

  #followHistory(options: FinancialHistoryOptions): FinancialHistoryLoadController {
    const history = new FinancialHistoryLoadController(options, (bars) => {
      this.#isApplyingHistory = true;
      this.#isTriggerSuppressed = true;
      try {
        this.prependData(bars);
      } catch (error) {
        this.#isTriggerSuppressed = false;
        throw error;
      } finally {
        this.#isApplyingHistory = false;
      }
    });
    this.#stops.push(
      this.subscribeVisibleRangeChange(({ logicalRange }) => {
        const isDue = !this.#isTriggerSuppressed;
        this.#isTriggerSuppressed = false;
        if (isDue) history.maybeLoad(this.#firstTime, logicalRange.from);
      }),
    );
    return history;
  }

  /** A page under way fits only before the bar that was the first when it was asked for. */
  #keepHistory(change: () => void): void {
    const before = this.#firstTime;
    change();
    if (!this.#isApplyingHistory && this.#firstTime !== before) this.#beginHistory();
  }
  /** Other bars may need older ones at once: what their coming has asked for goes with the reset. */
  #beginHistory(): void {
    this.#history?.reset();
    this.#history?.maybeLoad(this.#firstTime, this.viewport.visibleLogicalRange.from);
  }

  /** What the chart refuses is reported and left out: the feed goes on. */
  #take(change: Bar | FinancialBatchChange): void {
    try {
      if (!isBatchChange(change)) {
        this.updateData(change);
        this.#applied = applyLiveBar(this.#applied, change);
        return;
      }
      if (change.kind === 'replace') this.setData(change.bars);
      else this.#keepHistory(() => this.applyCandleDelta(this.#applied, change.bars));
      this.#applied = [...change.bars];
    } catch (error) {
      reportError(error);
    }
  }
}

export const createChart = (container: HTMLElement, options?: FinancialChartOptions): FinancialCanvasChart =>
  new FinancialCanvasChart(container, options);
