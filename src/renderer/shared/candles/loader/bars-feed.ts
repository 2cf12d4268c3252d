import type { PricedBar } from '@/charts/canvas/contract';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import type { TradingHours } from '@/shared-core/calendar/trading-hours';
import { formatTime, SECOND_MS, TIME_FORMATS } from '@/shared-core/clock';
import { Listeners } from '@/shared-core/listeners';
import { onTradingDayFetch } from '../../market-parts/refresh/trading-day-start';
import type { KlineBar, KlineSeries } from './kline-series';
import { LiveFeed, type LiveFeedServices } from './live-feed';
import type { KlineHistory } from './load-history';

/** Stands at the end of its period, by day at 00:00 UTC of its trading day. The canvas chart takes it as it is. */
export interface ChartBar extends PricedBar {
  openInterest?: number;
  /** The volatility at the money, in percent. */
  iv?: number;
}

export interface BarsRequest {
  series: KlineSeries;
  /** Names how far back the bars go. */
  window: string;
  /** All bars of the window, or those since a moment. */
  load: (since?: number) => Promise<KlineHistory>;
}

/** Everything about the bars but the price of the last one, which changes with every trade. */
export interface BarsState {
  kind: 'loading' | 'error' | 'ready';
  message: string | null;
  bars: readonly ChartBar[];
  /** What they are bars of: another one is another chart. */
  key: string;
  /** Theirs, also while those of another are awaited. */
  freq: ChartFreq;
  /** Of the last bar: YYYY-MM-DD. */
  tradingDay: string;
  /** Why no live prices can be added just now. */
  liveError: string | null;
}

export interface BarsServices {
  market: LiveFeedServices['market'];
  realtime: LiveFeedServices['realtime'];
  /** Calls back whenever a connection stands anew. */
  onLinked: (listener: () => void) => () => void;
  /** The chart has an axis also without bars: a day is shown before its first trade. */
  showsEmptyDays?: boolean;
}

const NO_BARS: readonly ChartBar[] = [];
const START: BarsState = {
  kind: 'loading',
  message: null,
  bars: NO_BARS,
  key: '',
  freq: '1m',
  tradingDay: '',
  liveError: null,
};

/** In quiet contracts the first trade of a session lets others go first. */
const RETRY_MS = 10 * SECOND_MS;

const keyOf = ({ series, window }: BarsRequest) => [series.ticker, window, series.freq].join(':');

const toChartBar = ({ timestamp: time, atmv: iv, volume, ...bar }: KlineBar): ChartBar => ({
  ...bar,
  time,
  // The chart's volumes are known or 0.
  volume: volume ?? 0,
  ...(iv !== undefined && { iv }),
});

/**
 * The bars of a page's chart: from the history, then from live prices. Whoever draws them hears of every change;
 * `getState` changes only when a bar has come or an older one has changed.
 */
export class BarsFeed {
  readonly #services: BarsServices;
  readonly #stateListeners = new Listeners<void>();
  readonly #barsListeners = new Listeners<void>();
  #state = START;
  #bars = NO_BARS;
  #request: BarsRequest | null = null;
  #hours: TradingHours | null = null;
  #isLive = false;
  #live: LiveFeed | null = null;
  /** Counts the loads: only the answer to the last one is taken. */
  #load = 0;
  #isLoading = false;
  #retry: ReturnType<typeof setTimeout> | undefined;

  constructor(services: BarsServices) {
    this.#services = services;
  }

  readonly getState = (): BarsState => this.#state;
  readonly subscribe = (listener: () => void): (() => void) => this.#stateListeners.add(listener);

  /** With the last bar as it is now. */
  readonly getBars = (): readonly ChartBar[] => this.#bars;
  readonly subscribeBars = (listener: () => void): (() => void) => this.#barsListeners.add(listener);

  /** Runs until the returned function is called. */
  start(): () => void {
    const stops = [
      // Hidden or in a replay, the bars come anew when they go on.
      onTradingDayFetch(() => this.#isLive && this.reload()),
      this.#services.onLinked(() => this.#live?.refresh()),
    ];
    return () => {
      for (const stop of stops) stop();
      this.#stop();
    };
  }

  /** Bars of one month stay until those of another window have come; another month begins without any. */
  show(request: BarsRequest): void {
    if (this.#request && keyOf(request) === keyOf(this.#request)) return;
    const isSameMonth = request.series.ticker === this.#request?.series.ticker;
    this.#stop();
    this.#request = request;
    if (!isSameMonth) this.#bars = NO_BARS;
    this.#set({ ...(isSameMonth ? this.#state : START), kind: 'loading', message: null });
    void this.#fetch(request);
  }

  /** Without live prices the bars stand still. What has happened meanwhile comes with the next ones. */
  setLive(isLive: boolean): void {
    if (isLive === this.#isLive) return;
    this.#isLive = isLive;
    if (!isLive) this.#endLive();
    else if (!this.#isLoading) this.reload();
  }

  /** The bars on the screen stay until the new ones have come. */
  reload(): void {
    if (!this.#request) return;
    if (this.#state.kind === 'error') this.#set({ ...this.#state, kind: 'loading', message: null });
    void this.#fetch(this.#request);
  }

  #endLive(): void {
    clearTimeout(this.#retry);
    this.#live?.stop();
    this.#live = null;
  }

  #stop(): void {
    this.#load++;
    this.#isLoading = false;
    this.#endLive();
  }

  async #fetch(request: BarsRequest): Promise<void> {
    this.#stop();
    const load = this.#load;
    const askedAt = Date.now();
    this.#isLoading = true;
    try {
      const history = await request.load();
      if (load !== this.#load) return;
      this.#isLoading = false;
      this.#take(request, history, askedAt);
    } catch {
      if (load !== this.#load) return;
      this.#isLoading = false;
      // Bars that are there already go on standing, with a word about it.
      if (this.#state.kind === 'ready') this.#set({ ...this.#state, liveError: '行情暂不可用' });
      else this.#fail('行情暂不可用');
      this.#retryLater();
    }
  }

  #take(request: BarsRequest, history: KlineHistory, askedAt: number): void {
    this.#hours = history.hours;
    if (history.bars.length === 0 && !this.#services.showsEmptyDays) {
      // Between a session's opening and its first trade the last day stays.
      if (this.#state.kind !== 'ready') this.#fail('暂无 K 线数据');
      if (!this.#hours || this.#hours.sessionAt(Date.now())) this.#retryLater();
      return;
    }
    this.#bars = history.bars.map(toChartBar);
    const { freq } = request.series;
    this.#set({ ...START, kind: 'ready', key: keyOf(request), freq });
    if (this.#isLive) this.#follow(request, history, askedAt);
  }

  #follow(request: BarsRequest, history: KlineHistory, askedAt: number): void {
    const { market, realtime } = this.#services;
    const load = (_: KlineSeries, since?: number) => request.load(since);
    const services = { market, realtime, load };
    const live = new LiveFeed(
      request.series,
      history,
      askedAt,
      services,
      (bar) => this.#put(toChartBar(bar)),
      ({ error }) => {
        if (error !== this.#state.liveError) this.#set({ ...this.#state, liveError: error });
      },
    );
    this.#live = live;
    live.start();
  }

  #fail(message: string): void {
    this.#bars = NO_BARS;
    this.#set({ ...this.#state, kind: 'error', message, liveError: null });
  }

  #retryLater(): void {
    const again = () => this.#request && void this.#fetch(this.#request);
    if (this.#isLive) this.#retry = setTimeout(again, RETRY_MS);
  }

  /** Into its place: the last one, a new one, or an older one as the history has it. */
  #put(bar: ChartBar): void {
    const bars = this.#bars;
    const last = bars.at(-1);
    if (last && bar.time === last.time) {
      this.#bars = [...bars.slice(0, -1), bar];
      this.#tellBars();
      return;
    }
    const place = bars.findLastIndex(({ time }) => time <= bar.time);
    const isKnown = bars[place]?.time === bar.time;
    this.#bars = bars.toSpliced(isKnown ? place : place + 1, isKnown ? 1 : 0, bar);
    this.#set(this.#state);
  }

  #set(state: BarsState): void {
    const last = this.#bars.at(-1);
    const day = last && state.freq !== '1D' && this.#hours ? this.#hours.tradingDayOf(last.time) : last?.time;
    const tradingDay = day === undefined ? '' : formatTime(day, TIME_FORMATS.DAY);
    this.#state = { ...state, bars: this.#bars, tradingDay };
    this.#tellBars();
    this.#stateListeners.notify();
  }

  #tellBars(): void {
    this.#barsListeners.notify();
  }
}
