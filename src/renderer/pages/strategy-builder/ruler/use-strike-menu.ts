import { useEffect, useRef, useState } from 'react';

const OPEN_AFTER_MS = 120;
const CLOSE_AFTER_MS = 180;

export interface OpenStrike {
  strike: number;
  /** The menu hangs on it. */
  element: HTMLElement;
  /** Opened by a press, not by the resting pointer. */
  takesFocus: boolean;
}

/** The strike whose menu is open: the pointer rests on it, or it was pressed. */
export function useStrikeMenu(isDragging: () => boolean) {
  const [open, setOpen] = useState<OpenStrike>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const later = (delay: number, change: () => void) => {
    clearTimeout(timer.current);
    timer.current = setTimeout(change, delay);
  };
  const [handlers] = useState(() => ({
    pointAt: (strike: number, element: HTMLElement) =>
      later(OPEN_AFTER_MS, () => !isDragging() && setOpen({ strike, element, takesFocus: false })),
    leave: () => later(CLOSE_AFTER_MS, () => setOpen((last) => (last?.takesFocus ? last : undefined))),
    /** The pointer has come to the menu itself. */
    stay: () => clearTimeout(timer.current),
    press: (strike: number, element: HTMLElement) => {
      clearTimeout(timer.current);
      setOpen({ strike, element, takesFocus: true });
    },
    close: () => {
      clearTimeout(timer.current);
      setOpen(undefined);
    },
  }));
  return { open, ...handlers };
}
