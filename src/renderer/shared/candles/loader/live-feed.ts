import { failureMessage } from '@/components/query-state/failure-message';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { DATA_SOURCES } from '@/http/live/live-contract';
import type { MarketDataBus } from '@/renderer/shared/trading/quotes/market-data-bus';
import { alignIntradayTimestamp, barTimestamp } from '@/shared-core/calendar/bar-times';
import { exchangeTickTime } from '@/shared-core/calendar/exchange-tick-time';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import type { TradingHours } from '@/shared-core/calendar/trading-hours';
import { dayCode, type Moment, SECOND_MS } from '@/shared-core/clock';
import type { RealtimeContextValue } from '@/shared-realtime/realtime-context';
import { equals, type StreamRecord } from '@/shared-realtime/subscription-filter';
import { compactTradeDay, dailyBarTradingDay } from './daily-trading-day';
import type { KlineBar, KlineSeries } from './kline-series';
import { type AtmvPoint, atmvPoint, type LiveBarState, type LiveTick, mergeTick } from './live-bar';
import type { KlineHistory } from './load-history';

/** Who knows the last price of an instrument. */
export interface QuoteSource extends Pick<MarketDataBus, 'subscribeInstrument'> {
  getLatest: (instrumentId: string) => LiveTick | undefined;
  /** Its quotes come too rarely to tell how a period ended. */
  isSparse?: (instrumentId: string) => boolean;
}

export interface LiveFeedServices {
  /** Whoever has bars already needs those from a moment on. */
  load: (series: KlineSeries, since?: number) => Promise<KlineHistory>;
  /** Bars from before the first that is held, for charts that can be scrolled back; none when there are no more. */
  loadOlder?: (series: KlineSeries, before: number) => Promise<KlineBar[]>;
  market: QuoteSource;
  realtime: Pick<RealtimeContextValue, 'subscribe' | 'getLastData'>;
  now?: () => Moment;
}

interface LiveNews {
  bar: KlineBar | null;
  quote: MarketTick | null;
  error: string | null;
}

/** After so long without a quote nobody knows what was traded meanwhile. */
const SILENCE_MS = 30 * SECOND_MS;
const RETRY_MS = 3 * SECOND_MS;
/** So long after its end the service has a period complete. */
const SETTLED_AFTER_MS = 5 * SECOND_MS;

export const errorText = (error: unknown): string => failureMessage(error, '行情加载失败');

/** Keeps the last bar alive with the exchange's quotes and the service's volatility. */
export class LiveFeed {
  #series: KlineSeries;
  readonly #services: LiveFeedServices;
  readonly #push: (bar: KlineBar) => void;
  readonly #publish: (news: LiveNews) => void;
  readonly #releases: (() => void)[] = [];
  #hours: TradingHours | null;
  #live: LiveBarState;
  /** The bar before the running one. */
  #ended: KlineBar | null = null;
  #quote: MarketTick | null = null;
  #pendingAtmv: AtmvPoint | null = null;
  #heardAt: number;
  /** The session of the last quote has ended: what follows is a break, not a silence. */
  #isClosed: boolean;
  /** Bars may be missing since the live one: they are fetched before any other is added. */
  #isBehind: boolean;
  #isCatchingUp = false;
  #triedAt = Number.NEGATIVE_INFINITY;
  /** Why they can't be fetched. */
  #error: string | null = null;
  /** The end of the period that the history will complete, and when. */
  #unsettled: { end: number; timer: ReturnType<typeof setTimeout> } | null = null;
  #isStopped = false;

  constructor(
    series: KlineSeries,
    history: KlineHistory,
    askedAt: number,
    services: LiveFeedServices,
    push: (bar: KlineBar) => void,
    publish: (news: LiveNews) => void,
  ) {
    this.#series = onDayOf(history, series);
    this.#services = services;
    this.#push = push;
    this.#publish = publish;
    this.#hours = history.hours;
    this.#live = liveStateOf(history, this.#series);
    this.#heardAt = askedAt;
    this.#isClosed = this.#hours !== null && !this.#hours.sessionAt(askedAt);
    this.#isBehind = this.#hasMissedEnd(askedAt);
  }

  start(): void {
    const { instrumentId, symbolId, exp } = this.#series;
    const { market, realtime } = this.#services;
    this.#releases.push(market.subscribeInstrument(instrumentId, () => this.#onTick()));
    if (symbolId) {
      const filter = { sym: equals(symbolId), exp: equals(exp) };
      const onAtmv = (record: StreamRecord, arrivedAt?: number) => this.#onAtmv(record, arrivedAt);
      this.#releases.push(realtime.subscribe(DATA_SOURCES.FITTERPORT, filter, onAtmv));
      const latest = realtime.getLastData(DATA_SOURCES.FITTERPORT, filter);
      if (latest) onAtmv(latest);
    }
    if (instrumentId === '') {
      // What the trading front doesn't list, such as foreign futures, has no quotes: the history brings its prices.
      const timer = setInterval(() => this.#isInSession(this.#now()) && this.refresh(), SILENCE_MS);
      this.#releases.push(() => clearInterval(timer));
    }
    this.#onTick();
  }

  /** Takes from the history what has happened since the last bar: a new trading day has begun, or the source is another. */
  refresh(): void {
    if (!this.#isStopped && !this.#isCatchingUp) void this.#catchUp(this.#now());
  }

  /**
   * These bars, which are on the chart, have got volatilities. A quote may have put another one in the place of the
   * last, and without any the chart wouldn't look at them again.
   */
  redraw(bars: readonly KlineBar[]): void {
    const running = this.#live.bar;
    if (this.#isStopped || !running) return;
    const { atmv } = bars.at(-1) ?? {};
    const isHeardLive = this.#pendingAtmv?.timestamp === running.timestamp;
    this.#live.bar = atmv === undefined || isHeardLive ? running : { ...running, atmv };
    this.#push(this.#live.bar);
    this.#report();
  }

  stop(): void {
    this.#isStopped = true;
    if (this.#unsettled) clearTimeout(this.#unsettled.timer);
    for (const release of this.#releases.splice(0)) release();
  }

  #now(): number {
    return (this.#services.now?.() ?? Date.now()).valueOf();
  }

  #onTick(): void {
    if (this.#isStopped) return;
    const tick = this.#services.market.getLatest(this.#series.instrumentId);
    if (!tick) {
      // All quotes are void: the link to the exchange is gone.
      this.#isBehind ||= this.#quote !== null;
      return;
    }
    this.#quote = tick;
    // Whoever trades from the chart does so at these prices, also when no bar takes them.
    if (!this.#addToBars(tick)) this.#report();
  }

  /** False when the bars stay as they are. */
  #addToBars(tick: LiveTick): boolean {
    const now = this.#now();
    const place = this.#placeOf(tick, now);
    if (!place) return false;
    this.#isBehind ||= this.#wasSilent(place.time, now);
    // Nobody traded meanwhile: nothing is missing.
    this.#isBehind &&= tick.volume !== this.#live.cumulative;
    this.#heardAt = now;
    if (this.#isBehind) {
      if (!this.#isCatchingUp && now - this.#triedAt >= RETRY_MS) void this.#catchUp(now);
      return false;
    }
    this.#error = null;
    const { freq, hideVolume } = this.#series;
    const running = this.#live.bar;
    const bar = mergeTick(this.#live, tick, place.timestamp, {
      freq,
      hideVolume,
      tradingDay: compactTradeDay(place.tradingDay),
    });
    if (!bar) return false;
    if (running && running.timestamp < bar.timestamp) this.#ended = running;
    const atmv = this.#pendingAtmv?.timestamp === bar.timestamp ? this.#pendingAtmv.value : bar.atmv;
    this.#emit(atmv === undefined ? bar : { ...bar, atmv });
    return true;
  }

  /** The bar of a tick, and the trading day to which it belongs; none outside the sessions. */
  #placeOf(tick: MarketTick, now: number): { timestamp: number; tradingDay: string; time: number } | null {
    const { freq } = this.#series;
    const time = exchangeTickTime(tick, now);
    if (time === null ? freq !== '1D' : !this.#isInSession(time)) return null;
    // Some exchanges put the date of the evening on the quotes of a night session, which belongs to the next day.
    const tradingDay =
      freq === '1D' ? dailyBarTradingDay(this.#series, now) : (this.#dayOf(time) ?? this.#series.tradingDay);
    // From the early evening on the trading system speaks of a day that has yet to open.
    const opening = freq === '1D' ? this.#hours?.openingOf(compactTradeDay(tradingDay)) : null;
    if (time !== null && opening && time < opening) return null;
    const timestamp = barTimestamp(freq, tradingDay, time ?? now, this.#live.bar, this.#hours);
    return { timestamp, tradingDay, time: time ?? now };
  }

  #dayOf(time: number | null): string | undefined {
    return time !== null && this.#hours ? dayCode(this.#hours.tradingDayOf(time)) : undefined;
  }

  #wasSilent(time: number, now: number): boolean {
    const session = this.#hours?.sessionAt(time);
    const since = this.#isClosed && session ? Math.max(this.#heardAt, session.start) : this.#heardAt;
    this.#isClosed = !!session && time >= session.end;
    return now - since > SILENCE_MS;
  }

  /** A period has ended between the question for the history and its answer: nobody has heard how. */
  #hasMissedEnd(askedAt: number): boolean {
    const { freq } = this.#series;
    if (freq === '1D' || !this.#isInSession(askedAt)) return false;
    return alignIntradayTimestamp(askedAt, freq, this.#hours) < this.#now();
  }

  #isInSession(time: number): boolean {
    const { exchange, hasNightTrading } = this.#series;
    return this.#hours
      ? this.#hours.sessionAt(time) !== null
      : isTradeTime({ exchange, hasNightTrading, now: time });
  }

  #onAtmv(record: StreamRecord, arrivedAt: number | undefined): void {
    if (this.#isStopped) return;
    const point = atmvPoint(record, this.#series, this.#hours, arrivedAt);
    if (!point || point.timestamp < (this.#pendingAtmv?.timestamp ?? 0)) return;
    this.#pendingAtmv = point;
    // The last one of a period often comes after the first trade of the next.
    if (this.#ended?.timestamp === point.timestamp) {
      this.#ended = { ...this.#ended, atmv: point.value };
      this.#push(this.#ended);
    }
    const { bar } = this.#live;
    if (bar && point.timestamp <= bar.timestamp) this.#emit({ ...bar, atmv: point.value });
  }

  #emit(bar: KlineBar): void {
    this.#live.bar = bar;
    this.#push(bar);
    this.#settleLater(bar.timestamp);
    this.#report();
  }

  #settleLater(end: number): void {
    const { freq, instrumentId } = this.#series;
    if (freq === '1D' || this.#unsettled || !this.#services.market.isSparse?.(instrumentId)) return;
    const timer = setTimeout(() => void this.#settle(end), end + SETTLED_AFTER_MS - this.#now());
    this.#unsettled = { end, timer };
  }

  /** Puts the history's own bar in the place of one that was made of too few quotes. */
  async #settle(end: number): Promise<void> {
    const history = await this.#services.load(this.#series, end).catch(() => null);
    await history?.late;
    this.#unsettled = null;
    const running = this.#live.bar;
    if (this.#isStopped || this.#isCatchingUp || !running) return;
    const ended = history?.bars.find(({ timestamp }) => timestamp === end);
    if (running.timestamp > end) {
      if (ended) {
        this.#ended = ended;
        this.#push(ended);
      }
      this.#emit(ended && history ? withLotsSince(running, this.#live, history) : running);
    } else if (history && ended) {
      // Without a quote since then nothing else would bring the bars that follow.
      for (const bar of history.bars) if (bar.timestamp >= end) this.#push(bar);
      this.#live = liveStateOf(history, this.#series);
    }
    this.#report();
  }

  #report(): void {
    this.#publish({ bar: this.#live.bar, quote: this.#quote, error: this.#error });
  }

  async #catchUp(now: number): Promise<void> {
    this.#isCatchingUp = true;
    this.#triedAt = now;
    try {
      const since = this.#live.bar?.timestamp ?? 0;
      const history = await this.#services.load(this.#series, since);
      if (this.#isStopped) return;
      this.#hours = history.hours ?? this.#hours;
      this.#series = onDayOf(history, this.#series);
      const missed = history.bars.filter((bar) => bar.timestamp >= since);
      const { atmv } = this.#live.bar ?? {};
      for (const bar of missed) {
        // The last volatility goes on until theirs have come.
        if (history.late && atmv !== undefined) bar.atmv ??= atmv;
        this.#push(bar);
      }
      this.#ended = missed.at(-2) ?? null;
      if (missed.length > 0) this.#live = liveStateOf(history, this.#series);
      this.#isBehind = this.#hasMissedEnd(now);
      this.#error = null;
      this.#report();
      void history.late?.then(() => this.redraw(history.bars));
    } catch (error) {
      // Rather no chart than one with a hole that nobody sees; the next quotes try again.
      this.#error = errorText(error);
      if (!this.#isStopped) this.#report();
    } finally {
      this.#isCatchingUp = false;
    }
    if (!this.#isBehind || this.#error === null) this.#onTick();
  }
}

const onDayOf = ({ tradingDay }: KlineHistory, series: KlineSeries): KlineSeries =>
  tradingDay === undefined ? series : { ...series, tradingDay };

/** The running bar with all lots that the bars before it don't hold. */
function withLotsSince(
  bar: KlineBar,
  { cumulative }: LiveBarState,
  { bars, dayVolume }: KlineHistory,
): KlineBar {
  if (bar.volume === undefined || cumulative === undefined || dayVolume === undefined) return bar;
  const ownLots = bars.find(({ timestamp }) => timestamp === bar.timestamp)?.volume ?? 0;
  return { ...bar, volume: Math.max(0, cumulative - (dayVolume - ownLots)) };
}

function liveStateOf({ bars, dayVolume }: KlineHistory, { tradingDay }: KlineSeries): LiveBarState {
  return { bar: bars.at(-1) ?? null, cumulative: dayVolume, tradingDay: compactTradeDay(tradingDay) };
}
