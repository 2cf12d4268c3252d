import { useEffect, useEffectEvent } from 'react';
import { KEYBOARD_SHORTCUTS, matchesKeyboardShortcut } from '../../../ground/shortcuts/keyboard-shortcuts';

/**
 * With nothing in focus, as after a click on an empty place, the Escape key is for the open ticket, unless somebody else
 * takes it: an open list, or whatever is being dragged.
 */
export function useFreeEscape(onCancel: () => void): void {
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
    const listen = (event: KeyboardEvent) => {
      const isFree = event.target === document.body && !event.defaultPrevented && !isDragging;
      if (isFree && matchesKeyboardShortcut(KEYBOARD_SHORTCUTS.closeOrderPanel.binding, event)) cancel();
    };
    window.addEventListener('keydown', listen, { signal });
    return () => end.abort();
  }, []);
}
