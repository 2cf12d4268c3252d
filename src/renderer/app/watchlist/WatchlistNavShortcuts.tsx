import { isTextEntryTarget } from '@/ui/text-entry';
import {
  type AdjacentDirection,
  usePublishWatchlistAdjacentNav,
} from '../../ground/navigation/adjacent-navigation';
import { KEYBOARD_SHORTCUTS } from '../../ground/shortcuts/keyboard-shortcuts';
import { useKeyboardShortcut } from '../../ground/shortcuts/use-keyboard-shortcut';
import { isBlockingDialogOpen } from '../../ground/window/blocking-dialog';
import { useWatchlistAdjacentNavigation } from './use-watchlist-adjacent-navigation';

const { prevWatchlist, nextWatchlist } = KEYBOARD_SHORTCUTS;

/** Pages through the watchlist by key, and offers the same to the arrows beside a page's product. */
export function WatchlistNavShortcuts() {
  const { canNavigate, navigateAdjacent } = useWatchlistAdjacentNavigation();
  usePublishWatchlistAdjacentNav(canNavigate, navigateAdjacent);
  const press = (event: KeyboardEvent, direction: AdjacentDirection) => {
    // A dialog stays over the page that it belongs to.
    if (isTextEntryTarget(event.target) || isBlockingDialogOpen()) return;
    if (navigateAdjacent(direction)) event.preventDefault();
  };
  useKeyboardShortcut([
    { binding: prevWatchlist.binding, onKeyDown: (event) => press(event, 'prev') },
    { binding: nextWatchlist.binding, onKeyDown: (event) => press(event, 'next') },
  ]);
  return null;
}
