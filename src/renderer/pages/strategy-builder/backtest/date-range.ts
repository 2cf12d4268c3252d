import { getCalendarTimeWindow, type TimeRange, type TimeWindow } from '@/shared-core/calendar/query-windows';
import { addDays, DAY_MS, formatTime, instantOf } from '@/shared-core/clock';

/** Days "YYYY-MM-DD", both included. */
export interface DateRange {
  startDate: string;
  endDate: string;
}

/** The day that is being picked. */
export type DateBoundary = 'start' | 'end';

export const MAX_DATE_RANGE_DAYS = 30;

const DAY = 'YYYY-MM-DD';
const shift = (day: string, days: number) => formatTime(addDays(instantOf(day), days), DAY);
const earlier = (one: string, other: string) => (one < other ? one : other);

export const today = (): string => formatTime(Date.now(), DAY);

export const datesOf = ({ startTime, endTime }: TimeWindow): DateRange => ({
  startDate: startTime.slice(0, DAY.length),
  endDate: endTime.slice(0, DAY.length),
});

export const presetWindow = (range: TimeRange): TimeWindow => getCalendarTimeWindow(range);

export const daysBetween = ({ startDate, endDate }: DateRange): number =>
  Math.round((instantOf(endDate) - instantOf(startDate)) / DAY_MS);

export const isSameRange = (one: DateRange, other: DateRange): boolean =>
  one.startDate === other.startDate && one.endDate === other.endDate;

export function isUsableRange(range: DateRange): boolean {
  const days = daysBetween(range);
  return days >= 0 && days <= MAX_DATE_RANGE_DAYS && range.startDate <= today();
}

/** The first and the last day that one end of a range may move to while the other stays. */
export function selectableDays({ startDate, endDate }: DateRange, boundary: DateBoundary): [string, string] {
  return boundary === 'start'
    ? [shift(endDate, -MAX_DATE_RANGE_DAYS), earlier(endDate, today())]
    : [startDate, earlier(shift(startDate, MAX_DATE_RANGE_DAYS), today())];
}
