/*
 * Turns market rows into points of the panorama and finds axes that fit them. toPoints drops rows
 * that have no place on the chart and carries along what a point needs for its label, link and
 * preview. collectDomain then measures both directions separately, each symmetric around zero.
 */
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { buildPreviewCode } from '@/shared-core/series/preview-series';
import { median, oom } from '../../market-parts/quadrant/symmetric-log';
import { getMarketLightChartHref } from '../../routes/page-paths';
import type { MarketRow } from '../data/live-market';
import { isNearExpiry } from '../data/overview-summary';

export interface PanoramaPoint {
  id: string;
  label: string;
  prodUnd: string;
  exp: string;
  price: number | null;
  atmvCurrent: number | null;
  previewCode: string;
  chartHref: string | null;
  /** The change of the price in percent. */
  x: number;
  /** The change of the implied volatility in points. */
  y: number;
  expiryDate: string | null;
  nearExpiry: boolean;
}

export function toPoints(rows: readonly MarketRow[]): PanoramaPoint[] {
  return rows.flatMap((row) => {
    // Both changes are needed for a position; the empty array makes flatMap leave the row out.
    if (!isFiniteNumber(row.ctn) || !isFiniteNumber(row.atmv_1dchg)) return [];
    const prodUnd = row.prodUnd ?? '';
    const exp = row.exp?.trim() ?? '';
    // A blank date becomes null, so it is not tested for a near expiry below.
    const expiryDate = row.expiry_date?.trim() || null;
    // The price change arrives as a fraction and is scaled here, 0.012 to 1.2, while the
    // volatility change is taken as it is.
    return {
      id: row.product,
      label: row.product_alias || prodUnd,
      prodUnd,
      exp,
      price: row.price ?? null,
      atmvCurrent: row.atmv_current ?? null,
      previewCode: buildPreviewCode(prodUnd, exp),
      chartHref: getMarketLightChartHref({ prodUnd, exp }),
      x: row.ctn * 100,
      y: row.atmv_1dchg,
      expiryDate,
      nearExpiry: expiryDate !== null && isNearExpiry(expiryDate),
    };
  });
}

export interface Domain {
  xMin: number;
  xMax: number;
  yMin: number;
  yMax: number;
  /** Up to here an axis is nearly even. */
  xL: number;
  yL: number;
}

/** Half the range of an axis is never less. */
const MIN_PAD = 0.5;

function spread(values: readonly number[]) {
  // Zeros would pull the median down, and with it the threshold, when many products have not
  // moved.
  const sizes = values.map(Math.abs).filter((size) => size > 0);
  // Twice the largest size: 3 gives 6, while 0.1 gives 0.2 and is raised to 0.5. Without a nonzero
  // value the result is 1.
  const half = Math.max(2 * (sizes.length > 0 ? Math.max(...sizes) : MIN_PAD), MIN_PAD);
  return { half, threshold: oom(median(sizes, 1)) };
}

/** The origin stays in the middle, whatever the points. */
export function collectDomain(points: readonly PanoramaPoint[]): Domain {
  const x = spread(points.map((point) => point.x));
  const y = spread(points.map((point) => point.y));
  return { xMin: -x.half, xMax: x.half, yMin: -y.half, yMax: y.half, xL: x.threshold, yL: y.threshold };
}
