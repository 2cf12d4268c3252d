/*
 * Connects the selector's model to the star button, for the desktop and the mobile title alike.
 */
import { WatchlistButton } from '../rows/WatchlistButton';
import type { useSymbolSelector } from './use-symbol-selector';

/** Follows the month on the page. */
export function SelectorStar({ model }: { model: ReturnType<typeof useSymbolSelector> }) {
  // Nothing is drawn until the page has both a product and a month.
  if (!model.watchExpiration) return null;
  return (
    <WatchlistButton
      expiration={model.watchExpiration}
      isWatched={model.isAlreadyWatched}
      isLoading={model.isLoading}
      onToggle={(event) => void model.toggleWatchlist(event)}
      alwaysVisible
    />
  );
}
