import { formatTime, parseDay, TIME_FORMATS } from '@/shared-core/clock';

/** "2026-03-18" for a trading day's code. */
export const dateText = (day: string): string => formatTime(parseDay(day) ?? Number.NaN, TIME_FORMATS.DAY);

/** With the zone, without which some readers take a time for missing. */
export const zonedTime = (time: number): string => `${formatTime(time, 'YYYY-MM-DDTHH:mm:ss')}+08:00`;
