import { useMemo, useState } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { getSelectedWatchlistUnds } from '../../../shared/market-parts/filters/market-filter';
import { useWatchedProducts } from '../../../shared/market-parts/filters/use-watched-products';
import { createAlertFilter, mapSectors, resolveProductScope } from '../filters/product-scope';
import { useOptionFlowSettings } from '../filters/settings';

/** Which alerts the user wants to see, by all that can be chosen on the page. */
export function useOptionFlowFilters(profiles: readonly ProductProfile[]) {
  const { filterSettings, activeTab, selectedSector, selectedExchange, selectedWatchlistProduct } =
    useOptionFlowSettings();
  const watched = useWatchedProducts();
  const [pickedUnds, setPickedUnds] = useState<readonly string[]>([]);
  const sectors = useMemo(() => mapSectors(profiles), [profiles]);

  const choices = { activeTab, selectedSector, selectedExchange, selectedWatchlistProduct };
  const selectedWatchlistUnds = getSelectedWatchlistUnds(choices, watched);
  const scope = resolveProductScope({ ...choices, selectedWatchlistUnds, pickedUnds }, sectors);
  /** Says whether something else is filtered now. */
  const filterKey = JSON.stringify([filterSettings, scope]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the settings and products
  const filterAlerts = useMemo(
    () => createAlertFilter(filterSettings, scope, profiles),
    [filterKey, profiles],
  );
  const lacksWatched = activeTab === 'watchlist' && selectedWatchlistUnds.length === 0;
  return { filterAlerts, filterKey, sectors, pickedUnds, setPickedUnds, lacksWatched };
}
