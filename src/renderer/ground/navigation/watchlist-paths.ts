import { toChartYYMM } from '@/shared-core/instruments/expiry';
import lightChart from '../../pages/light-chart/light-chart.page';
import { PAGES } from './pages';
import { isPathWithin } from './paths';

/** "routeCode": the page's route names a product and a month (IF2508); "productUnd": a product alone. */
export type WatchlistMatchMode = 'routeCode' | 'productUnd';

/** The pages on which the watchlist leads from product to product. */
export const WATCHLIST_NAV_PREFIXES: readonly { prefix: string; matchMode: WatchlistMatchMode }[] =
  PAGES.filter((page) => page.followsWatchlist).map(({ path, code }) => ({
    prefix: path,
    matchMode: code === 'PRODUCT_ONLY' ? 'productUnd' : 'routeCode',
  }));

export const appendQuery = (path: string, queryString?: string): string =>
  queryString ? `${path}?${queryString}` : path;

/** Where choosing a product in the watchlist leads; null when its month cannot be told. */
export function buildWatchlistSelectionPath(
  currentPath: string,
  productUnd: string,
  expiration: string | null | undefined,
  queryString?: string,
): string | null {
  if (!productUnd) return null;
  const page = WATCHLIST_NAV_PREFIXES.find(({ prefix }) => currentPath.startsWith(prefix));
  if (page?.matchMode === 'productUnd') return appendQuery(`${page.prefix}/${productUnd}`, queryString);
  const month = toChartYYMM(expiration);
  if (!month) return null;
  return appendQuery(`${page?.prefix ?? lightChart.path}/${productUnd}${month}`, queryString);
}

/** The decoded path segment after the prefix, or null when there is none. */
export function pathSegmentAfterPrefix(path: string, prefix: string): string | null {
  if (!path.startsWith(`${prefix}/`)) return null;
  const segment = path
    .slice(prefix.length + 1)
    .split(/[/?#]/)[0]
    ?.trim();
  if (!segment) return null;
  try {
    return decodeURIComponent(segment);
  } catch {
    return segment;
  }
}

/** Which product the current page shows, and how its route names it. */
export function resolveWatchlistNavContext(path: string): {
  currentCode: string | null;
  matchMode: WatchlistMatchMode;
} {
  const page = WATCHLIST_NAV_PREFIXES.find(({ prefix }) => isPathWithin(path, prefix));
  if (!page) return { currentCode: null, matchMode: 'routeCode' };
  return { currentCode: pathSegmentAfterPrefix(path, page.prefix), matchMode: page.matchMode };
}
