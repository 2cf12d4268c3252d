/*
 * Writes a chart value as text, with '--' for whatever is no finite number.
 */
import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';

export function formatKlineValue(value: unknown, decimals?: number): string {
  if (!isFiniteNumber(value)) return '--';
  // Compared with undefined because 0 decimals is a real choice: 3520.4 then gives 3520.
  return decimals === undefined ? formatNumber(value) : value.toFixed(decimals);
}
