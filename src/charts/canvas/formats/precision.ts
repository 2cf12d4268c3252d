/** More decimals than any price here has, and few enough for sums of doubles. */
export const MAX_PRECISION = 8;

/** Whether a step is a whole number of units of the last of so many decimals, but for binary rounding. */
function isWholeAt(precision: number, step: number): boolean {
  const units = step * 10 ** precision;
  return Math.abs(units - Math.round(units)) <= 8 * Number.EPSILON * Math.max(1, Math.abs(units));
}

/** The fewest decimals that show every multiple of a price step. */
export function inferPrecision(minMove: number): number {
  for (let precision = 0; precision <= MAX_PRECISION; precision++) {
    if (isWholeAt(precision, minMove)) return precision;
  }
  throw new RangeError(`minMove cannot be represented with at most ${MAX_PRECISION} decimal places`);
}

export function validatePrecision(precision: number, minMove: number): number {
  if (!Number.isInteger(precision) || precision < 0 || precision > MAX_PRECISION) {
    throw new RangeError(`precision must be an integer from 0 to ${MAX_PRECISION}`);
  }
  if (!isWholeAt(precision, minMove)) throw new RangeError('precision is too small to represent minMove');
  return precision;
}
