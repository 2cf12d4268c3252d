import type { SurfaceDataset, SurfaceRow } from './surface-dataset';

/** The volatility between the strikes of one expiry; beyond them none, or that of the last strike. */
export function interpolateVolByStrike(
  { strikes, vols }: SurfaceRow,
  strike: number,
  { extrapolate = false } = {},
): number | undefined {
  const last = strikes.length - 1;
  if (last <= 0) return vols[0];
  if (extrapolate && strike <= strikes[0]!) return vols[0];
  if (extrapolate && strike >= strikes[last]!) return vols[last];
  if (strike < strikes[0]!) return undefined;
  const upper = strikes.findIndex((at, index) => index > 0 && strike <= at);
  if (upper < 0) return undefined;
  const [left, right] = [strikes[upper - 1]!, strikes[upper]!];
  const [from, to] = [vols[upper - 1]!, vols[upper]!];
  return from + ((to - from) * (strike - left)) / (right - left);
}

/** The volatility between the expiries; before the first and after the last that of the expiry itself. */
export function interpolateVolByTerm(
  rows: readonly SurfaceRow[],
  strike: number,
  days: number,
): number | undefined {
  const [first, last] = [rows[0], rows.at(-1)];
  if (!first || !last) return undefined;
  if (days <= first.days) return interpolateVolByStrike(first, strike);
  if (days >= last.days) return interpolateVolByStrike(last, strike);
  const after = rows.findIndex((row) => days <= row.days);
  const [lower, upper] = [rows[after - 1]!, rows[after]!];
  const from = interpolateVolByStrike(lower, strike);
  const to = interpolateVolByStrike(upper, strike);
  if (from === undefined || to === undefined) return from ?? to;
  return from + ((to - from) * (days - lower.days)) / (upper.days - lower.days);
}

export const getSurfaceVolAt = (strike: number, days: number, { rows, domain }: SurfaceDataset): number =>
  interpolateVolByTerm(rows, strike, days) ?? domain.minVol;
