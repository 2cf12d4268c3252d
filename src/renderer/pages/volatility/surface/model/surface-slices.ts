import type { SmoothVolGrid } from './smooth-grid';
import type { SurfaceDataset } from './surface-dataset';
import { mergeSortedUnique, sampleSmoothVol } from './surface-sampling';

export interface SlicePoint {
  readonly x: number;
  readonly y: number;
}

/** The two curves of the surface that cross at a point. */
interface SurfaceSliceData {
  /** Volatility by strike on the point's day. */
  readonly smileSlice: readonly SlicePoint[];
  /** Volatility by days at the point's strike. */
  readonly termSlice: readonly SlicePoint[];
  readonly volMin: number;
  readonly volMax: number;
}

const VOL_MARGIN = 0.06;
const LEAST_SPAN = 1e-6;

export function buildSmoothSurfaceSliceData(
  { domain }: SurfaceDataset,
  grid: SmoothVolGrid,
  { strike, daysToExpiry }: { readonly strike: number; readonly daysToExpiry: number },
): SurfaceSliceData {
  const smileSlice = mergeSortedUnique(grid.strikes, strike).map((x) => ({
    x,
    y: sampleSmoothVol(grid, x, daysToExpiry),
  }));
  const termSlice = mergeSortedUnique(grid.days, daysToExpiry).map((x) => ({
    x,
    y: sampleSmoothVol(grid, strike, x),
  }));
  const margin = Math.max(domain.maxVol - domain.minVol, LEAST_SPAN) * VOL_MARGIN;
  return { smileSlice, termSlice, volMin: domain.minVol - margin, volMax: domain.maxVol + margin };
}
