import { useEffect, useState } from 'react';
import type { OverviewSettings } from '../../../shared/market-parts/overview/overview-settings';
import { setWatchlistPageSelect } from '../../../shared/watchlist/page-select';

/** A click in the watchlist leaves only its product on the page, until another filter is chosen. */
export function usePinnedProduct(settings: OverviewSettings) {
  const [pinned, setPinned] = useState('');
  const { setSelectedSector, setSelectedExchange } = settings;
  useEffect(() => {
    setWatchlistPageSelect((symbol) => {
      const product = symbol.split(':', 1)[0]?.trim();
      if (!product) return;
      setPinned(product);
      setSelectedSector('');
      setSelectedExchange('');
    });
    return () => setWatchlistPageSelect(null);
  }, [setSelectedSector, setSelectedExchange]);

  const unpin = () => setPinned('');
  const instead =
    <Value>(choose: (value: Value) => void) =>
    (value: Value) => {
      unpin();
      choose(value);
    };
  return {
    pinned,
    unpin,
    settings: {
      ...settings,
      setActiveTab: instead(settings.setActiveTab),
      setSelectedSector: instead(setSelectedSector),
      setSelectedExchange: instead(setSelectedExchange),
      setSelectedWatchlistProduct: instead(settings.setSelectedWatchlistProduct),
    },
  };
}
