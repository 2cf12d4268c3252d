import { toChartYYMM } from '@/shared-core/instruments/expiry';
import gexLens from '../../pages/gex-lens/gex-lens.page';
import lightChart from '../../pages/light-chart/light-chart.page';

function buildProductPagePath(
  page: string,
  productUnd: string | null | undefined,
  expiration: string | number | null | undefined,
  queryString?: string,
): string | null {
  const month = toChartYYMM(expiration);
  if (!productUnd || !month) return null;
  const path = `${page}/${productUnd}${month}`;
  return queryString ? `${path}?${queryString}` : path;
}

type ProductMonthPath = (
  productUnd: string | null | undefined,
  expiration: string | number | null | undefined,
  queryString?: string,
) => string | null;

/** Where a page shows one month of a product, /chart/light/au2506; null when the month cannot be told. */
export const buildLightChartPath: ProductMonthPath = (...product) =>
  buildProductPagePath(lightChart.path, ...product);
export const buildGexLensPath: ProductMonthPath = (...product) =>
  buildProductPagePath(gexLens.path, ...product);

/** The chart of a row of the market table. */
export function getMarketLightChartHref(record: { prodUnd?: string; exp?: string | number }): string | null {
  return buildLightChartPath(record.prodUnd, record.exp);
}

/** Which view the market page's address names. */
export const MARKET_VIEW_PARAM = 'view';
export type MarketContentView = 'panorama' | 'table';

export function marketContentViewFromSearch(search: string): MarketContentView | null {
  const view = new URLSearchParams(search).get(MARKET_VIEW_PARAM);
  return view === 'panorama' || view === 'table' ? view : null;
}

export function withMarketContentView(search: string, view: MarketContentView): string {
  const parameters = new URLSearchParams(search);
  parameters.set(MARKET_VIEW_PARAM, view);
  return `?${parameters}`;
}
