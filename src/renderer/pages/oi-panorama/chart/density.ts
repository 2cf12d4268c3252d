import type { Gutter } from '../../../shared/market-parts/quadrant/quadrant-axis';

export interface OiDensity {
  radiusScale: number;
  pointOpacity: number;
  gutter: Gutter;
  /** For fingers: a tap opens the tip, and nothing but points is drawn. */
  quiet: boolean;
  /** Can be zoomed. */
  roam: boolean;
}

export const OI_DENSITY = {
  mobile: {
    radiusScale: 0.62,
    pointOpacity: 0.85,
    gutter: { top: 22, right: 28, bottom: 28, left: 40 },
    quiet: true,
    roam: true,
  },
  desktop: {
    radiusScale: 1,
    pointOpacity: 1,
    gutter: { top: 20, right: 32, bottom: 32, left: 52 },
    quiet: false,
    roam: false,
  },
} as const satisfies Record<string, OiDensity>;
