import type { DisplayRange } from '../calendar/session-types';
import { formatTime, instantOf, MINUTE_MS } from '../clock';

/** Every minute of the ranges, both ends included. */
export function minuteSeries(ranges: readonly DisplayRange[], format: string): string[] {
  const minutes: string[] = [];
  for (const { start, end } of ranges) {
    const last = instantOf(end);
    for (let time = instantOf(start); time <= last; time += MINUTE_MS) minutes.push(formatTime(time, format));
  }
  return minutes;
}
