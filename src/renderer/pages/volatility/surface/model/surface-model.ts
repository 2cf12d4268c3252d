import { buildSmoothVolGrid, type SmoothVolGrid } from './smooth-grid';
import { normalizeSurfaceCharts, type SurfaceChart } from './surface-charts';
import { buildSurfaceDataset, type SurfaceDataset } from './surface-dataset';

/** All that is drawn of a product's volatilities, made once for each answer of the market. */
export interface SurfaceModel {
  readonly dataset: SurfaceDataset;
  readonly smoothGrid: SmoothVolGrid | undefined;
  /** What the colours stand for; none while there is no volatility. */
  readonly legendRange: { readonly min: number; readonly max: number } | undefined;
}

export function buildSurfaceModel(charts: readonly SurfaceChart[]): SurfaceModel {
  const dataset = buildSurfaceDataset(normalizeSurfaceCharts(charts));
  const { colorMinVol: min, colorMaxVol: max } = dataset.colorDomain;
  return {
    dataset,
    smoothGrid: buildSmoothVolGrid(dataset),
    legendRange: dataset.surfacePoints.length > 0 ? { min, max } : undefined,
  };
}
