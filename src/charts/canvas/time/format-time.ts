/*
 * Builds a formatter for one time zone: the day label alone for day precision, otherwise the day,
 * a space and the minute label.
 */
import type { TimePrecision } from '../options';
import { formatTimeAxisTick, TimeTickWeight } from '../ticks/time-axis-ticks';

/** A time as crosshair and readout write it. */
export function createFormatTime(timeZone: string, precision: TimePrecision): (time: number) => string {
  const day = (time: number) => formatTimeAxisTick(time, TimeTickWeight.Day, timeZone);
  if (precision === 'day') return day;
  return (time) => `${day(time)} ${formatTimeAxisTick(time, TimeTickWeight.Minute, timeZone)}`;
}
