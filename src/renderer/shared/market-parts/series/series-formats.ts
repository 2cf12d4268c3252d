/*
 * Writes the times, figures and percentages that the axes and the tip of a series chart show, with
 * a dash for a null number.
 */
import { getRangeDays, type TimeRange } from '@/shared-core/calendar/query-windows';
import { formatNumber } from '@/shared-core/format/numbers';
import { toNumber } from './chart-points';

const TIME = /^\d{4}-(\d{2}-\d{2})(?:[T\s]+(\d{2}:\d{2}))?/;

/** The clock within one day, the date over several. */
export function formatTimeSeriesXAxisLabel(value: string, timeRange: TimeRange): string {
  const [, day, clock] = TIME.exec(value) ?? [];
  if (!day) return value;
  // A time without a clock falls back to its date, even within one day.
  return getRangeDays(timeRange) > 1 ? day : (clock ?? day);
}

export const formatTimeSeriesNumber = (value: number | null): string =>
  value === null ? '-' : formatNumber(value, 4);

export const formatTimeSeriesVolatility = (value: number | null): string =>
  value === null ? '-' : `${formatNumber(value, 2)}%`;

export function formatChangeValue(change: string): string {
  const value = toNumber(change);
  // Text that is no number is shown as it came; "1.50%" becomes "1.5%".
  return value === null ? change : `${value}%`;
}

/** 3 (38%) */
export function formatTradeBreakdownValue(value: number, total: number): string {
  const text = formatTimeSeriesNumber(value);
  // Without a total there is no share to tell, and the check avoids dividing by zero.
  return total > 0 ? `${text} (${Math.round((value / total) * 100)}%)` : text;
}
