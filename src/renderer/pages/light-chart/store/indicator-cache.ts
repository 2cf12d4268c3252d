export interface IndicatorPoint {
  readonly time: number;
  readonly [field: string]: unknown;
}

/** Of every series, its points in the order of time. */
export type IndicatorCache = Readonly<Partial<Record<string, readonly IndicatorPoint[]>>>;

/** A point of a time that is there already takes its place. */
export function mergeIndicatorData(
  cached: readonly IndicatorPoint[],
  incoming: IndicatorPoint | readonly IndicatorPoint[],
): readonly IndicatorPoint[] {
  const added: readonly IndicatorPoint[] = 'time' in incoming ? [incoming] : incoming;
  if (cached.length === 0) return added;
  if (added.length === 0) return cached;
  const byTime = new Map([...cached, ...added].map((point) => [point.time, point]));
  return [...byTime.values()].sort((one, other) => one.time - other.time);
}
