import { useEffect, useEffectEvent } from 'react';
import { KEYBOARD_SHORTCUTS, matchesKeyboardShortcut } from '../../../ground/shortcuts/keyboard-shortcuts';

/** What has a use of its own for the keys. */
const TAKES_KEYS =
  'input, textarea, [contenteditable], [role=dialog], [role=alertdialog], [role=menu], [role=listbox]';

interface FreeKeys {
  /** Selects where its keys are for it, too. */
  readonly area: string;
  /** Leads to the ticket, which has lost the focus: nothing is sent by a key that was pressed elsewhere. */
  readonly onReach: () => void;
  readonly onCancel: () => void;
}

/**
 * With nothing in focus, as after a click on an empty place, the keys are for the open ticket, as they are in its area,
 * unless somebody else takes them: an open list, or whatever is being dragged.
 */
export function useFreeKeys({ area, onReach, onCancel }: FreeKeys): void {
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
      const { target, defaultPrevented } = event;
      const isOwn = target instanceof Element && target.closest(area) && !target.closest(TAKES_KEYS);
      if ((target !== document.body && !isOwn) || defaultPrevented || isDragging) return;
      if (matchesKeyboardShortcut(closeOrderPanel.binding, event)) cancel();
      if (!matchesKeyboardShortcut(submitOrder.binding, event)) return;
      // The button that has the focus would be pressed.
      event.preventDefault();
      reach();
    };
    window.addEventListener('keydown', listen, { signal });
    return () => end.abort();
  }, [area]);
}
