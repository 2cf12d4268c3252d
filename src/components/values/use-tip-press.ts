import { type SyntheticEvent, useRef, useState } from 'react';

/** In a table's header a press sorts, and the first rows lie where the tip is. */
const isForTable = ({ currentTarget }: SyntheticEvent) => currentTarget.closest('th') !== null;

/**
 * Lets a press open a tip that otherwise comes with the pointer, or open and close it in turn. Of itself a press closes
 * it: the pointer that wants to press the question mark has opened its tip already.
 */
export function useTipPress(press: 'opens' | 'toggles' = 'opens') {
  const [open, setOpen] = useState(false);
  const isPressed = useRef(false);
  return {
    tip: {
      open,
      onOpenChange(next: boolean) {
        if (next || !isPressed.current) setOpen(next);
      },
    },
    trigger: {
      onPointerDown(event: SyntheticEvent) {
        isPressed.current = !isForTable(event);
      },
      onPointerLeave() {
        isPressed.current = false;
      },
      onClick(event: SyntheticEvent) {
        if (isForTable(event)) return;
        isPressed.current = true;
        setOpen(press === 'opens' || !open);
        queueMicrotask(() => {
          isPressed.current = false;
        });
      },
    },
  };
}
