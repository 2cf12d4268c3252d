import { clamp } from '@/shared-core/format/numbers';
import { interpolateVolByStrike } from './row-interpolation';
import type { SurfaceDataset } from './surface-dataset';

/** The surface as it is drawn: volatilities on a fine grid through those of the market. */
export interface SmoothVolGrid {
  readonly strikes: readonly number[];
  readonly days: readonly number[];
  /** One row after the other, by days. */
  readonly vols: Float64Array;
  readonly columnCount: number;
}

const TARGET_STRIKE_SAMPLES = 128;
const TARGET_DAYS_SAMPLES = 96;
const MIN_SUBDIV_STRIKE = 8;
const MIN_SUBDIV_DAYS = 16;
const MAX_SUBDIV = 24;

/** Steps between two neighbours of an axis. */
const subdivPerCell = (length: number, target: number, least: number): number =>
  clamp(Math.ceil(target / (length - 1)), least, MAX_SUBDIV);

const fineAxis = (axis: readonly number[], steps: number): number[] =>
  Array.from({ length: (axis.length - 1) * steps + 1 }, (_, index) => lerpParam(axis, index / steps));

function lerpParam(axis: readonly number[], index: number): number {
  const lower = Math.floor(index);
  const from = axis[lower]!;
  return lower === index ? from : from + (axis[lower + 1]! - from) * (index - lower);
}

/** How much each of four neighbours counts at a place between the middle two. */
const catmullRomWeights = (t: number) =>
  [
    ((2 - t) * t - 1) * t * 0.5,
    ((3 * t - 5) * t * t + 2) * 0.5,
    ((4 - 3 * t) * t + 1) * t * 0.5,
    (t - 1) * t * t * 0.5,
  ] as const;

/** The four neighbours of a place on an axis, the edge repeated, with their weights. */
function neighboursOf(index: number, length: number) {
  const lower = Math.min(Math.floor(index), length - 2);
  return catmullRomWeights(index - lower).map((weight, offset) => ({
    at: clamp(lower + offset - 1, 0, length - 1),
    weight,
  }));
}

/** Runs through every volatility of the market; none when there is no surface: a single expiry or strike. */
export function buildSmoothVolGrid({
  rows,
  strikes,
  days,
  domain,
}: SurfaceDataset): SmoothVolGrid | undefined {
  if (rows.length < 2 || strikes.length < 2) return undefined;
  const coarse = rows.map((row) =>
    strikes.map((strike) => interpolateVolByStrike(row, strike, { extrapolate: true }) ?? domain.minVol),
  );
  const strikeSteps = subdivPerCell(strikes.length, TARGET_STRIKE_SAMPLES, MIN_SUBDIV_STRIKE);
  const daySteps = subdivPerCell(days.length, TARGET_DAYS_SAMPLES, MIN_SUBDIV_DAYS);
  const fineStrikes = fineAxis(strikes, strikeSteps);
  const fineDays = fineAxis(days, daySteps);
  const columnCount = fineStrikes.length;
  const columns = fineStrikes.map((_, column) => neighboursOf(column / strikeSteps, strikes.length));
  const smiles = coarse.map((vols) =>
    columns.map((near) => near.reduce((sum, { at, weight }) => sum + vols[at]! * weight, 0)),
  );
  const vols = new Float64Array(fineDays.length * columnCount);
  fineDays.forEach((_, row) => {
    const near = neighboursOf(row / daySteps, days.length);
    for (let column = 0; column < columnCount; column++) {
      const vol = near.reduce((sum, { at, weight }) => sum + smiles[at]![column]! * weight, 0);
      // Between unequal months the curve would swing beyond what the market knows, and out of the box.
      vols[row * columnCount + column] = clamp(vol, domain.minVol, domain.maxVol);
    }
  });
  return { strikes: fineStrikes, days: fineDays, vols, columnCount };
}
