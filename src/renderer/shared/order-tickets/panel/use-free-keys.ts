import { useEffect, useEffectEvent } from 'react';
import { KEYBOARD_SHORTCUTS, matchesKeyboardShortcut } from '../../../ground/shortcuts/keyboard-shortcuts';

interface FreeKeys {
  /** Leads to the ticket, which has lost the focus: nothing is sent by a key that was pressed elsewhere. */
  readonly onReach: () => void;
  readonly onCancel: () => void;
}

/**
 * With nothing in focus, as after a click on an empty place, or when a broken link had switched the ticket's button
 * off, its keys are for the open ticket, unless somebody else takes them: an open list, or whatever is being dragged.
 */
export function useFreeKeys({ onReach, onCancel }: FreeKeys): void {
  const reach = useEffectEvent(onReach);
  const cancel = useEffectEvent(onCancel);
  useEffect(() => {
    const end = new AbortController();
    const { signal } = end;
    let isDragging = false;
    const note = (isDown: boolean) => () => {
      isDragging = isDown;
    };
    window.addEventListener('pointerdown', note(true), { capture: true, signal });
    for (const type of ['pointerup', 'pointercancel']) {
      window.addEventListener(type, note(false), { capture: true, signal });
    }
    const { submitOrder, closeOrderPanel } = KEYBOARD_SHORTCUTS;
    const listen = (event: KeyboardEvent) => {
      if (event.target !== document.body || event.defaultPrevented || isDragging) return;
      if (matchesKeyboardShortcut(closeOrderPanel.binding, event)) cancel();
      if (matchesKeyboardShortcut(submitOrder.binding, event)) reach();
    };
    window.addEventListener('keydown', listen, { signal });
    return () => end.abort();
  }, []);
}
