import { DateTime } from 'luxon';
import { DAY_MS, SHANGHAI_TIME_ZONE } from '@/shared-core/clock';
import {
  type ScheduleDay,
  type ScheduleSession,
  StrategyStatus,
  TradingSessionType,
} from '../calendar/market-schedule';
import type { OptionSeries } from '../instruments/option-series';

/** A moment between now and settlement. */
export interface TimelinePoint {
  /** Epoch milliseconds, to a tenth of a second. */
  value: number;
  date: DateTime;
  /** "HH:mm" */
  display: string;
  /** Days left to settlement. */
  dte: number;
}

export interface Timeline {
  /** Whether the points are times within days rather than days. */
  showTimes: boolean;
  /** In time order. */
  times: TimelinePoint[];
}

const DEFAULT_WIDTH = 1200;
const COLUMN_WIDTH = 55;

const opens = (day: ScheduleDay) => day.type === StrategyStatus.Normal && day.start !== undefined;

/** The moments until the series settles: as many as the width holds, in hours for a near settlement, else in days. */
export function generateTimeline(series: OptionSeries, width = DEFAULT_WIDTH): Timeline {
  const { schedule, settlementDate } = series;
  const { now } = schedule;
  const findDay = (target: DateTime) =>
    schedule.findNearestTradingDayMatch(series, target, opens, now, settlementDate) ??
    schedule.getTradingDay(series, settlementDate);
  const start = findDay(now).start ?? settlementDate;
  const end = findDay(settlementDate).end ?? settlementDate;

  const columns = Math.floor(width / COLUMN_WIDTH);
  const days = (end.toMillis() - start.toMillis()) / DAY_MS;
  const weekdays = days - 2 * Math.floor(days / 7);
  const showTimes = weekdays < Math.ceil(columns / 2);

  // At night and at weekends the present lies before the first session.
  const points = new PointCollector(settlementDate.toMillis(), now.toMillis(), end.toMillis(), columns);
  if (showTimes) {
    addTimes(points, schedule.getTradingDaysBetween(series, start, end).filter(opens));
  } else {
    const step = Math.max(1, days / Math.max(1, points.budget));
    for (let offset = 0; offset <= days + 1e-6 && points.budget !== 0; offset += step) {
      const target = start.plus({ milliseconds: offset * DAY_MS });
      const day = schedule.findNearestTradingDayMatch(series, target, opens, start, settlementDate);
      if (!day) break;
      const regular = day.sessions.find((session) => session.type === TradingSessionType.Regular);
      // One column a day: the present stands for its own, also before the opening.
      if (regular) points.add((regular.start.hasSame(now, 'day') ? now : regular.start).toMillis());
    }
  }
  points.add(now.toMillis());
  return { showTimes, times: points.toTimes() };
}

/** Spreads the budget over the days, and each day's share over its sessions. */
function addTimes(points: PointCollector, days: ScheduleDay[]): void {
  const perDay = Math.floor(Math.max(2, points.budget) / Math.max(1, days.length));
  for (const day of days) {
    day.sessions.forEach((session, index) => {
      addSessionTimes(
        points,
        session,
        day.sessions[index + 1],
        Math.round((session.length / day.length) * perDay),
      );
    });
  }
}

function addSessionTimes(
  points: PointCollector,
  session: ScheduleSession,
  next: ScheduleSession | undefined,
  count: number,
): void {
  const step = (session.length / Math.max(1, count - 1)) * DAY_MS;
  // The end of a session beside the regular one would crowd the start of the next.
  const limit =
    next && session.type !== TradingSessionType.Regular
      ? next.start.toMillis() - step
      : Number.POSITIVE_INFINITY;
  for (let i = 0; i < count; i++) {
    const time = session.start.toMillis() + i * step;
    if (time <= limit) points.add(time);
  }
}

class PointCollector {
  /** Columns that are still free. */
  budget: number;
  readonly #settlement: number;
  readonly #now: number;
  readonly #end: number;
  readonly #times = new Set<number>();

  /** Settlement has its point whether or not it lies in the window. */
  constructor(settlement: number, now: number, end: number, columns: number) {
    this.#settlement = settlement;
    this.#now = now;
    this.#end = end;
    this.budget = columns - 1;
    this.#times.add(round(settlement));
  }

  add(time: number): void {
    const value = round(time);
    if (time < this.#now || time > this.#end || this.#times.has(value)) return;
    this.#times.add(value);
    this.budget--;
  }

  toTimes(): TimelinePoint[] {
    return [...this.#times]
      .map((value) => {
        const date = DateTime.fromMillis(value, { zone: SHANGHAI_TIME_ZONE });
        const dte = Math.max(0, (this.#settlement - value) / DAY_MS);
        return { value, date, display: date.toFormat('HH:mm'), dte };
      })
      .sort((a, b) => b.dte - a.dte);
  }
}

const round = (time: number) => Math.round(time / 100) * 100;

export interface StrategyTimeline {
  points: { timestamp: number; dte: number }[];
}

/** What the payoff chart needs of a timeline. */
export function createStrategyTimelineResult({ times }: Pick<Timeline, 'times'>): StrategyTimeline {
  return {
    points: times
      .filter(({ value, dte }) => Number.isFinite(value) && Number.isFinite(dte))
      .map(({ value, dte }) => ({ timestamp: value, dte: Math.max(0, dte) })),
  };
}
