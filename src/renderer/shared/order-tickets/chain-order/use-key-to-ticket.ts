import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { KEYBOARD_SHORTCUTS, matchesKeyboardShortcut } from '../../../ground/shortcuts/keyboard-shortcuts';
import { DOUBLE_PRESS_MS } from '../../../ground/window/unread-question';
import { focusTicket, WITHOUT_SCROLLING } from '../panel/focus-ticket';
import type { TicketLeg } from '../ticket/ticket-draft';

interface KeyToTicket {
  readonly panel: RefObject<HTMLElement | null>;
  /** Selects the widget in which the legs are picked; none where that is a whole page. */
  readonly widget: string | undefined;
  readonly legs: readonly TicketLeg[];
  readonly canSubmit: boolean;
  readonly onSubmit: () => void;
}

/**
 * Legs are picked with the keyboard as well, outside the ticket. In their own widget the key that sends a ticket sends
 * this one, once the user has had time to see what it holds; from anywhere else it leads to the ticket's button first.
 * With the ticket, the focus goes back to where the legs are picked.
 */
export function useKeyToTicket({ panel, widget, legs, canSubmit, onSubmit }: KeyToTicket): void {
  const contents = legs
    .map(({ side, instrumentId, ratioQuantity, price }) => [side, instrumentId, ratioQuantity, price])
    .join();
  const shownSince = useRef(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other legs are to be read first
  useLayoutEffect(() => {
    shownSince.current = performance.now();
  }, [contents]);
  const sendFrom = useEffectEvent((target: Element | null): boolean => {
    const isRead = performance.now() - shownSince.current >= DOUBLE_PRESS_MS;
    if (!canSubmit || !isRead || !widget || !target?.closest(widget)) return false;
    onSubmit();
    return true;
  });
  useEffect(() => {
    let before: Element | null = null;
    const listen = (event: KeyboardEvent) => {
      const element = panel.current;
      const target = event.target instanceof Element ? event.target : null;
      if (!element || target?.closest('[role="dialog"], input, textarea')) return;
      if (!matchesKeyboardShortcut(KEYBOARD_SHORTCUTS.submitOrder.binding, event)) return;
      event.preventDefault();
      event.stopPropagation();
      if (sendFrom(target)) return;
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
