import { clamp } from '@/shared-core/format/numbers';

/** The volatilities that the colour scale spans; those beyond take its end colours. */
export interface SurfaceColorDomain {
  readonly colorMinVol: number;
  readonly colorMaxVol: number;
}

/** The theme's variables, from the lowest volatility to the highest. */
export const VOLATILITY_STOPS = [1, 2, 3, 4, 5, 6, 7, 8].map((step) => `--volatility-${step}`);

/** Fewer volatilities have no outliers to speak of. */
const LEAST_FOR_PERCENTILES = 20;
const LEAST_SHARE = 0.05;
const LEAST_SPAN = 1e-6;

function quantileSorted(sorted: readonly number[], q: number): number {
  if (sorted.length === 0) return 0;
  const position = (sorted.length - 1) * clamp(q, 0, 1);
  const lower = Math.floor(position);
  const [from, to] = [sorted[lower]!, sorted[Math.min(lower + 1, sorted.length - 1)]!];
  return from + (to - from) * (position - lower);
}

/** Leaves out single far strikes, which would take most of the colours for themselves. */
export function getColorVolDomain(
  vols: readonly number[],
  minVol: number,
  maxVol: number,
): SurfaceColorDomain {
  const whole = { colorMinVol: minVol, colorMaxVol: maxVol };
  if (!Number.isFinite(minVol) || !Number.isFinite(maxVol) || minVol === maxVol) return whole;
  if (vols.length < LEAST_FOR_PERCENTILES) return whole;
  const sorted = vols.toSorted((a, b) => a - b);
  const [low, high] = [quantileSorted(sorted, 0.02), quantileSorted(sorted, 0.98)];
  const leastSpan = Math.max((maxVol - minVol) * LEAST_SHARE, LEAST_SPAN);
  if (!(high - low >= leastSpan)) return whole;
  return { colorMinVol: Math.max(minVol, low), colorMaxVol: Math.min(maxVol, high) };
}

/** Red, green and blue in linear light, from 0 to 1. */
export type LinearColor = readonly [number, number, number];

/** Writes the colour at a place from 0 to 1 on a scale of evenly spaced stops. */
function writePaletteColor(
  target: Float32Array,
  offset: number,
  stops: readonly LinearColor[],
  value: number,
): void {
  const place = clamp(value, 0, 1) * (stops.length - 1);
  const lower = Math.floor(place);
  const [from, to] = [stops[lower]!, stops[Math.min(lower + 1, stops.length - 1)]!];
  const share = place - lower;
  target[offset] = from[0] + (to[0] - from[0]) * share;
  target[offset + 1] = from[1] + (to[1] - from[1]) * share;
  target[offset + 2] = from[2] + (to[2] - from[2]) * share;
}

export function writeVolColor(
  target: Float32Array,
  offset: number,
  stops: readonly LinearColor[],
  vol: number,
  { colorMinVol, colorMaxVol }: SurfaceColorDomain,
): void {
  const span = colorMaxVol - colorMinVol;
  writePaletteColor(target, offset, stops, span === 0 ? 0 : (vol - colorMinVol) / span);
}
