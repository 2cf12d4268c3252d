/** Time, theoretical value, implied volatility, forward, delta, gamma, vega, theta. */
export type OptionGreekPoint = readonly [time: unknown, ...values: unknown[]];

const GREEK_VALUES = 7;

export function isOptionGreekFullyValid(point: OptionGreekPoint | null | undefined): boolean {
  if (!point) return false;
  const values = point.slice(1, GREEK_VALUES + 1);
  return values.length === GREEK_VALUES && values.every((value) => value !== null && value !== undefined);
}
