import { create } from 'zustand';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';

interface MarketDataStore {
  readonly marketDataDto: MarketDataDto | null;
  readonly setMarketDataDto: (dto: MarketDataDto | null) => void;
}

/** The market data object that strategies are worked out on; the chain that was loaded last puts it there. */
export const useMarketDataStore = create<MarketDataStore>()((set) => ({
  marketDataDto: null,
  setMarketDataDto: (marketDataDto) => set({ marketDataDto }),
}));
