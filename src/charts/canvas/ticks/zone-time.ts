import { ZoneClock } from '@/charts/surface/zone-clock';
import { DAY_MS, MINUTE_MS } from '@/shared-core/clock';

const clocks = new Map<string, ZoneClock>();

/**
 * The milliseconds of a place's own clock: at 9:05 there they are those of 9:05 UTC. So its days and minutes are
 * found by plain division.
 */
export function zoneTime(time: number, timeZone: string): number {
  let clock = clocks.get(timeZone);
  if (!clock) {
    clock = new ZoneClock(timeZone);
    clocks.set(timeZone, clock);
  }
  return clock.local(time);
}

export const dayOf = (clock: number) => Math.floor(clock / DAY_MS);
export const minuteOfDayOf = (clock: number) => Math.floor((clock - dayOf(clock) * DAY_MS) / MINUTE_MS);

/** The instant at which the next day begins there. */
export function nextDayAfter(time: number, timeZone: string): number {
  const clock = zoneTime(time, timeZone);
  const midnight = (dayOf(clock) + 1) * DAY_MS;
  const near = time + midnight - clock;
  // An hour off when the clock is set forward or back on the way.
  return near - (zoneTime(near, timeZone) - midnight);
}
