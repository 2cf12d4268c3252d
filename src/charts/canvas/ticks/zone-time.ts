import { DAY_MS, HOUR_MS, MINUTE_MS, SHANGHAI_TIME_ZONE } from '@/shared-core/clock';

type Offsets = { format: Intl.DateTimeFormat; byHour: Map<number, number> };

/** Hours remembered for each zone: more than a chart of minutes shows. */
const MOST_HOURS = 20_000;
const zones = new Map<string, Offsets>();

function offsetsOf(timeZone: string): Offsets {
  let offsets = zones.get(timeZone);
  if (!offsets) {
    const format = new Intl.DateTimeFormat('en-US', {
      timeZone,
      hourCycle: 'h23',
      year: 'numeric',
      month: 'numeric',
      day: 'numeric',
      hour: 'numeric',
      minute: 'numeric',
    });
    offsets = { format, byHour: new Map() };
    zones.set(timeZone, offsets);
  }
  return offsets;
}

/**
 * The milliseconds of a place's own clock: at 9:05 there they are those of 9:05 UTC. So its days and minutes are
 * found by plain division. A clock is set forward or back on the hour only.
 */
export function zoneTime(time: number, timeZone: string): number {
  if (timeZone === SHANGHAI_TIME_ZONE) return time + 8 * HOUR_MS;
  if (timeZone === 'UTC') return time;
  const { format, byHour } = offsetsOf(timeZone);
  const hour = Math.floor(time / HOUR_MS);
  let offset = byHour.get(hour);
  if (offset === undefined) {
    const fields = Object.fromEntries(
      format.formatToParts(hour * HOUR_MS).map(({ type, value }) => [type, Number(value)]),
    );
    const { year = 0, month = 1, day = 1, hour: hours = 0, minute = 0 } = fields;
    offset = Date.UTC(year, month - 1, day, hours, minute) - hour * HOUR_MS;
    if (byHour.size >= MOST_HOURS) byHour.clear();
    byHour.set(hour, offset);
  }
  return time + offset;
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
