import { useEffect } from 'react';
import { isTextEntryTarget } from '@/ui/text-entry';
import { KEYBOARD_SHORTCUTS, matchesKeyboardShortcut } from '../../../ground/shortcuts/keyboard-shortcuts';
import { DOUBLE_PRESS_MS } from '../../../ground/window/unread-question';

/** The second half of a double press that has closed a question isn't meant for the ticket that comes back then. */
export function useQuietReturn(isBack: boolean): void {
  useEffect(() => {
    if (!isBack) return;
    const end = new AbortController();
    const { submitOrder, closeOrderPanel } = KEYBOARD_SHORTCUTS;
    const ignore = (event: KeyboardEvent) => {
      const isForTicket = [submitOrder, closeOrderPanel].some(({ binding }) =>
        matchesKeyboardShortcut(binding, event),
      );
      if (!isForTicket || isTextEntryTarget(event.target)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    window.addEventListener('keydown', ignore, { capture: true, signal: end.signal });
    const timer = setTimeout(() => end.abort(), DOUBLE_PRESS_MS);
    return () => {
      clearTimeout(timer);
      end.abort();
    };
  }, [isBack]);
}
