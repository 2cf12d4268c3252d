/*
 * Turns Unix times into trading time, milliseconds counted over the sessions of open days alone,
 * and back. Clock hours come from SESSIONS, open days from a TradingDayTable; timeToTradingTime
 * joins the two, and the checks of a single time rest on it. Both directions must use the same
 * session lengths, or a time wouldn't come back as itself.
 */
import { DAY_MS, HOUR_MS, MINUTE_MS, startOfDay, timeOfDay, utcMidnight } from '@/shared-core/clock';
import { isUnixTimestampMs } from '../checks';
import type { MarketCalendar } from './strategies';
import { parseLocalDate, TradingDayTable } from './trading-day-table';

const LABEL = 'China A-share calendar';
/** Of the day, in Shanghai; an end is no trading time any more. */
const SESSIONS = [
  { start: 9 * HOUR_MS + 30 * MINUTE_MS, end: 11 * HOUR_MS + 30 * MINUTE_MS },
  { start: 13 * HOUR_MS, end: 15 * HOUR_MS },
] as const;
const MORNING_MS = SESSIONS[0].end - SESSIONS[0].start;
const TRADING_DAY_MS = MORNING_MS + SESSIONS[1].end - SESSIONS[1].start;

/** A clock that runs only while the stock exchanges trade. */
export class ChinaAShareCalendar implements MarketCalendar {
  readonly timeZone = 'Asia/Shanghai';
  readonly #days: TradingDayTable;

  /** Dates as "2024-10-01": closed weekdays, and weekends with trade. */
  constructor({
    holidays = [],
    tradingDays = [],
  }: { holidays?: readonly string[]; tradingDays?: readonly string[] } = {}) {
    this.#days = new TradingDayTable(holidays, tradingDays, LABEL);
  }

  isTradingDay(localDate: string): boolean {
    return this.#days.isTradingDay(parseLocalDate(localDate, LABEL));
  }

  isTradingTime(time: number): boolean {
    return this.timeToTradingTime(time) !== undefined;
  }

  assertTradingTime(time: number): void {
    if (this.isTradingTime(time)) return;
    throw new RangeError('China A-share market timestamps must be session-local bar starts');
  }

  timeToTradingTime(time: number): number | undefined {
    if (!isUnixTimestampMs(time)) return undefined;
    const clock = timeOfDay(time);
    // The end is left out, so 11:30 and 15:00 belong to no session and give -1.
    const session = SESSIONS.findIndex(({ start, end }) => clock >= start && clock < end);
    const day = utcMidnight(time) / DAY_MS;
    if (session < 0 || !this.#days.isTradingDay(day)) return undefined;
    // At 13:30 this is four hours for each trading day before, plus two for the morning; the next
    // line adds the half hour since 13:00.
    const before = this.#days.tradingDaysBefore(day) * TRADING_DAY_MS + (session === 1 ? MORNING_MS : 0);
    return before + clock - SESSIONS[session]!.start;
  }

  tradingTimeToTime(tradingTime: number): number | undefined {
    if (!Number.isFinite(tradingTime)) return undefined;
    // Floor, not truncation, keeps the offset within a day for negative input too.
    const index = Math.floor(tradingTime / TRADING_DAY_MS);
    const offset = tradingTime - index * TRADING_DAY_MS;
    const day = startOfDay(this.#days.findTradingDay(index) * DAY_MS);
    // An offset of exactly two hours is 13:00, not 11:30; four hours already are the next trading
    // day's 9:30.
    const clock = offset < MORNING_MS ? SESSIONS[0].start + offset : SESSIONS[1].start + offset - MORNING_MS;
    const time = Math.round(day + clock);
    return isUnixTimestampMs(time) ? time : undefined;
  }
}
