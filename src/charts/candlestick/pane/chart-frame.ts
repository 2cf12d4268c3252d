import type { PixelGrid } from '@/charts/surface/pixel-ratio';
import type { Chart } from '../contract';

/** What panes need of their chart besides what views see. */
export interface ChartFrame extends Chart {
  getPixelGrid(): PixelGrid;
}
