import { useCallback, useEffect, useRef } from 'react';
import { mergeOptionGreeksIntoMarketDto, type OptionGreeksMessage } from '@/shared-core/quotes/live-merges';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { useMarketDataStore } from './market-data-store';

/** Shares a chain's market data object, and keeps its greeks up to date until another chain puts its own there. */
export function useSharedMarketData(loaded: MarketDataDto | null): (greeks: OptionGreeksMessage) => void {
  const own = useRef<MarketDataDto>(null);
  useEffect(() => {
    if (!loaded) return;
    own.current = loaded;
    useMarketDataStore.getState().setMarketDataDto(loaded);
  }, [loaded]);
  return useCallback((greeks) => {
    const { marketDataDto, setMarketDataDto } = useMarketDataStore.getState();
    if (!marketDataDto || marketDataDto !== own.current) return;
    own.current = mergeOptionGreeksIntoMarketDto(marketDataDto, greeks);
    if (own.current !== marketDataDto) setMarketDataDto(own.current);
  }, []);
}
