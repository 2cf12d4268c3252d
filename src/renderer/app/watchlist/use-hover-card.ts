import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';

const OPEN_DELAY_MS = 100;
const CLOSE_DELAY_MS = 180;

/** Menus and pickers that were opened from the card mark their trigger in it. */
const hasOpenLayer = (card: HTMLElement) => card.querySelector('[data-state="open"]') !== null;

/**
 * A card that opens under the pointer and closes when it has left, save while the user presses something in it or
 * has a menu open from it. Opened by key it has the focus, and stays until it is closed.
 */
export function useHoverCard() {
  const [isOpen, setIsOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  const card = useRef<HTMLDivElement>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isPressed = useRef(false);
  const isByKey = useRef(false);

  const stay = useCallback(() => clearTimeout(timer.current), []);
  useEffect(() => stay, [stay]);
  const close = () => {
    stay();
    const hadFocus = card.current?.contains(document.activeElement);
    isByKey.current = false;
    setIsOpen(false);
    if (hadFocus) button.current?.focus();
  };
  const open = () => {
    stay();
    setIsOpen(true);
  };
  const leave = () => {
    stay();
    timer.current = setTimeout(() => {
      if (!card.current || isPressed.current || isByKey.current) return;
      // The pointer is elsewhere already: nobody would ask again once the menu has closed.
      if (hasOpenLayer(card.current)) leave();
      else close();
    }, CLOSE_DELAY_MS);
  };
  const takeFocus = () => {
    if (isByKey.current) card.current?.focus();
  };

  // A menu that closes under the pointer leaves it outside the card, and nobody says that it has left.
  const hadLayer = useRef(false);
  const follow = useEffectEvent(({ target }: PointerEvent) => {
    if (!card.current) return;
    const isInside = [card.current, button.current].some((element) => element?.contains(target as Node));
    if (!isInside && hadLayer.current && !hasOpenLayer(card.current)) leave();
    hadLayer.current = !isInside && hasOpenLayer(card.current);
  });
  useEffect(() => {
    if (!isOpen) return;
    const watch = new AbortController();
    const { signal } = watch;
    const release = () => {
      isPressed.current = false;
    };
    document.addEventListener('pointerup', release, { signal });
    document.addEventListener('pointercancel', release, { signal });
    document.addEventListener('pointermove', follow, { signal });
    return () => {
      release();
      watch.abort();
    };
  }, [isOpen]);

  return {
    isOpen,
    close,
    buttonProps: {
      ref: button,
      onPointerEnter: () => {
        stay();
        timer.current = setTimeout(open, OPEN_DELAY_MS);
      },
      onPointerLeave: leave,
      onClick: ({ detail }: { detail: number }) => {
        isByKey.current = detail === 0;
        open();
        takeFocus();
      },
    },
    cardProps: {
      ref: card,
      onPointerEnter: stay,
      onPointerLeave: leave,
      onPointerDownCapture: () => {
        isPressed.current = true;
      },
      onOpenAutoFocus: (event: Event) => {
        event.preventDefault();
        takeFocus();
      },
      // A press on the button is its own matter.
      onInteractOutside: (event: Event) => {
        if (button.current?.contains(event.target as Node)) event.preventDefault();
      },
      // Whoever merely passed over the button works on where he was.
      onCloseAutoFocus: (event: Event) => event.preventDefault(),
    },
  };
}
