/*
 * Turns the two watchlist shortcuts into steps in a direction and claims a key press only when the
 * step succeeds.
 */
import { isTextEntryTarget } from '@/ui/text-entry';
import { KEYBOARD_SHORTCUTS } from '../../../ground/shortcuts/keyboard-shortcuts';
import { useKeyboardShortcut } from '../../../ground/shortcuts/use-keyboard-shortcut';
import { isBlockingDialogOpen } from '../../../ground/window/blocking-dialog';

/** Steps through the cards. `step` tells whether there was another one. */
export function useStripKeys(step: (direction: 'prev' | 'next') => boolean): void {
  const press = (event: KeyboardEvent, direction: 'prev' | 'next') => {
    // While text is being typed or a blocking dialog is open the key isn't the strip's: no step is
    // taken and the default stays.
    if (isTextEntryTarget(event.target) || isBlockingDialogOpen()) return;
    if (step(direction)) event.preventDefault();
  };
  const { prevWatchlist, nextWatchlist } = KEYBOARD_SHORTCUTS;
  useKeyboardShortcut([
    { binding: prevWatchlist.binding, onKeyDown: (event) => press(event, 'prev') },
    { binding: nextWatchlist.binding, onKeyDown: (event) => press(event, 'next') },
  ]);
}
