import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared-core/clock';

/** Which calendar field changed since the bar before; the heavier, the sooner a bar gets a label. */
export const TimeWeight = { Year: 6, Month: 5, Day: 4, Hour: 3, Minute: 2, Second: 1, Unknown: 0 } as const;
export type TimeWeight = (typeof TimeWeight)[keyof typeof TimeWeight];

/** Between two readings of the wall clock, as milliseconds. Only across midnight a calendar must be asked. */
export function getTimeWeight(current: number, previous: number): TimeWeight {
  const isOther = (unit: number) => Math.floor(current / unit) !== Math.floor(previous / unit);
  if (!isOther(DAY_MS)) {
    return isOther(HOUR_MS) ? TimeWeight.Hour : isOther(MINUTE_MS) ? TimeWeight.Minute : TimeWeight.Second;
  }
  const now = new Date(current);
  const before = new Date(previous);
  if (now.getUTCFullYear() !== before.getUTCFullYear()) return TimeWeight.Year;
  return now.getUTCMonth() === before.getUTCMonth() ? TimeWeight.Day : TimeWeight.Month;
}

/** Indexes with their weight, in rising order. */
export type SelectedTicks = { indexes: number[]; weights: TimeWeight[] };

/**
 * The bars that get a label: the heaviest first, none nearer to another than `leastDistance` bars. A lighter
 * one never drives out a heavier one.
 */
export function selectTimeTicks(byWeight: readonly number[][], leastDistance: number): SelectedTicks {
  let selected: SelectedTicks = { indexes: [], weights: [] };
  for (let weight = TimeWeight.Year as number; weight >= TimeWeight.Unknown; weight--) {
    const candidates = byWeight[weight];
    if (candidates?.length)
      selected = addCandidates(selected, candidates, weight as TimeWeight, leastDistance);
  }
  return selected;
}

function addCandidates(
  selected: SelectedTicks,
  candidates: readonly number[],
  weight: TimeWeight,
  leastDistance: number,
): SelectedTicks {
  const { indexes, weights } = selected;
  const next: SelectedTicks = { indexes: [], weights: [] };
  let left = Number.NEGATIVE_INFINITY;
  let at = 0;
  const keep = () => {
    left = indexes[at]!;
    next.indexes.push(left);
    next.weights.push(weights[at]!);
    at++;
  };
  for (const index of candidates) {
    while (at < indexes.length && indexes[at]! < index) keep();
    const right = indexes[at] ?? Number.POSITIVE_INFINITY;
    if (index - left < leastDistance || right - index < leastDistance) continue;
    next.indexes.push(index);
    next.weights.push(weight);
    left = index;
  }
  while (at < indexes.length) keep();
  return next;
}
