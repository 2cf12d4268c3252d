export interface IndicatorPoint {
  readonly time: number;
  readonly [field: string]: unknown;
}

/** Of every series, its points in the order of time. */
export type IndicatorCache = Readonly<Partial<Record<string, readonly IndicatorPoint[]>>>;

/** Of two points of one time the later counts: a value of the very opening gives way to its first minute's. */
export function mergeIndicatorData(
  cached: readonly IndicatorPoint[],
  incoming: IndicatorPoint | readonly IndicatorPoint[],
): readonly IndicatorPoint[] {
  const added: readonly IndicatorPoint[] = 'time' in incoming ? [incoming] : incoming;
  if (added.length === 0) return cached;
  const byTime = new Map([...cached, ...added].map((point) => [point.time, point]));
  return [...byTime.values()].sort((one, other) => one.time - other.time);
}
