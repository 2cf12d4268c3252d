/*
 * Turns rows into bubbles in two steps. scatterInputs brings products and sectors to one shape and
 * drops what is incomplete; toScatter places them within the domain and sizes them against each
 * other. Leaving out a point can therefore change the sizes of the others, but not their places.
 */
import type { QuadrantDomain } from '../../../shared/market-parts/quadrant/quadrant-domain';
import { symlog } from '../../../shared/market-parts/quadrant/symmetric-log';
import { isSectorChartable, type OiSectorRow, type OiSymbolRow } from '../data/frame-rows';
import type { OiViewMode } from '../data/panorama-store';
import type { OiDensity } from './density';

/** A product or a sector that can be drawn. */
interface OiPoint {
  id: string;
  name: string;
  nameCn?: string;
  last: number | null;
  priceUnit: string;
  /** The changes of open interest and price in percent. */
  x: number;
  y: number;
  n: number;
  oiChgNotional: number | null;
}

export function scatterInputs(
  mode: OiViewMode,
  rows: readonly OiSymbolRow[],
  sectorRows: readonly OiSectorRow[],
): OiPoint[] {
  if (mode === 'sector') {
    // The assertions below rely on this filter. Sectors have no id of their own, so the name
    // serves as one.
    return sectorRows.filter(isSectorChartable).map(({ name, xPct, yPct, notionalPrev }) => ({
      id: name,
      name,
      last: null,
      priceUnit: '',
      x: xPct!,
      y: yPct!,
      n: notionalPrev!,
      oiChgNotional: null,
    }));
  }
  // Only null drops a row; a change of 0 is a valid place on the axis.
  return rows.flatMap(({ symbol, nameCn, last, priceUnit, oiChgPct, chgPct, notional, oiChgNotional }) =>
    oiChgPct === null || chgPct === null || notional === null
      ? []
      : {
          id: symbol,
          name: symbol,
          nameCn,
          last,
          priceUnit,
          x: oiChgPct,
          y: chgPct,
          n: notional,
          oiChgNotional,
        },
  );
}

export interface Bubble extends Omit<OiPoint, 'x' | 'y' | 'n'> {
  rawX: number;
  rawY: number;
  notional: number;
  /** Where it stands in the plot: 0 is left and bottom, 1 right and top. */
  x: number;
  y: number;
  /** Across, in pixels. */
  size: number;
  /**
   * Needs more than 0.35 of the largest notional: next to 100, 40 glows and 30 does not. Nothing
   * glows on a quiet chart.
   */
  glows: boolean;
}

const SMALLEST = 10;
const LARGEST = 48;
/** From this share of the largest on a bubble glows. */
const GLOWING = 0.35;

/** The size of a bubble: its area follows the money. */
export function bubbleRadius(
  notional: number,
  minNotional: number,
  maxNotional: number,
  scale: number,
): number {
  // Equal notionals would divide by zero below, so they all get the smallest size.
  if (notional <= 0 || maxNotional <= minNotional) return SMALLEST * scale;
  const share = (notional - minNotional) / (maxNotional - minNotional);
  // The result is the full width, not a radius. For 2 between 1 and 5 the share is 0.25, its root
  // 0.5, and the size 10 + 0.5 * 38 = 29.
  return (SMALLEST + Math.sqrt(share) * (LARGEST - SMALLEST)) * scale;
}

export function toScatter(points: readonly OiPoint[], domain: QuadrantDomain, cfg: OiDensity): Bubble[] {
  const notionals = points.map(({ n }) => n).filter((n) => n > 0);
  // Math.min of nothing is Infinity; the pair of ones leads to the smallest size instead.
  const [minN, maxN] = notionals.length > 0 ? [Math.min(...notionals), Math.max(...notionals)] : [1, 1];
  // Uses only the upper end, so the domain has to be symmetric and its end above zero. With an end
  // of 10, a value of -10 lands at 0, 0 at 0.5 and 10 at 1.
  const place = (value: number, end: number, threshold: number) =>
    0.5 + symlog(value, threshold) / symlog(end, threshold) / 2;
  return points.map(({ x, y, n, ...point }) => ({
    ...point,
    rawX: x,
    rawY: y,
    notional: n,
    x: place(x, domain.xMax, domain.xL),
    y: place(y, domain.yMax, domain.yL),
    size: bubbleRadius(n, minN, maxN, cfg.radiusScale),
    glows: !cfg.quiet && n > GLOWING * maxN,
  }));
}
