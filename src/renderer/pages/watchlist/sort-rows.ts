/*
 * Sorts watchlist rows by live price or change in percent, falling back to the figures stored in
 * the row when a quote has no usable price.
 */
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { calculateChangePercentage } from '@/shared-core/format/numbers';
import { isUsablePrice } from '../../shared/trading/quotes/usable-price';
import type { WatchlistRow } from '../../shared/watchlist/model/watchlist-row';

export type MarketSortId = 'price' | 'changePercent';

export const isMarketSortId = (id: string | undefined): id is MarketSortId =>
  id === 'price' || id === 'changePercent';

type Quotes = ReadonlyMap<string, Pick<MarketTick, 'lastPrice'>>;

function liveValue(row: WatchlistRow, quotes: Quotes, sortId: MarketSortId): number {
  const lastPrice = quotes.get(row.instrumentId)?.lastPrice;
  if (!isUsablePrice(lastPrice)) return row[sortId];
  if (sortId === 'price') return lastPrice;
  // Without a positive previous close no percentage can be worked out, so the stored one stands
  // in.
  return row.preClose > 0 ? calculateChangePercentage(row.preClose, lastPrice) : row.changePercent;
}

/** By what the market says now, or where it is silent by the day's bar. */
export function sortWatchlistRowsByMarketData(
  rows: readonly WatchlistRow[],
  marketData: Quotes,
  sortId: MarketSortId,
  desc: boolean,
): WatchlistRow[] {
  // Each value is computed once before sorting, and the mapped copy leaves the caller's array
  // untouched. Equal values keep their order.
  return rows
    .map((row) => ({ row, value: liveValue(row, marketData, sortId) }))
    .sort((a, b) => (desc ? b.value - a.value : a.value - b.value))
    .map(({ row }) => row);
}
