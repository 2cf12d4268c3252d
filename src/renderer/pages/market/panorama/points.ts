import { isFiniteNumber } from '@/shared-core/format/numbers';
import { buildPreviewCode } from '@/shared-core/series/preview-series';
import { getMarketLightChartHref } from '../../../ground/navigation/page-paths';
import { type QuadrantDomain, spanQuadrants } from '../../../shared/market-parts/quadrant/quadrant-domain';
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
    if (!isFiniteNumber(row.ctn) || !isFiniteNumber(row.atmv_1dchg)) return [];
    const prodUnd = row.prodUnd ?? '';
    const exp = row.exp?.trim() ?? '';
    const expiryDate = row.expiry_date?.trim() || null;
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

/** An axis reaches so many times as far as the largest change. */
const ROOM = 2;

export const collectDomain = (points: readonly PanoramaPoint[]): QuadrantDomain =>
  spanQuadrants(
    points.map((point) => point.x),
    points.map((point) => point.y),
    ROOM,
  );
