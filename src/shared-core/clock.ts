/**
 * The exchanges live on Shanghai time, wherever the machine stands. Every reading of a clock in the
 * market's terms (date, weekday, hour, "today") goes through here.
 *
 * China has kept +08:00 without daylight saving since 1991, so plain arithmetic is exact and fast enough
 * for every tick.
 */

export const SHANGHAI_TIME_ZONE = 'Asia/Shanghai';

export const SECOND_MS = 1_000;
export const MINUTE_MS = 60 * SECOND_MS;
export const HOUR_MS = 60 * MINUTE_MS;
export const DAY_MS = 24 * HOUR_MS;

const OFFSET_MS = 8 * HOUR_MS;

/** An instant: epoch milliseconds, or any date object that converts to them. */
export type Moment = { valueOf(): number };

export interface WallClock {
  year: number;
  /** 1 to 12 */
  month: number;
  day: number;
  hour: number;
  minute: number;
  second: number;
  millisecond: number;
  /** 0 = Sunday … 6 = Saturday */
  weekday: number;
}

export const TIME_FORMATS = {
  DAY: 'YYYY-MM-DD',
  MINUTE: 'YYYY-MM-DD HH:mm',
  SECOND: 'YYYY-MM-DD HH:mm:ss',
  HOUR: 'YYYY-MM-DD HH',
} as const;

export function wallClock(moment: Moment): WallClock {
  const shifted = new Date(moment.valueOf() + OFFSET_MS);
  return {
    year: shifted.getUTCFullYear(),
    month: shifted.getUTCMonth() + 1,
    day: shifted.getUTCDate(),
    hour: shifted.getUTCHours(),
    minute: shifted.getUTCMinutes(),
    second: shifted.getUTCSeconds(),
    millisecond: shifted.getUTCMilliseconds(),
    weekday: shifted.getUTCDay(),
  };
}

/** The instant of a Shanghai wall-clock time; fields out of range carry over. */
export function shanghaiTime(
  year: number,
  month: number,
  day: number,
  hour = 0,
  minute = 0,
  second = 0,
  millisecond = 0,
): number {
  return Date.UTC(year, month - 1, day, hour, minute, second, millisecond) - OFFSET_MS;
}

/** Milliseconds since midnight in Shanghai. */
export function timeOfDay(moment: Moment): number {
  const ms = (moment.valueOf() + OFFSET_MS) % DAY_MS;
  return ms < 0 ? ms + DAY_MS : ms;
}

export function startOfDay(moment: Moment): number {
  return moment.valueOf() - timeOfDay(moment);
}

/** 00:00 UTC of the Shanghai date: the stamp of daily bars. */
export function utcMidnight(moment: Moment): number {
  return startOfDay(moment) + OFFSET_MS;
}

export function addDays(moment: Moment, days: number): number {
  return moment.valueOf() + days * DAY_MS;
}

export function hourOf(moment: Moment): number {
  return Math.floor(timeOfDay(moment) / HOUR_MS);
}

export function minuteOfDay(moment: Moment): number {
  return Math.floor(timeOfDay(moment) / MINUTE_MS);
}

/** 0 = Sunday … 6 = Saturday. */
export function weekdayOf(moment: Moment): number {
  const days = Math.floor((moment.valueOf() + OFFSET_MS) / DAY_MS);
  return (((days + 4) % 7) + 7) % 7;
}

const pad = (value: number, width = 2) => String(value).padStart(width, '0');

/** Writes a time in a pattern of YYYY, MM, DD, HH, mm and ss; an invalid instant gives an empty text. */
export function formatTime(moment: Moment, format: string = TIME_FORMATS.SECOND): string {
  const ms = moment.valueOf();
  if (!Number.isFinite(ms)) return '';
  const t = wallClock(ms);
  const [year, month, day] = [pad(t.year, 4), pad(t.month), pad(t.day)];
  const [hour, minute, second] = [pad(t.hour), pad(t.minute), pad(t.second)];
  if (TIME_FORMATS.SECOND.startsWith(format)) {
    return `${year}-${month}-${day} ${hour}:${minute}:${second}`.slice(0, format.length);
  }
  const fields: Record<string, string> = { YYYY: year, MM: month, DD: day, HH: hour, mm: minute, ss: second };
  return format.replace(/YYYY|MM|DD|HH|mm|ss/g, (field) => fields[field] ?? field);
}

/** The calendar date as "YYYYMMDD". */
export function dayCode(moment: Moment): string {
  const t = wallClock(moment);
  return `${pad(t.year, 4)}${pad(t.month)}${pad(t.day)}`;
}

const DATE_TEXT = /^(\d{4})-?(\d{2})-?(\d{2})$/;

/** Midnight of a "YYYYMMDD" or "YYYY-MM-DD" date; null for anything else and for days that don't exist. */
export function parseDay(text: string): number | null {
  const match = DATE_TEXT.exec(text);
  if (!match) return null;
  const [year, month, day] = [Number(match[1]), Number(match[2]), Number(match[3])];
  const ms = shanghaiTime(year, month, day);
  const read = wallClock(ms);
  return read.year === year && read.month === month && read.day === day ? ms : null;
}

/** An instant, or the text of a wall-clock time. */
export type TimeInput = Moment | string;

const TIME_TEXT = /^(\d{4})-(\d{2})-(\d{2})(?:[ T](\d{2}):(\d{2})(?::(\d{2}))?)?$/;

/** "YYYY-MM-DD", optionally with "HH:mm" or "HH:mm:ss"; fields out of range carry over. */
export function parseTime(text: string): number | null {
  const match = TIME_TEXT.exec(text.trim());
  if (!match) return null;
  const field = (index: number) => Number(match[index] ?? 0);
  const ms = shanghaiTime(field(1), field(2), field(3), field(4), field(5), field(6));
  return Number.isFinite(ms) ? ms : null;
}

/** Not a number for a text that is no time. */
export function instantOf(time: TimeInput): number {
  return typeof time === 'string' ? (parseTime(time) ?? Number.NaN) : time.valueOf();
}

const HAS_ZONE = /(?:Z|[+-]\d{2}:?\d{2})$/i;

/** The instant of an ISO 8601 date-time, on the Shanghai clock unless it names a zone; a blank may stand for "T". */
export function parseDateTime(text: string): number {
  const iso = text.trim().replace(' ', 'T');
  return Date.parse(HAS_ZONE.test(iso) ? iso : `${iso}+08:00`);
}
