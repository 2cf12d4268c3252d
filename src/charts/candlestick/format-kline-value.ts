import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';

const MISSING = '--';

/** A price, volume or indicator value in legends and labels. */
export function formatKlineValue(value: number | null | undefined, fractionDigits?: number): string {
  if (!isFiniteNumber(value)) return MISSING;
  return fractionDigits === undefined ? formatNumber(value) : value.toFixed(fractionDigits);
}
