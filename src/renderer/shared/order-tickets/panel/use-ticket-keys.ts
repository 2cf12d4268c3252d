import { type KeyboardEvent, type RefObject, useEffect, useEffectEvent, useLayoutEffect } from 'react';
import { flushSync } from 'react-dom';
import {
  getKeyboardShortcutKeys,
  KEYBOARD_SHORTCUTS,
  matchesKeyboardShortcut,
} from '../../../ground/shortcuts/keyboard-shortcuts';
import { HAS_OWN_KEY } from '../../../ground/window/unread-question';
import { focusTicket, WITHOUT_SCROLLING } from './focus-ticket';
import { useFreeKeys } from './use-free-keys';

interface TicketKeys {
  panel: RefObject<HTMLElement | null>;
  /** The legs of a strategy are still being picked elsewhere: its ticket leaves the keyboard there. */
  takesFocus: boolean;
  /** Selects where its keys are for it, too; the whole page when absent. */
  area?: string | undefined;
  onSubmit: () => void;
  onCancel: () => void;
}

/** The keys of a ticket's panel: one sends it, one closes it. */
export function useTicketKeys({ panel, takesFocus, area = 'body', onSubmit, onCancel }: TicketKeys) {
  useLayoutEffect(() => {
    if (!takesFocus) return;
    const element = panel.current;
    const before = document.activeElement;
    focusTicket(element);
    return () => {
      // Elsewhere by then, the user has gone on.
      const { activeElement } = document;
      const hadFocus = activeElement === document.body || element?.contains(activeElement);
      if (hadFocus && before instanceof HTMLElement) before.focus(WITHOUT_SCROLLING);
    };
  }, [panel, takesFocus]);

  // A button that goes off takes the focus with it: a broken link would leave the ticket without its keys.
  useLayoutEffect(() => {
    const element = panel.current;
    const { activeElement } = document;
    if (activeElement?.matches(':disabled') && element?.contains(activeElement))
      element.focus(WITHOUT_SCROLLING);
  });

  useFreeKeys({ area, onReach: () => focusTicket(panel.current), onCancel });

  const { submitOrder, closeOrderPanel } = KEYBOARD_SHORTCUTS;
  const submit = useEffectEvent((event: globalThis.KeyboardEvent) => {
    if (!matchesKeyboardShortcut(submitOrder.binding, event)) return;
    event.preventDefault();
    event.stopPropagation();
    if (leaveField(event.target, panel.current)) onSubmit();
  });
  useEffect(() => {
    const element = panel.current;
    element?.setAttribute(HAS_OWN_KEY, getKeyboardShortcutKeys(KEYBOARD_SHORTCUTS.submitOrder).join('+'));
    const listen = (event: globalThis.KeyboardEvent) => submit(event);
    // Some buttons leave the focus where it is: the next key would still be for the page.
    const bringFocus = () => {
      if (!element?.contains(document.activeElement)) element?.focus(WITHOUT_SCROLLING);
    };
    element?.addEventListener('pointerdown', bringFocus);
    // Before a list that has the focus takes the key for its own.
    element?.addEventListener('keydown', listen, true);
    return () => {
      element?.removeEventListener('pointerdown', bringFocus);
      element?.removeEventListener('keydown', listen, true);
    };
  }, [panel]);

  return (event: KeyboardEvent<HTMLElement>) => {
    // What happens in a list that the ticket has opened lies outside its panel, and is the list's own business.
    const isOwn = event.currentTarget.contains(event.target as Node) && !event.defaultPrevented;
    if (!isOwn || !matchesKeyboardShortcut(closeOrderPanel.binding, event.nativeEvent)) return;
    event.preventDefault();
    onCancel();
  };
}

/**
 * A field goes on reading as it was typed; the ticket may hold less, or the nearest price step. False when that shows
 * only now: nothing is sent that the user has not seen.
 */
function leaveField(target: EventTarget | null, panel: HTMLElement | null): boolean {
  if (!(target instanceof HTMLInputElement)) return true;
  const read = Number(target.value);
  flushSync(() => panel?.focus(WITHOUT_SCROLLING));
  return Number(target.value) === read;
}
