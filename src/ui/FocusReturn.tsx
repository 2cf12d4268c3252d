import { type RefObject, useCallback, useLayoutEffect, useRef, useState } from 'react';

const TAKES_FOCUS = ':is(button, input, select, textarea, a[href], [tabindex]):not(:disabled)';

/** An element and what it lies in. A menu leads on to its button: it is gone before what it has opened. */
function* pathFrom(start: Element | null): Generator<Element> {
  for (let element = start; element; ) {
    yield element;
    const opener = element.getAttribute('role') === 'menu' && element.getAttribute('aria-labelledby');
    element = opener ? document.getElementById(opener) : element.parentElement;
  }
}

/** Stands in a dialog and notes who had the focus, as it is being drawn: later something in it may have taken that. */
export function FocusReturn({ path }: { path: RefObject<readonly Element[]> }) {
  const [found] = useState(() => [...pathFrom(document.activeElement)]);
  useLayoutEffect(() => {
    path.current = found;
  }, [path, found]);
  return null;
}

const isFocusTaken = () => document.activeElement !== document.body && document.activeElement !== null;

/** For a menu that has closed: what has taken the focus while it faded keeps it, such as a field that an entry opens. */
export function leaveTakenFocus(event: Event): void {
  if (isFocusTaken()) event.preventDefault();
}

/**
 * Gives the focus back when a dialog closes, whoever has opened it. When that element is gone, or can't be used any
 * more, the nearest one around it takes the focus.
 */
export function useFocusReturn(onCloseAutoFocus?: (event: Event) => void) {
  const path = useRef<readonly Element[]>([]);
  const giveBack = useCallback(
    (event: Event) => {
      onCloseAutoFocus?.(event);
      if (event.defaultPrevented) return;
      // A click elsewhere has taken it along.
      const isTaken = isFocusTaken();
      const home = path.current.find((element) => element.isConnected && element.matches(TAKES_FOCUS));
      if (isTaken || home) event.preventDefault();
      if (!isTaken && home instanceof HTMLElement) home.focus({ preventScroll: true });
    },
    [onCloseAutoFocus],
  );
  return { path, giveBack };
}
