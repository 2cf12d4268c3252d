import type { OiBundle } from './panorama-contract';

const hasSameColumns = (one: OiBundle, other: OiBundle): boolean =>
  one.symbols.join() === other.symbols.join() && one.sector_names.join() === other.sector_names.join();

/**
 * The day with its newest frames. Null when they don't continue it: another day has begun, frames in between are
 * missing, or figures would come to stand under other products. Then the whole day is to be loaded.
 */
export function continueDay(day: OiBundle, newest: OiBundle): OiBundle | null {
  if (day.trading_day !== newest.trading_day || !hasSameColumns(day, newest)) return null;
  const frames = newest.frames.toSorted((a, b) => a.ts - b.ts);
  const from = frames[0]?.ts;
  if (from === undefined) return day;
  const last = day.frames.at(-1)?.ts;
  if (last === undefined || from > last) return null;
  // The last known frame was still running: nothing of it may stay between the finished ones.
  return { ...newest, frames: [...day.frames.filter(({ ts }) => ts < from), ...frames] };
}
