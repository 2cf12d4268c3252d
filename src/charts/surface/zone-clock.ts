import { DAY_MS, HOUR_MS, SHANGHAI_TIME_ZONE } from '@/shared-core/clock';

type CalendarFields = {
  year: number;
  month: number;
  day: number;
  hour: number;
  minute: number;
  second: number;
};

const WEEK_MS = 7 * DAY_MS;

/** Reads clocks in one time zone. Tens of thousands of bars are read at once, so the zone is asked rarely. */
export class ZoneClock {
  readonly timezone: string;
  readonly #format: Intl.DateTimeFormat;
  readonly #offsets = new Map<number, number | null>();
  #week = Number.NaN;
  #weekOffset: number | null = null;

  /** The system's zone without a name. Throws at an unknown one. */
  constructor(timezone: string) {
    this.#format = new Intl.DateTimeFormat('en', {
      hourCycle: 'h23',
      timeZone: timezone || undefined,
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
      second: '2-digit',
    });
    this.timezone = this.#format.resolvedOptions().timeZone;
  }

  fields(timestamp: number): CalendarFields {
    const local = new Date(this.local(timestamp));
    return {
      year: local.getUTCFullYear(),
      month: local.getUTCMonth() + 1,
      day: local.getUTCDate(),
      hour: local.getUTCHours(),
      minute: local.getUTCMinutes(),
      second: local.getUTCSeconds(),
    };
  }

  /** The zone's wall clock, as if it were UTC. */
  local(timestamp: number): number {
    if (this.timezone === SHANGHAI_TIME_ZONE) return timestamp + 8 * HOUR_MS;
    const week = Math.floor(timestamp / WEEK_MS);
    if (week !== this.#week) {
      this.#week = week;
      this.#weekOffset = this.#offsetOfWeek(week);
    }
    // A week in which clocks change is read hour by hour.
    return timestamp + (this.#weekOffset ?? this.#offset(Math.floor(timestamp / HOUR_MS) * HOUR_MS));
  }

  /** None when it changes within the week. */
  #offsetOfWeek(week: number): number | null {
    let offset = this.#offsets.get(week);
    if (offset === undefined) {
      const start = this.#offset(week * WEEK_MS);
      offset = start === this.#offset((week + 1) * WEEK_MS) ? start : null;
      this.#offsets.set(week, offset);
    }
    return offset;
  }

  #offset(timestamp: number): number {
    if (!Number.isFinite(timestamp)) return 0;
    const parts: Record<string, number> = {};
    for (const { type, value } of this.#format.formatToParts(timestamp)) parts[type] = Number(value);
    const { year = 0, month = 1, day, hour, minute, second } = parts;
    const local = Date.UTC(year, month - 1, day, hour, minute, second);
    return local - Math.floor(timestamp / 1000) * 1000;
  }
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** By a template such as "YYYY-MM-DD HH:mm". */
export function formatDate(clock: ZoneClock, timestamp: number, template: string): string {
  const { year, month, day, hour, minute, second } = clock.fields(timestamp);
  const values: Record<string, string> = {
    YYYY: String(year),
    MM: twoDigits(month),
    DD: twoDigits(day),
    HH: twoDigits(hour),
    mm: twoDigits(minute),
    ss: twoDigits(second),
  };
  return template.replace(/YYYY|MM|DD|HH|mm|ss/g, (field) => values[field] ?? field);
}
