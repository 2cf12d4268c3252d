import { matchesMarketFilterWatchlist } from '../../../shared/market-parts/filters/market-filter';
import type { MarketSettings } from '../settings';
import type { MarketRow } from './live-market';

export type TabFilters = Pick<
  MarketSettings,
  | 'activeTab'
  | 'selectedSector'
  | 'selectedExchange'
  | 'selectedWatchlistProduct'
  | 'nightTradingOnly'
  | 'showOverseas'
>;

/** The rows that the tabs and switches above the page let through. */
export function filterMarketRows(
  rows: readonly MarketRow[],
  filters: TabFilters,
  watched: ReadonlySet<string>,
): MarketRow[] {
  const { selectedSector, selectedExchange, nightTradingOnly, showOverseas } = filters;
  return rows.filter(
    (row) =>
      matchesMarketFilterWatchlist(filters, watched, row.prodUnd) &&
      (selectedSector === '' || row.sector === selectedSector) &&
      (selectedExchange === '' || row.exchange === selectedExchange) &&
      (!nightTradingOnly || Boolean(row.has_night_trading)) &&
      (showOverseas || row.is_overseas !== 1),
  );
}

/** Null lets every product through, an empty list none. */
export const filterMarketDataByName = (
  rows: readonly MarketRow[],
  nameFilters: readonly string[] | null,
): MarketRow[] =>
  nameFilters ? rows.filter((row) => nameFilters.includes(row.product_alias ?? '')) : [...rows];
