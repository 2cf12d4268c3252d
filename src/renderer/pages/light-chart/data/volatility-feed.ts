import { chartApi } from '@/http/charts/chart-api';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { alignIntradayTimestamp, barTimestamp, periodMs } from '@/shared-core/calendar/bar-times';
import {
  collectMajorSessionOpenMinuteOfDay,
  isInOpenWindow,
  resolveSkewSessionOpenFilterMinutes,
} from '@/shared-core/calendar/skew-open-window';
import type { TradingHours } from '@/shared-core/calendar/trading-hours';
import { dayCode, MINUTE_MS, minuteOfDay, SECOND_MS, utcMidnight } from '@/shared-core/clock';
import { toFigureOrNull } from '@/shared-core/records';
import { readVolatilities } from '@/shared-core/series/history-bars';
import type { RealtimeContextValue } from '@/shared-realtime/realtime-context';
import { recordTime } from '@/shared-realtime/record-time';
import { equals, type StreamRecord } from '@/shared-realtime/subscription-filter';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { getChartResolution } from '../../../shared/candles/settings/chart-periods';

/** Volatilities are in percent. */
export type VolatilityPoint = { time: number; value: number };

const SOURCES = {
  volatility: { field: 'atmv', request: 'getAtmvHistory' },
  skew: { field: 'skew', request: 'getSkewHistory' },
  rv: { field: 'rv22', request: 'getRv22History' },
} as const;
export type VolatilityKind = keyof typeof SOURCES;
const KINDS = Object.keys(SOURCES) as VolatilityKind[];

interface VolatilityRequest {
  series: KlineSeries;
  /** Of the first bar that is shown, in milliseconds. */
  from: number;
  hours: TradingHours;
  /** "0900-1015,…" as a product's description has it, read. */
  sessions: Parameters<typeof collectMajorSessionOpenMinuteOfDay>[0];
}

type Take = (kind: VolatilityKind, points: readonly VolatilityPoint[], isWhole: boolean) => void;

/** So long after its end the service has a period complete. */
const SETTLED_AFTER_MS = 5 * SECOND_MS;
/** After the close no minute ends, and a day's history is asked for only once: what didn't come is asked for again. */
const RETRY_MS = 30 * SECOND_MS;

/**
 * What a month's options say of their underlying, along its bars: from the history, then from live records. Those come
 * too rarely to tell how a minute ended, so each is fetched once more when it is over; that also closes every gap.
 */
export class VolatilityFeed {
  readonly #request: VolatilityRequest;
  readonly #realtime: Pick<RealtimeContextValue, 'subscribe' | 'onLinked'>;
  readonly #take: Take;
  readonly #isDaily: boolean;
  readonly #opens: readonly number[];
  /** Up to here the history has told all, for each kind. */
  readonly #known = new Map<VolatilityKind, number>();
  /** The minute that the history will complete, and when. */
  #unsettled: { end: number; timer: ReturnType<typeof setTimeout> } | undefined;
  #retry: ReturnType<typeof setTimeout> | undefined;
  #isStopped = false;

  constructor(
    request: VolatilityRequest,
    realtime: Pick<RealtimeContextValue, 'subscribe' | 'onLinked'>,
    take: Take,
  ) {
    this.#request = request;
    this.#realtime = realtime;
    this.#take = take;
    this.#isDaily = request.series.freq === '1D';
    this.#opens = collectMajorSessionOpenMinuteOfDay(request.sessions);
  }

  /** Runs until the returned function is called. */
  start(): () => void {
    const { symbolId, exp } = this.#request.series;
    const filter = { sym: equals(symbolId), exp: equals(exp) };
    const stops = [
      this.#realtime.subscribe(DATA_SOURCES.FITTERPORT, filter, (record, arrivedAt) =>
        this.#onRecord(record, arrivedAt),
      ),
      this.#realtime.onLinked(() => this.#fetchAll()),
    ];
    this.#fetchAll();
    return () => {
      this.#isStopped = true;
      clearTimeout(this.#unsettled?.timer);
      clearTimeout(this.#retry);
      for (const stop of stops) stop();
    };
  }

  #fetchAll(until = Date.now() + periodMs(this.#request.series.freq)): void {
    for (const kind of KINDS) if (this.#isDaily || kind !== 'rv') void this.#fetch(kind, until);
  }

  /** Without an answer the series goes on with live values, until the same is asked for again. */
  async #fetch(kind: VolatilityKind, until: number): Promise<void> {
    const { series, from, hours } = this.#request;
    const since = this.#known.get(kind);
    const span = [since ?? from, until].map((time) => Math.floor(time / SECOND_MS)) as [number, number];
    const { request } = SOURCES[kind];
    const reply = await chartApi[request](series.atmvTicker, getChartResolution(series.freq), ...span).catch(
      () => null,
    );
    if (this.#isStopped) return;
    if (!reply) {
      clearTimeout(this.#retry);
      this.#retry = setTimeout(() => this.#fetchAll(), RETRY_MS);
      return;
    }
    const points = readVolatilities(reply.data).flatMap(({ at, value }) => {
      // Some services write a clock time beside the date of a day.
      const time = this.#isDaily ? utcMidnight(at) : alignIntradayTimestamp(at, series.freq, hours);
      return this.#isShown(kind, time, value) ? [{ time, value }] : [];
    });
    this.#take(kind, points, since === undefined);
    // The running period is asked for once more.
    if (!this.#isDaily) this.#known.set(kind, Math.min(until, Date.now()) - periodMs(series.freq));
  }

  #onRecord(record: StreamRecord, arrivedAt: number | undefined): void {
    const { series, hours } = this.#request;
    const moment = recordTime(record, arrivedAt);
    if (!this.#isDaily && !hours.sessionAt(moment)) return;
    const time = barTimestamp(series.freq, dayCode(hours.tradingDayOf(moment)), moment, null, hours);
    for (const kind of KINDS) {
      const value = toFigureOrNull(record[SOURCES[kind].field]);
      if (!this.#isDaily && kind === 'rv') continue;
      if (value !== null && this.#isShown(kind, time, value)) this.#take(kind, [{ time, value }], false);
    }
    if (!this.#isDaily) this.#settleLater(time);
  }

  #settleLater(end: number): void {
    if (this.#unsettled && end - this.#unsettled.end <= MINUTE_MS) return;
    // Whole minutes have passed without a word: they are missing.
    if (this.#unsettled) this.#settle(end - MINUTE_MS);
    const timer = setTimeout(() => this.#settle(end), end + SETTLED_AFTER_MS - Date.now());
    this.#unsettled = { end, timer };
  }
  #settle(until: number): void {
    clearTimeout(this.#unsettled?.timer);
    this.#unsettled = undefined;
    this.#fetchAll(until);
  }

  /** No option trades at a volatility of 0; after the main opens a skew is too thin to show. */
  #isShown(kind: VolatilityKind, time: number, value: number): boolean {
    if (kind !== 'skew') return value !== 0;
    const length = resolveSkewSessionOpenFilterMinutes(this.#request.series.exchange);
    return this.#isDaily || !isInOpenWindow(minuteOfDay(time), this.#opens, length);
  }
}
