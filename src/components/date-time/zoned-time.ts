import type { DayPickerLocale } from 'react-day-picker';
import { TZDate } from 'react-day-picker';

/** Earliest and latest instant that may be chosen. */
export type Bounds = { min?: Date; max?: Date };

export type TimePart = 'hour' | 'minute' | 'second' | 'half';
export const AM_VALUE = 0;
export const PM_VALUE = 1;

const FIRST_YEAR = 1912;
const LAST_YEAR = 2099;

/** The same instant; year, month, day and time are read and set in the zone (the system's when none is named). */
export function inZone(date: Date, timezone: string | undefined): Date {
  return timezone ? new TZDate(date.getTime(), timezone) : new Date(date);
}

/** A copy in the same zone with some of its parts changed. */
function withParts(date: Date, change: (copy: Date) => void): Date {
  const copy = date instanceof TZDate ? new TZDate(date.getTime(), date.timeZone) : new Date(date);
  change(copy);
  return copy;
}

export const isSameDay = (a: Date, b: Date) =>
  a.getFullYear() === b.getFullYear() && a.getMonth() === b.getMonth() && a.getDate() === b.getDate();

const twoDigits = (value: number) => String(value).padStart(2, '0');
const copyTime = (date: Date, time: Date) =>
  withParts(date, (copy) => copy.setHours(time.getHours(), time.getMinutes(), time.getSeconds(), 0));

export function getMonthName(
  month: number,
  locale: Partial<DayPickerLocale> | undefined,
  width: 'wide' | 'abbreviated',
): string {
  const name = locale?.localize?.month(month as 0, { width });
  const style = width === 'wide' ? 'long' : 'short';
  return name ?? new Date(2000, month, 1).toLocaleString('en', { month: style });
}

export function formatTime(
  date: Date,
  use12HourFormat: boolean,
  shown: Partial<Record<'hour' | 'minute' | 'second', boolean>> = {},
): string {
  const hours = date.getHours();
  const parts = [
    shown.hour !== false && twoDigits(use12HourFormat ? hours % 12 || 12 : hours),
    shown.minute !== false && twoDigits(date.getMinutes()),
    shown.second !== false && twoDigits(date.getSeconds()),
  ];
  const time = parts.filter((part) => part !== false).join(':');
  return use12HourFormat ? `${time} ${hours < 12 ? 'AM' : 'PM'}` : time;
}

/** The picked day at the time of day chosen before, or at the bound's where that lies outside. */
export function pickDay(day: Date, time: Date, { min, max }: Bounds): Date {
  let picked = copyTime(day, time);
  if (min && picked < min) picked = copyTime(picked, min);
  if (max && picked > max) picked = copyTime(picked, max);
  return picked;
}

export function getYears({ min, max }: Bounds): number[] {
  const first = min?.getFullYear() ?? FIRST_YEAR;
  const last = max?.getFullYear() ?? LAST_YEAR;
  return Array.from({ length: Math.max(last - first + 1, 0) }, (_, index) => first + index);
}

const monthIndex = (date: Date) => date.getFullYear() * 12 + date.getMonth();

export function isMonthOutside(year: number, month: number, { min, max }: Bounds): boolean {
  const index = year * 12 + month;
  return (min !== undefined && index < monthIndex(min)) || (max !== undefined && index > monthIndex(max));
}

/** The first of a month: a day that every month has. */
export function monthOf(date: Date, year = date.getFullYear(), month = date.getMonth()): Date {
  return withParts(date, (copy) => copy.setFullYear(year, month, 1));
}

/** The same month of another year, or the bound's month where that lies outside. */
export function moveToYear(shown: Date, year: number, { min, max }: Bounds): Date {
  const month = shown.getMonth();
  if (min && isMonthOutside(year, month, { min })) return monthOf(shown, year, min.getMonth());
  if (max && isMonthOutside(year, month, { max })) return monthOf(shown, year, max.getMonth());
  return monthOf(shown, year, month);
}

/** Replaces one part of the time; on a 12-hour clock an hour belongs to the half of the day that is set. */
export function buildTime(date: Date, part: TimePart, value: number, use12HourFormat = false): Date {
  const half = date.getHours() < 12 ? AM_VALUE : PM_VALUE;
  return withParts(date, (copy) => {
    if (part === 'half') copy.setHours((date.getHours() % 12) + value * 12);
    else if (part === 'hour') copy.setHours(use12HourFormat ? (value % 12) + half * 12 : value);
    else if (part === 'minute') copy.setMinutes(value);
    else copy.setSeconds(value);
  });
}

export function clampTime(date: Date, { min, max }: Bounds): Date {
  if (min && date < min) return withParts(date, (copy) => copy.setTime(min.getTime()));
  if (max && date > max) return withParts(date, (copy) => copy.setTime(max.getTime()));
  return date;
}

export type TimeEntry = { value: number; label: string; isCurrent: boolean; disabled: boolean };

const SPANS: Record<TimePart, (start: Date, end: Date) => void> = {
  half: (start, end) => {
    start.setHours(start.getHours() < 12 ? 0 : 12, 0, 0, 0);
    end.setHours(end.getHours() < 12 ? 11 : 23, 59, 59, 999);
  },
  hour: (start, end) => {
    start.setMinutes(0, 0, 0);
    end.setMinutes(59, 59, 999);
  },
  minute: (start, end) => {
    start.setSeconds(0, 0);
    end.setSeconds(59, 999);
  },
  second: (start, end) => {
    start.setMilliseconds(0);
    end.setMilliseconds(999);
  },
};

/** What a column of the time picker offers; an entry is out when no instant of it lies within the bounds. */
export function getTimeEntries(
  date: Date,
  part: TimePart,
  use12HourFormat: boolean,
  { min, max }: Bounds,
): TimeEntry[] {
  const count = part === 'half' ? 2 : part !== 'hour' ? 60 : use12HourFormat ? 12 : 24;
  return Array.from({ length: count }, (_, index) => {
    const value = part === 'hour' && use12HourFormat ? index || 12 : index;
    const chosen = buildTime(date, part, value, use12HourFormat);
    const end = withParts(chosen, () => {});
    const start = withParts(chosen, (copy) => SPANS[part](copy, end));
    return {
      value,
      label: part === 'half' ? (value === AM_VALUE ? 'AM' : 'PM') : twoDigits(value),
      isCurrent: chosen.getTime() === date.getTime(),
      disabled: (min !== undefined && end < min) || (max !== undefined && start > max),
    };
  });
}
