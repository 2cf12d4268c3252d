import type { ComponentProps } from 'react';
import { SymbolFilter } from '../search/SymbolFilter';
import { Watchlist } from './panel/Watchlist';
import { type SearchTrigger, WatchlistActions } from './panel/WatchlistAddDialog';
import { WatchlistBatchSwitchAction } from './panel/WatchlistBatchSwitchAction';
import { useSymbolFilterData } from './use-symbol-filter-data';
import { useWatchlistFeatureModel } from './use-watchlist-feature-model';

/** The product picker around whatever opens it. */
export const WatchlistFeatureSearch: SearchTrigger = ({ children, ...open }) => (
  <SymbolFilter {...open} data={useSymbolFilterData()} presentation="popover" trigger={children} />
);

/** The signed-in user's list in a panel. */
export function WatchlistFeature({
  onSelectSymbol,
}: Pick<ComponentProps<typeof Watchlist>, 'onSelectSymbol'>) {
  const model = useWatchlistFeatureModel();
  return (
    <Watchlist
      isAuthenticated={model.isAuthenticated}
      items={model.items}
      isLoading={model.isLoading}
      error={model.error}
      onRetry={() => void model.refetch()}
      addDisabled={model.addDisabled}
      addDisabledTitle={model.addDisabledTitle}
      profiles={model.profiles}
      removeItem={model.removeItem}
      updateItem={model.updateItem}
      reorderItems={model.reorderItems}
      searchTrigger={WatchlistFeatureSearch}
      onSelectSymbol={onSelectSymbol}
    />
  );
}

export function WatchlistFeatureActions() {
  const { addDisabled, addDisabledTitle } = useWatchlistFeatureModel();
  return (
    <WatchlistActions
      addDisabled={addDisabled}
      addDisabledTitle={addDisabledTitle}
      searchTrigger={WatchlistFeatureSearch}
    />
  );
}

export function WatchlistFeatureBatchSwitchAction() {
  const { isAuthenticated, isReady, items, profiles, updateItem } = useWatchlistFeatureModel();
  if (!isAuthenticated || !isReady) return null;
  return <WatchlistBatchSwitchAction items={items} profiles={profiles} onUpdateItem={updateItem} />;
}

/** For the header of whatever holds the list. */
export const WatchlistFeatureHeaderActions = () => (
  <span className="flex items-center gap-1">
    <WatchlistFeatureBatchSwitchAction />
    <WatchlistFeatureActions />
  </span>
);
