import { createContext, use } from 'react';
import type { MarketRow } from '../data/live-market';

/** What the cells of the market table can do and need to know. Must stay the same object while nothing changes. */
export interface MarketTableUi {
  onOpenChart: (row: MarketRow) => void;
  isWatched: (row: MarketRow) => boolean;
  isWatchPending: (row: MarketRow) => boolean;
  onToggleWatch: (row: MarketRow) => void;
  /** The decimals of a product's tick. */
  priceDecimals: (row: MarketRow) => number | undefined;
}

export const MarketTableUiContext = createContext<MarketTableUi | null>(null);

export function useMarketTableUi(): MarketTableUi {
  const ui = use(MarketTableUiContext);
  if (!ui) throw new Error('The cells of the market table stand inside it.');
  return ui;
}
