import { useEffect, useLayoutEffect, useRef } from 'react';
import { isWindowStopped } from '@/ui/surface';
import { type KeyBinding, matchesKeyboardShortcut } from './keyboard-shortcuts';

export type ShortcutHandler = {
  binding: KeyBinding;
  /** Decides itself whether the press is claimed (`preventDefault`) and whether it is for a text field. */
  onKeyDown: (event: KeyboardEvent) => void;
};

/** Listens on the window; a press goes to the first handler whose binding it matches. */
export function useKeyboardShortcut(handlers: readonly ShortcutHandler[], enabled = true): void {
  const latest = useRef(handlers);
  useLayoutEffect(() => {
    latest.current = handlers;
  });

  useEffect(() => {
    if (!enabled) return;
    const handlePress = (event: KeyboardEvent) => {
      const handler = latest.current.find(({ binding }) => matchesKeyboardShortcut(binding, event));
      if (handler && !isWindowStopped()) handler.onKeyDown(event);
    };
    window.addEventListener('keydown', handlePress);
    return () => window.removeEventListener('keydown', handlePress);
  }, [enabled]);
}
