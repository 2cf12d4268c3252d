import { type RefObject, useEffect } from 'react';
import { KEYBOARD_SHORTCUTS, matchesKeyboardShortcut } from '../../../ground/shortcuts/keyboard-shortcuts';
import { focusTicket, WITHOUT_SCROLLING } from '../panel/focus-ticket';

/**
 * Legs are picked with the keyboard as well, outside the ticket: there the key that sends a ticket leads to its
 * button first. With the ticket, the focus goes back to where the legs are picked.
 */
export function useKeyToTicket(panel: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    let before: Element | null = null;
    const listen = (event: KeyboardEvent) => {
      const element = panel.current;
      const target = event.target instanceof Element ? event.target : null;
      if (!element || target?.closest('[role="dialog"], input, textarea')) return;
      if (!matchesKeyboardShortcut(KEYBOARD_SHORTCUTS.submitOrder.binding, event)) return;
      event.preventDefault();
      event.stopPropagation();
      before = document.activeElement;
      focusTicket(element);
    };
    document.addEventListener('keydown', listen, true);
    return () => {
      document.removeEventListener('keydown', listen, true);
      if (before instanceof HTMLElement && document.activeElement === document.body) {
        before.focus(WITHOUT_SCROLLING);
      }
    };
  }, [panel]);
}
