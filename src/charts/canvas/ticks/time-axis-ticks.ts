import { DAY_MS } from '@/shared-core/clock';
import type { IndexRange, TimeAxis, TimeSource } from '../contract';
import { dayOf, minuteOfDayOf, nextDayAfter, zoneTime } from './zone-time';

/** What begins with a bar. The longer the period, the more its first bar deserves a label. */
export const TimeTickWeight = { Minute: 0, Day: 7, Month: 8, Year: 9 } as const;

const SHORTEST_BUCKET = 5;
const INTRADAY_BUCKETS = [360, 180, 60, 30, 15, SHORTEST_BUCKET].map((minutes, at) => ({
  minutes,
  weight: 6 - at,
}));

/** Whether labels name years, months, days or times, the coarsest that gives enough of them decides. */
const MAJOR_LADDER = [
  TimeTickWeight.Year,
  TimeTickWeight.Month,
  TimeTickWeight.Day,
  ...INTRADAY_BUCKETS.map(({ weight }) => weight),
];

/** What a bar begins on another day than the bar before it. */
function dayWeight(before: number, now: number): number {
  const [one, two] = [new Date(before), new Date(now)];
  if (one.getUTCFullYear() !== two.getUTCFullYear()) return TimeTickWeight.Year;
  return one.getUTCMonth() === two.getUTCMonth() ? TimeTickWeight.Day : TimeTickWeight.Month;
}

function minuteWeight(before: number, now: number): number {
  // The periods lie within each other: most bars don't even begin the shortest.
  if (Math.floor(before / SHORTEST_BUCKET) === Math.floor(now / SHORTEST_BUCKET))
    return TimeTickWeight.Minute;
  const bucket = INTRADAY_BUCKETS.find(
    ({ minutes }) => Math.floor(before / minutes) !== Math.floor(now / minutes),
  );
  return bucket?.weight ?? TimeTickWeight.Minute;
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

interface TimeTickSource {
  timeScale: TimeAxis;
  times: TimeSource;
  plotWidth: number;
  timeZone: string;
  /** Of the widest label, such as "08/08". */
  labelWidth: number;
}

type Candidate = { index: number; weight: number };

const SATURDAY = 6;

/**
 * The first bars of their days. Days are jumped over: years of minutes may be in view. What trades on a Saturday is the
 * end of Friday's night: its date would take the place of Monday's.
 */
function findDayStarts({ times, timeZone }: TimeTickSource, { from, to }: IndexRange, before: number) {
  const starts: Candidate[] = [];
  let previous = zoneTime(before, timeZone);
  for (let index = from; index <= to; ) {
    const current = zoneTime(times.timeAt(index), timeZone);
    const next = Math.max(index + 1, times.findIndexAtOrAfter(nextDayAfter(times.timeAt(index), timeZone)));
    const isNightsEnd = new Date(current).getUTCDay() === SATURDAY && next > index + 1;
    if (!isNightsEnd) {
      if (dayOf(current) !== dayOf(previous)) starts.push({ index, weight: dayWeight(previous, current) });
      previous = zoneTime(times.timeAt(next - 1), timeZone);
    }
    index = next;
  }
  return starts;
}

/** Within days each bar counts: few days are in view. */
function findTimeStarts({ times, timeZone }: TimeTickSource, { from, to }: IndexRange, before: number) {
  const starts: Candidate[] = [];
  let previous = zoneTime(before, timeZone);
  let previousMinute = minuteOfDayOf(previous);
  for (let index = from; index <= to; index++) {
    const current = zoneTime(times.timeAt(index), timeZone);
    const minute = minuteOfDayOf(current);
    const isSameDay = dayOf(current) === dayOf(previous);
    starts.push({
      index,
      weight: isSameDay ? minuteWeight(previousMinute, minute) : dayWeight(previous, current),
    });
    previous = current;
    previousMinute = minute;
  }
  return starts;
}

/** The coarsest tier that has enough bars. */
function findTier(candidates: readonly Candidate[], enough: number): number | undefined {
  const counts = new Uint32Array(TimeTickWeight.Year + 1);
  for (const { weight } of candidates) counts[weight]!++;
  let count = 0;
  return MAJOR_LADDER.find((weight) => {
    count += counts[weight]!;
    return count >= enough;
  });
}

function enumerateTicks(source: TimeTickSource): TimeAxisTick[] {
  const { timeScale, times, plotWidth, timeZone, labelWidth } = source;
  const x = (index: number) => timeScale.logicalToCoordinate(index);
  const { visibleRange } = timeScale;
  let from = Math.max(0, Math.ceil(visibleRange.from));
  let to = Math.min(times.length - 1, Math.floor(visibleRange.to));
  while (from <= to && x(from) < -1) from++;
  while (to >= from && x(to) > plotWidth + 1) to--;
  if (from > to) return [];

  // Nothing stands before the first bar of all: it weighs as if one did at the usual distance.
  const spacing = to > from ? Math.ceil((times.timeAt(to) - times.timeAt(from)) / (to - from)) : DAY_MS;
  const before = from > 0 ? times.timeAt(from - 1) : times.timeAt(from) - spacing;
  // With less, a week of minutes would show the same time of each day instead of its dates.
  const gap = Math.max(labelWidth + 24, plotWidth / 8);
  const wanted = Math.max(2, Math.floor((x(to) - x(from)) / gap));
  const enough = Math.max(2, Math.ceil(wanted / 2));

  let candidates = findDayStarts(source, { from, to }, before);
  let tier = findTier(candidates, enough);
  if (tier === undefined) {
    candidates = findTimeStarts(source, { from, to }, before);
    tier = findTier(candidates, enough) ?? TimeTickWeight.Minute;
  }

  const ticks: TimeAxisTick[] = [];
  let last = Number.NEGATIVE_INFINITY;
  for (const { index, weight } of candidates) {
    // At the chart's left edge a label would be cut.
    if (weight < tier || x(index) - last < gap || x(index) < labelWidth / 2) continue;
    last = x(index);
    ticks.push({ text: formatTimeAxisTick(times.timeAt(index), tier, timeZone), x: last });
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
