/**
 * The scale of the quadrant charts: nearly even around zero, ever closer further out, so that a quiet product and one
 * at its limit fit into one picture.
 */
export const symlog = (value: number, threshold: number): number =>
  Math.sign(value) * Math.log10(1 + Math.abs(value) / threshold);

export const invSymlog = (drawn: number, threshold: number): number =>
  Math.sign(drawn) * threshold * (10 ** Math.abs(drawn) - 1);

/** The power of ten below a value. */
export const oom = (value: number): number => (value > 0 ? 10 ** Math.floor(Math.log10(value)) : 1);

export function median(values: readonly number[], emptyDefault = 0): number {
  const sorted = values.toSorted((a, b) => a - b);
  const middle = sorted.length >> 1;
  if (sorted.length === 0) return emptyDefault;
  return sorted.length % 2 === 1 ? sorted[middle]! : (sorted[middle - 1]! + sorted[middle]!) / 2;
}
