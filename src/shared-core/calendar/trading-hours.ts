import { addDays, dayCode, HOUR_MS, hourOf, MINUTE_MS, type Moment, parseDay, startOfDay } from '../clock';
import { resolveCurrentTradingDay } from './night-sessions';
import { getTradingDayDisplayRanges } from './recent-sessions';
import { parseSessionConfig } from './session-config';
import { hasNightSession, rangeTime } from './session-ranges';
import { NIGHT_SESSION_HOURS } from './session-time';
import type { HolidaySet, SessionConfig } from './session-types';
import type { SessionSymbolInfo } from './symbol-window';
import { collectTradingDays, isTradingDay } from './trading-days';

interface Session {
  start: number;
  end: number;
}

/** The exchange's last snapshot comes a moment after the close and belongs to the last bar. */
const CLOSING_GRACE_MS = MINUTE_MS - 1;

/** The New Year's holiday, with the weekends around it. */
const LONGEST_BREAK_DAYS = 12;

/** When a product trades, by its own description. */
export class TradingHours {
  readonly #config: SessionConfig;
  readonly #holidays: HolidaySet;
  readonly #hasNight: boolean;
  #latest: Session = { start: 0, end: 0 };
  /** The day that was asked for last: others ask again every second. */
  #day: { readonly of: number; readonly sessions: readonly Session[] } | undefined;

  constructor(config: SessionConfig, holidays: HolidaySet, hasNight = hasNightSession(config)) {
    this.#config = config;
    this.#holidays = holidays;
    this.#hasNight = hasNight;
  }

  static of(symbol: SessionSymbolInfo | null | undefined): TradingHours | null {
    if (!symbol?.session) return null;
    const holidays = (symbol.session_holidays ?? '').split(',').filter(Boolean);
    return new TradingHours(parseSessionConfig(symbol.session), new Set(holidays));
  }

  /** The session that holds a moment, closing snapshot included. */
  sessionAt(moment: Moment): Session | null {
    const time = moment.valueOf();
    const holds = ({ start, end }: Session) => start <= time && time <= end + CLOSING_GRACE_MS;
    // Bars and ticks come session by session.
    if (holds(this.#latest)) return this.#latest;
    const session = this.#sessionsOf(this.tradingDayOf(time)).find(holds);
    if (session) this.#latest = session;
    return session ?? null;
  }

  /**
   * The trading day whose sessions hold a moment. The hours after a Friday's midnight belong to the day that the
   * evening opened.
   */
  tradingDayOf(time: Moment): number {
    const [config, holidays] = [this.#config, this.#holidays];
    const evening = addDays(startOfDay(time), -1) + NIGHT_SESSION_HOURS.START * HOUR_MS;
    const isNightOfTheDayBefore =
      this.#hasNight &&
      hourOf(time) <= NIGHT_SESSION_HOURS.END &&
      !isTradingDay(time, config, holidays) &&
      isTradingDay(evening, config, holidays);
    return resolveCurrentTradingDay(config, holidays, this.#hasNight, isNightOfTheDayBefore ? evening : time);
  }

  /** The trading day (YYYYMMDD) that has begun last: on a Saturday Monday's, after a Friday's night. */
  latestDayAt(now: Moment): string {
    const today = startOfDay(now);
    for (let ahead = LONGEST_BREAK_DAYS; ahead >= -LONGEST_BREAK_DAYS; ahead--) {
      const day = addDays(today, ahead);
      if (!isTradingDay(day, this.#config, this.#holidays)) continue;
      if ((this.#sessionsOf(day)[0]?.start ?? Number.POSITIVE_INFINITY) <= now.valueOf()) return dayCode(day);
    }
    return dayCode(now);
  }

  /** So many trading days (YYYYMMDD) up to the one that has begun last, the oldest first. */
  latestDaysAt(now: Moment, count: number): string[] {
    const latest = parseDay(this.latestDayAt(now));
    return latest === null
      ? []
      : collectTradingDays(latest, count, this.#config, this.#holidays).map(dayCode);
  }

  /** Of a trading day (YYYYMMDD), that of the evening before included. */
  sessionsOf(tradingDay: string): readonly Session[] {
    const date = parseDay(tradingDay);
    return date === null ? [] : this.#sessionsOf(date);
  }

  /** When a trading day (YYYYMMDD) opens: its night session is on an evening before. */
  openingOf(tradingDay: string): number | null {
    return this.sessionsOf(tradingDay)[0]?.start ?? null;
  }

  #sessionsOf(tradingDay: number): readonly Session[] {
    if (this.#day?.of === tradingDay) return this.#day.sessions;
    const ranges = getTradingDayDisplayRanges(tradingDay, this.#config, this.#holidays);
    const sessions = ranges.map(({ start, end }) => ({ start: rangeTime(start), end: rangeTime(end) }));
    this.#day = { of: tradingDay, sessions };
    return sessions;
  }
}
