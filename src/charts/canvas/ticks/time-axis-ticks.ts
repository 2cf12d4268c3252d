import { DAY_MS } from '@/shared-core/clock';
import type { TimeAxis, TimeSource } from '../contract';
import { dayOf, minuteOfDayOf, zoneTime } from './zone-time';

/** What begins with a bar. The longer the period, the more its first bar deserves a label. */
export const TimeTickWeight = { Minute: 0, Day: 7, Month: 8, Year: 9 } as const;

const INTRADAY_BUCKETS = [360, 180, 60, 30, 15, 5].map((minutes, at) => ({ minutes, weight: 6 - at }));

/** Whether labels name years, months, days or times, the coarsest that gives enough of them decides. */
const MAJOR_LADDER = [
  TimeTickWeight.Year,
  TimeTickWeight.Month,
  TimeTickWeight.Day,
  ...INTRADAY_BUCKETS.map(({ weight }) => weight),
];

function weightByAdjacent(previous: number, current: number): number {
  if (dayOf(previous) === dayOf(current)) {
    const [before, now] = [minuteOfDayOf(previous), minuteOfDayOf(current)];
    for (const { minutes, weight } of INTRADAY_BUCKETS) {
      if (Math.floor(before / minutes) !== Math.floor(now / minutes)) return weight;
    }
    return TimeTickWeight.Minute;
  }
  const [before, now] = [new Date(previous), new Date(current)];
  if (before.getUTCFullYear() !== now.getUTCFullYear()) return TimeTickWeight.Year;
  return before.getUTCMonth() === now.getUTCMonth() ? TimeTickWeight.Day : TimeTickWeight.Month;
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** Named by the period of all labels, not by the one that begins here. */
export function formatTimeAxisTick(time: number, weight: number, timeZone: string): string {
  const clock = zoneTime(time, timeZone);
  const date = new Date(clock);
  const month = date.getUTCMonth() + 1;
  if (weight >= TimeTickWeight.Year) return String(date.getUTCFullYear());
  if (weight >= TimeTickWeight.Month) return `${month}月`;
  if (weight >= TimeTickWeight.Day) return `${twoDigits(month)}/${twoDigits(date.getUTCDate())}`;
  const minute = minuteOfDayOf(clock);
  return `${twoDigits(Math.floor(minute / 60))}:${twoDigits(minute % 60)}`;
}

export type TimeAxisTick = { text: string; x: number };

export interface TimeTickSource {
  timeScale: TimeAxis;
  times: TimeSource;
  plotWidth: number;
  timeZone: string;
  /** Of the widest label, such as "08/08". */
  labelWidth: number;
}

function enumerateTicks({
  timeScale,
  times,
  plotWidth,
  timeZone,
  labelWidth,
}: TimeTickSource): TimeAxisTick[] {
  const { from, to } = timeScale.visibleRange;
  let start = Math.max(0, Math.ceil(from));
  let end = Math.min(times.length - 1, Math.floor(to));
  while (start <= end && timeScale.logicalToCoordinate(start) < -1) start++;
  while (end >= start && timeScale.logicalToCoordinate(end) > plotWidth + 1) end--;
  if (start > end) return [];

  const count = end - start + 1;
  // Nothing stands before the first bar of all: it weighs as if one did at the usual distance.
  const spacing = count > 1 ? Math.ceil((times.timeAt(end) - times.timeAt(start)) / (count - 1)) : DAY_MS;
  const before = start > 0 ? times.timeAt(start - 1) : times.timeAt(start) - spacing;
  const weights = new Uint8Array(count);
  const atLeast = new Uint32Array(TimeTickWeight.Year + 1);
  let previous = zoneTime(before, timeZone);
  for (let at = 0; at < count; at++) {
    const current = zoneTime(times.timeAt(start + at), timeZone);
    const weight = weightByAdjacent(previous, current);
    weights[at] = weight;
    atLeast[weight]!++;
    previous = current;
  }
  for (let weight = TimeTickWeight.Year - 1; weight >= 0; weight--) atLeast[weight]! += atLeast[weight + 1]!;

  const x = (at: number) => timeScale.logicalToCoordinate(start + at);
  // With less, a week of minutes would show the same time of each day instead of its dates.
  const gap = Math.max(labelWidth + 24, plotWidth / 8);
  const wanted = Math.max(2, Math.floor((x(count - 1) - x(0)) / gap));
  const enough = Math.max(2, Math.ceil(wanted / 2));
  const tier = MAJOR_LADDER.find((weight) => atLeast[weight]! >= enough) ?? TimeTickWeight.Minute;

  const ticks: TimeAxisTick[] = [];
  let last = Number.NEGATIVE_INFINITY;
  for (let at = 0; at < count; at++) {
    // At the chart's left edge a label would be cut.
    if (weights[at]! < tier || x(at) - last < gap || x(at) < labelWidth / 2) continue;
    last = x(at);
    ticks.push({ text: formatTimeAxisTick(times.timeAt(start + at), tier, timeZone), x: last });
  }
  return ticks;
}

const latest = new WeakMap<TimeAxis, { signature: string; ticks: TimeAxisTick[] }>();

/** Worked out anew only when the times, the view or the labels' size have changed. */
export function timeAxisTickLabels(source: TimeTickSource): TimeAxisTick[] {
  const { timeScale, times, plotWidth, timeZone, labelWidth } = source;
  const { from, to } = timeScale.visibleRange;
  const signature = [times.revision, from, to, plotWidth, timeZone, labelWidth].join('|');
  let known = latest.get(timeScale);
  if (known?.signature !== signature) {
    known = { signature, ticks: enumerateTicks(source) };
    latest.set(timeScale, known);
  }
  return known.ticks;
}
