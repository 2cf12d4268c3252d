/** Columns of a greek series, as the service sends them. */
export const GREEK_THEO_INDEX = 1;
export const GREEK_IV_INDEX = 2;
export const GREEK_FWD_INDEX = 3;
export const GREEK_DELTA_INDEX = 4;
export const GREEK_GAMMA_INDEX = 5;
export const GREEK_VEGA_INDEX = 6;
export const GREEK_THETA_INDEX = 7;

/** A time and the seven values of that moment, null where one is missing. */
export type GreekSeriesRow = readonly [time: string, ...values: (number | null)[]];

export function readGreek(row: GreekSeriesRow, index: number): number | null {
  return (row[index] as number | null | undefined) ?? null;
}
