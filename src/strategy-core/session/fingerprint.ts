import type { OutputType } from '../strategy/output-type';
import type { ImpliedRange } from '../table/implied-range';

/** The inputs of a computation; equal ones would give the same outputs. */
export interface Fingerprint {
  outputType: OutputType;
  range: ImpliedRange;
  ivMultiplier: number;
  revision: number;
  tableWidth: number;
  tableHeight: number;
  includeFullSeries: boolean;
}

export function isSameFingerprint(
  { range: a, ...left }: Fingerprint,
  { range: b, ...right }: Fingerprint,
): boolean {
  const isSameRange = a.currentValue === b.currentValue && a.min === b.min && a.max === b.max;
  return (
    isSameRange && Object.entries(left).every(([key, value]) => value === right[key as keyof typeof right])
  );
}
