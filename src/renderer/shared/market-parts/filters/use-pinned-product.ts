import { useEffect, useState } from 'react';
import { setWatchlistPageSelect } from '../../watchlist/page-select';
import type { OverviewSettings } from '../overview/overview-settings';

/** A click in the watchlist leaves only its product on the page. The page's filters wait until another one is chosen. */
export function usePinnedProduct<Settings extends OverviewSettings>(settings: Settings) {
  const [pinned, setPinned] = useState('');
  useEffect(() => {
    setWatchlistPageSelect((symbol) => {
      const product = symbol.split(':', 1)[0]?.trim();
      if (product) setPinned(product);
    });
    return () => setWatchlistPageSelect(null);
  }, []);

  const unpin = () => setPinned('');
  /** What is chosen now counts in the product's place; to choose what has waited brings it back. */
  const instead =
    <Value>(choose: (value: Value) => void, waiting?: Value) =>
    (value: Value) => {
      unpin();
      if (value !== waiting) choose(value);
    };
  if (!pinned) return { pinned, unpin, instead, settings };
  // No filter is lit that doesn't count.
  const shown: Settings = {
    ...settings,
    selectedSector: '',
    selectedExchange: '',
    selectedWatchlistProduct: '',
    nightTradingOnly: false,
    setActiveTab: instead(settings.setActiveTab),
    setSelectedSector: instead(settings.setSelectedSector, settings.selectedSector),
    setSelectedExchange: instead(settings.setSelectedExchange, settings.selectedExchange),
    setSelectedWatchlistProduct: instead(
      settings.setSelectedWatchlistProduct,
      settings.selectedWatchlistProduct,
    ),
    setNightTradingOnly: instead(settings.setNightTradingOnly),
  };
  return { pinned, unpin, instead, settings: shown };
}
