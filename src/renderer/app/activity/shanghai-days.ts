/*
 * Turns moments into Shanghai calendar dates and cuts stretches of time into parts, so that each
 * part can be booked under its own date.
 */
import { DAY_MS, formatTime, startOfDay, TIME_FORMATS } from '@/shared-core/clock';

export interface DayPart {
  readonly date: string;
  readonly durationMs: number;
}

export const shanghaiDateAt = (moment: number) => formatTime(moment, TIME_FORMATS.DAY);

export const getMsUntilNextShanghaiRollover = (now: number) => startOfDay(now) + DAY_MS - now;

/** Cuts a stretch of time at the midnights in Shanghai. */
export function splitByShanghaiDays(from: number, to: number): DayPart[] {
  const parts: DayPart[] = [];
  // An empty or reversed stretch yields no parts.
  for (let start = from; start < to; ) {
    const end = Math.min(to, startOfDay(start) + DAY_MS);
    parts.push({ date: shanghaiDateAt(start), durationMs: end - start });
    start = end;
  }
  return parts;
}
