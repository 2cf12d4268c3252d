import type { TimeSource } from '../contract';

/**
 * What one pixel of the time axis stands for: a share of a bar, or a time. The axis itself counts in units of this
 * domain alone.
 */
export type TimeScaleStrategy = {
  readonly mode: 'logical' | 'continuous' | 'market';
  domainAtLogical(logical: number, source: TimeSource): number | undefined;
  logicalAtDomain(domain: number, source: TimeSource): number | undefined;
  domainAtTime(time: number, source: TimeSource): number | undefined;
  timeAtDomain(domain: number, source: TimeSource): number | undefined;
  /** Of a typical bar. */
  baseDomainInterval(source: TimeSource): number;
};

/** From bar indices to any measure that grows with them; before the first and after the last bar it goes on evenly. */
export function interpolate(
  logical: number,
  source: TimeSource,
  valueAt: (index: number) => number | undefined,
): number | undefined {
  const last = source.length - 1;
  if (!Number.isFinite(logical) || last < 0) return undefined;
  const between = (index: number, share: number) => {
    const from = valueAt(index);
    const to = valueAt(index + 1);
    return from === undefined || to === undefined ? undefined : from + share * (to - from);
  };
  if (last === 0) {
    const only = valueAt(0);
    return only === undefined ? undefined : only + logical;
  }
  const lower = Math.floor(logical);
  if (lower < 0) return between(0, logical);
  if (lower < last) return between(lower, logical - lower);
  // Counted from the last bar, so that the bar itself is met exactly.
  const end = valueAt(last);
  const before = valueAt(last - 1);
  return end === undefined || before === undefined ? undefined : end + (logical - last) * (end - before);
}

/** The other way round; `next` is the first bar at or after the value, or the number of bars. */
export function locate(
  value: number,
  next: number,
  source: TimeSource,
  valueAt: (index: number) => number | undefined,
): number | undefined {
  const last = source.length - 1;
  if (!Number.isFinite(value) || last < 0) return undefined;
  const first = valueAt(0);
  if (last === 0) return first === undefined ? undefined : value - first;
  const start = next === 0 ? 0 : next > last ? last - 1 : next - 1;
  const from = valueAt(start);
  const to = valueAt(start + 1);
  if (from === undefined || to === undefined) return undefined;
  return next > last ? last + (value - to) / (to - from) : start + (value - from) / (to - from);
}

/** The upper one of the middle two, so that a long pause between few bars doesn't count as a bar. */
export function medianInterval(source: TimeSource, domainAt: (index: number) => number | undefined): number {
  if (source.length < 2) return 1;
  const intervals = new Float64Array(source.length - 1);
  let before = domainAt(0);
  for (let index = 1; index < source.length; index++) {
    const domain = domainAt(index);
    intervals[index - 1] = domain === undefined || before === undefined ? 1 : domain - before;
    before = domain;
  }
  intervals.sort();
  return intervals[intervals.length >> 1]!;
}
