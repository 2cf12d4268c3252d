/*
 * Answers when a market trades: whether it is open now, which sessions a given day has, and how
 * much of them lies between two bounds. A day is built by getTradingDay, which picks the windows
 * that apply and has each one dated and cut by clip; the range listing and the nearest-day search
 * both go through it. Days and opening times are worked out in the market's own zone, and lengths
 * are fractions of a day. The current time is read from EngineClock on every access, so results
 * move with that clock.
 */
import { DateTime } from 'luxon';
import { DAY_MS } from '@/shared-core/clock';
import { EngineClock } from './clock-context';
import { SessionWindow, type TimeOfDay } from './session-window';

export const TradingSessionType = { Pre: 1, Regular: 2, Post: 3 } as const;
export type TradingSessionType = (typeof TradingSessionType)[keyof typeof TradingSessionType];

/** What kind of day a schedule day is. */
export const StrategyStatus = { Normal: 0, Closed: 1, Partial: 2 } as const;
export type StrategyStatus = (typeof StrategyStatus)[keyof typeof StrategyStatus];

export interface ScheduleSession {
  start: DateTime;
  end: DateTime;
  type: TradingSessionType;
  /** In days. */
  length: number;
}

/**
 * A day without sessions has length 0 and neither start nor end. That is so on a weekend, but also
 * on a weekday whose windows lie wholly outside the bounds, and such a weekday still has the type
 * Normal.
 */
export interface ScheduleDay {
  type: StrategyStatus;
  date: DateTime;
  sessions: ScheduleSession[];
  start?: DateTime;
  end?: DateTime;
  /** In days, all sessions together. */
  length: number;
}

/** The schedule record of the market data object. */
export interface ScheduleDto {
  /** IANA time zone */
  tz: string;
  /** regular session, "9:00-15:00" */
  r: string;
  /** pre-market */
  p?: string;
  /** after hours */
  a?: string;
  /** takes the place of the regular session on a series' last trading day */
  e?: string;
}

/** What a schedule reads of an option series. */
export interface TradedSeries {
  readonly lastTradeDate: DateTime;
}

/**
 * Reach of the nearest-day search in each direction: the target and 49 days on either side, so at
 * most 99 days are tested.
 */
const SEARCH_DAYS = 49;

/** One market's zone and sessions. It knows weekends, not holidays. */
export class MarketSchedule {
  readonly timeZone: string;
  readonly regular: SessionWindow;
  readonly preMarket?: SessionWindow;
  readonly postMarket?: SessionWindow;
  readonly expirationSession?: SessionWindow;

  constructor(
    timeZone: string,
    regular: SessionWindow,
    extra: Pick<MarketSchedule, 'preMarket' | 'postMarket' | 'expirationSession'> = {},
  ) {
    this.timeZone = timeZone;
    this.regular = regular;
    this.preMarket = extra.preMarket;
    this.postMarket = extra.postMarket;
    this.expirationSession = extra.expirationSession;
  }

  static fromDto(dto: ScheduleDto): MarketSchedule {
    // A missing optional window stays undefined, whereas the regular one has to parse or
    // SessionWindow.fromString throws.
    const window = (text?: string) => (text ? SessionWindow.fromString(text) : undefined);
    return new MarketSchedule(dto.tz, SessionWindow.fromString(dto.r), {
      preMarket: window(dto.p),
      postMarket: window(dto.a),
      expirationSession: window(dto.e),
    });
  }

  static getDaysBetween(a: DateTime, b: DateTime): number {
    return MarketSchedule.getDaysBetweenFromValues(a.toMillis(), b.toMillis());
  }

  /**
   * Keeps fraction and sign: six hours give 0.25, and a `b` earlier than `a` gives a negative
   * number.
   */
  static getDaysBetweenFromValues(a: number, b: number): number {
    return (b - a) / DAY_MS;
  }

  get now(): DateTime {
    return EngineClock.now.setZone(this.timeZone);
  }

  get open(): DateTime {
    return atTime(this.now, this.regular.start);
  }

  get close(): DateTime {
    return atTime(this.now, this.regular.end);
  }

  get isBeforeOpen(): boolean {
    return this.now < this.open;
  }

  get isAfterClose(): boolean {
    // A weekend counts as after close at any hour, which is what keeps isMarketHours false on
    // those days. For 9:00-15:00 the opening instant is inside and 15:00 itself is already
    // outside.
    return isWeekend(this.now) || this.now >= this.close;
  }

  get isMarketHours(): boolean {
    return !this.isBeforeOpen && !this.isAfterClose;
  }

  inScheduleTimeZone(moment: DateTime | Date): DateTime {
    // valueOf gives epoch milliseconds for a Date and a DateTime alike, so the instant stays the
    // same and only the wall clock changes.
    return DateTime.fromMillis(moment.valueOf(), { zone: this.timeZone });
  }

  inUtc(moment: DateTime): DateTime {
    return moment.toUTC();
  }

  /**
   * The fields are wall-clock time in the market's zone, and months count from 1, unlike those of
   * a Date.
   */
  createDateTime(year: number, month: number, day: number, hour = 0, minute = 0, second = 0): DateTime {
    return DateTime.fromObject({ year, month, day, hour, minute, second }, { zone: this.timeZone });
  }

  getDaysUntil(moment: DateTime): number {
    return MarketSchedule.getDaysBetween(this.now, moment);
  }

  getTradingDay(series: TradedSeries, moment: DateTime, lower?: DateTime, upper?: DateTime): ScheduleDay {
    const date = this.inScheduleTimeZone(moment).startOf('day');
    if (isWeekend(date)) return { type: StrategyStatus.Closed, date, sessions: [], length: 0 };

    // Both days are taken in the market's zone and compared as numbers, because === on two
    // separate DateTime objects compares identity.
    const isLastDay = () => +date === +this.inScheduleTimeZone(series.lastTradeDate).startOf('day');
    const windows: [SessionWindow | undefined, TradingSessionType][] = [
      [this.preMarket, TradingSessionType.Pre],
      [
        this.expirationSession && isLastDay() ? this.expirationSession : this.regular,
        TradingSessionType.Regular,
      ],
      [this.postMarket, TradingSessionType.Post],
    ];
    // The order of the windows matters, since start and end below are read from the first and last
    // session. A window that is absent or cut away adds nothing.
    const sessions = windows.flatMap(([window, type]) => {
      const session = window && clip(date, window, lower, upper);
      return session ? [{ ...session, type }] : [];
    });
    return {
      type: StrategyStatus.Normal,
      date,
      sessions,
      start: sessions[0]?.start,
      end: sessions.at(-1)?.end,
      length: sessions.reduce((sum, session) => sum + session.length, 0),
    };
  }

  /** Every calendar day from `from` to `to`, with what is left of its sessions from now on. */
  getTradingDaysBetween(series: TradedSeries, from: DateTime, to: DateTime): ScheduleDay[] {
    // Time already past does not count, so a day that is over by now is still listed but has no
    // sessions.
    const lower = DateTime.max(this.now, from);
    const days: ScheduleDay[] = [];
    let date = this.inScheduleTimeZone(from).startOf('day');
    // A day is listed when its midnight is not later than `to`, so the day that holds `to` is
    // included and cut there. If `from` falls on a later day than `to`, the list is empty.
    while (date <= to) {
      days.push(this.getTradingDay(series, date, lower, to));
      date = date.plus({ days: 1 });
    }
    return days;
  }

  findNearestTradingDayMatch(
    series: TradedSeries,
    target: DateTime,
    test: (day: ScheduleDay) => boolean,
    lower?: DateTime,
    upper?: DateTime,
  ): ScheduleDay | undefined {
    const from = lower ? DateTime.max(this.now, lower) : this.now;
    const date = this.inScheduleTimeZone(target);
    // Widens in the order 0, +1, -1, +2, -2, so the later of two equally distant days wins.
    // Weekends and days already over are handed to the test as well, with empty sessions, and it
    // has to turn them down itself.
    for (let offset = 0; offset <= SEARCH_DAYS; offset++) {
      for (const days of offset === 0 ? [0] : [offset, -offset]) {
        const day = this.getTradingDay(series, date.plus({ days }), from, upper);
        if (test(day)) return day;
      }
    }
    return undefined;
  }
}

/**
 * Luxon numbers weekdays from Monday as 1 to Sunday as 7. The weekday is that of the date's own
 * zone, so convert to the market's zone first.
 */
function isWeekend(date: DateTime): boolean {
  return date.weekday >= 6;
}

function atTime(date: DateTime, time: TimeOfDay): DateTime {
  return date.set({ hour: time.hour, minute: time.minute, second: time.second, millisecond: 0 });
}

/** The window on that date, cut to the bounds; none when nothing of it is left. */
function clip(
  date: DateTime,
  window: SessionWindow,
  lower?: DateTime,
  upper?: DateTime,
): Omit<ScheduleSession, 'type'> | undefined {
  // A window such as 21:00-15:00 belongs to the day it ends on: for a Tuesday it runs from Monday
  // 21:00 to Tuesday 15:00, a length of 0.75.
  let start = atTime(window.crossesMidnight ? date.minus({ days: 1 }) : date, window.start);
  let end = atTime(date, window.end);
  // A bound that merely touches the window's edge leaves nothing of it. With 9:00-15:00, a lower
  // bound of 15:00 gives no session, and one of 12:00 leaves 12:00-15:00, a length of 0.125.
  if ((lower && lower >= end) || (upper && upper <= start)) return undefined;
  if (lower && lower > start) start = lower;
  if (upper && upper < end) end = upper;
  return { start, end, length: MarketSchedule.getDaysBetween(start, end) };
}
