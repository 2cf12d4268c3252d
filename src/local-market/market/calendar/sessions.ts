import { getTradingDayDisplayRanges } from '@/shared-core/calendar/recent-sessions';
import { parseSessionConfig } from '@/shared-core/calendar/session-config';
import { rangeTime } from '@/shared-core/calendar/session-ranges';
import type { SessionConfig } from '@/shared-core/calendar/session-types';
import { MINUTE_MS, type Moment } from '@/shared-core/clock';
import { HOLIDAY_SET } from './holidays';
import { DAY_COUNT, type DayNumber, dateOfDay, dayOnOrAfter } from './trading-days';

const COMMODITY_DAY = '0900-1015,1030-1130,1330-1500';

/** The trading hours that occur, as the service describes them to its clients. */
export const SESSION_STRINGS = {
  day: COMMODITY_DAY,
  night23: `2100F-2300,${COMMODITY_DAY}`,
  night01: `2100F-0100,${COMMODITY_DAY}`,
  night02: `2100F-0230,${COMMODITY_DAY}`,
  equity: '0930-1130,1300-1500',
  treasury: '0930-1130,1300-1515',
  overseas: '0700-2300',
} as const;

export type SessionTable = keyof typeof SESSION_STRINGS;

export interface SessionSegment {
  start: number;
  end: number;
  /** Number of its first minute within the trading day. */
  firstMinute: number;
}

/** One trading day's sessions, the night before included. */
export interface DaySessions {
  day: DayNumber;
  segments: readonly SessionSegment[];
  minutes: number;
}

const configs = new Map<SessionTable, SessionConfig>();
const layouts = new Map<SessionTable, (DaySessions | undefined)[]>();

function configOf(table: SessionTable): SessionConfig {
  let config = configs.get(table);
  if (!config) {
    config = parseSessionConfig(SESSION_STRINGS[table]);
    configs.set(table, config);
  }
  return config;
}

/** The same calendar as the clients', so that both sides agree on every session. */
export function sessionsOf(table: SessionTable, day: DayNumber): DaySessions {
  let known = layouts.get(table);
  if (!known) {
    known = new Array(DAY_COUNT);
    layouts.set(table, known);
  }
  known[day] ??= layOut(table, day);
  return known[day];
}

function layOut(table: SessionTable, day: DayNumber): DaySessions {
  let minutes = 0;
  const ranges = getTradingDayDisplayRanges(dateOfDay(day), configOf(table), HOLIDAY_SET);
  const segments = ranges.map((range) => {
    const segment = { start: rangeTime(range.start), end: rangeTime(range.end), firstMinute: minutes };
    minutes += (segment.end - segment.start) / MINUTE_MS;
    return segment;
  });
  return { day, segments, minutes };
}

/** Half-second steps of a minute: as often as an exchange sends a snapshot. */
export const STEPS_PER_MINUTE = 120;
const STEP_MS = MINUTE_MS / STEPS_PER_MINUTE;

/** Where the market stands at a moment. While it is closed, it stands at the end of its last minute. */
export interface MarketMoment {
  day: DayNumber;
  minute: number;
  step: number;
  isOpen: boolean;
  /** The instant that prices belong to. */
  time: number;
}

export function locate(table: SessionTable, moment: Moment): MarketMoment {
  const time = moment.valueOf();
  const next = Math.min(dayOnOrAfter(time), DAY_COUNT - 2);
  let day = next + 1;
  while (day > 0 && sessionsOf(table, day).segments[0]!.start > time) day--;
  const { segments } = sessionsOf(table, day);
  let segment = segments[0]!;
  for (const candidate of segments) if (candidate.start <= time) segment = candidate;
  const isOpen = time < segment.end;
  const within = Math.max(0, Math.min(time, segment.end - 1) - segment.start);
  return {
    day,
    minute: segment.firstMinute + Math.floor(within / MINUTE_MS),
    step: Math.floor((within % MINUTE_MS) / STEP_MS),
    isOpen,
    time: isOpen ? segment.start + Math.floor(within / STEP_MS) * STEP_MS : segment.end,
  };
}

export function startOfMinute({ segments }: DaySessions, minute: number): number {
  let segment = segments[0]!;
  for (const candidate of segments) if (candidate.firstMinute <= minute) segment = candidate;
  return segment.start + (minute - segment.firstMinute) * MINUTE_MS;
}
