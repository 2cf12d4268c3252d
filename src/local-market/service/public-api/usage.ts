import { DEFAULT_API_LIMITS } from '@/http/public-api/public-api-contract';
import {
  addDays,
  formatTime,
  MINUTE_MS,
  parseTime,
  SECOND_MS,
  startOfDay,
  TIME_FORMATS,
} from '@/shared-core/clock';
import type { Look } from '../market-view';
import type { ApiCall, CallLog } from './call-log';
import { ApiFailure } from './failure';

/** The calls of a minute, which begins with the first of them. */
interface RunningMinute {
  marketStart: number;
  start: number;
  calls: number;
}

const dayOf = (time: number) => formatTime(time, TIME_FORMATS.DAY);

/** Counts the calls of every account, and stops those that are too many. What it stops isn't counted. */
export class ApiUsage {
  readonly #log: CallLog;
  readonly #look: Look;
  readonly #minutes = new Map<string, RunningMinute>();

  constructor(log: CallLog, look: Look) {
    this.#log = log;
    this.#look = look;
  }

  /** Lets a call in and says how many more this minute has. */
  admit(caller: string): number {
    const { daily_quota, rate_limit_per_minute } = DEFAULT_API_LIMITS;
    const { at } = this.#look();
    if (this.today(caller).length >= daily_quota) {
      const seconds = Math.ceil((addDays(startOfDay(at), 1) - at) / SECOND_MS);
      throw new ApiFailure(429, 'quota_exceeded', '今日调用次数已用完', seconds);
    }
    const minute = this.#minuteOf(caller, at);
    if (minute.calls >= rate_limit_per_minute) {
      const left = minute.start + MINUTE_MS - performance.now();
      throw new ApiFailure(
        429,
        'rate_limited',
        '调用过于频繁，请稍后再试',
        Math.max(1, Math.ceil(left / SECOND_MS)),
      );
    }
    minute.calls++;
    return rate_limit_per_minute - minute.calls;
  }

  /** The newest first. */
  between(caller: string, firstDay: string, lastDay: string): ApiCall[] {
    const from = parseTime(firstDay) ?? Number.NEGATIVE_INFINITY;
    const last = parseTime(lastDay);
    const end = last === null ? Number.POSITIVE_INFINITY : addDays(last, 1);
    return this.#log
      .of(caller)
      .filter(({ time }) => time >= from && time < end)
      .reverse()
      .sort((a, b) => b.time - a.time);
  }

  today(caller: string): ApiCall[] {
    const { at } = this.#look();
    const start = startOfDay(at);
    const end = addDays(start, 1);
    return this.#log.of(caller).filter(({ time }) => time >= start && time < end);
  }

  /** The last days on the calendar, today last. */
  daily(caller: string, days: number): { date: string; count: number }[] {
    const { at } = this.#look();
    const start = addDays(startOfDay(at), 1 - days);
    const dates = Array.from({ length: days }, (_, i) => dayOf(addDays(at, i + 1 - days)));
    const counts = new Map(dates.map((date) => [date, 0]));
    for (const { time } of this.#log.of(caller)) {
      if (time < start) continue;
      const count = counts.get(dayOf(time));
      if (count !== undefined) counts.set(dayOf(time), count + 1);
    }
    return [...counts].map(([date, count]) => ({ date, count }));
  }

  /** A market that is held or moved on stops nobody for longer than a minute of either clock. */
  #minuteOf(caller: string, at: number): RunningMinute {
    const running = this.#minutes.get(caller);
    const now = performance.now();
    const isOver =
      !running || now - running.start >= MINUTE_MS || Math.abs(at - running.marketStart) >= MINUTE_MS;
    if (!isOver) return running;
    const minute = { marketStart: at, start: now, calls: 0 };
    this.#minutes.set(caller, minute);
    return minute;
  }
}
