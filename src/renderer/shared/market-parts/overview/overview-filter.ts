import { matchesMarketFilterWatchlist } from '../filters/market-filter';
import type { OverviewFilters } from './overview-settings';

interface FilteredProduct {
  readonly productUnd: string;
  readonly sector: string;
  readonly exchange: string;
  readonly hasNightTrading: boolean;
}

/** A product of which nothing is known passes only where nothing is asked of it. */
export function passesOverviewFilters(
  filters: OverviewFilters,
  watched: ReadonlySet<string>,
  product: FilteredProduct | undefined,
): boolean {
  const { selectedSector, selectedExchange, nightTradingOnly } = filters;
  return (
    (selectedSector === '' || product?.sector === selectedSector) &&
    (selectedExchange === '' || product?.exchange === selectedExchange) &&
    (!nightTradingOnly || product?.hasNightTrading === true) &&
    matchesMarketFilterWatchlist(filters, watched, product?.productUnd)
  );
}
