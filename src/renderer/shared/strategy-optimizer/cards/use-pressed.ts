import { type MouseEvent, useRef } from 'react';

/**
 * New prices, or a target that the press itself has committed, may put something else in the place of what was pressed:
 * the click still means what the user has pointed at.
 */
export function usePressed<Value>(current: Value) {
  const pressed = useRef(current);
  return {
    onPointerDown: () => {
      pressed.current = current;
    },
    /** What a click is about. One by the keyboard has no press before it. */
    read: ({ detail }: MouseEvent): Value => (detail > 0 ? pressed.current : current),
  };
}
