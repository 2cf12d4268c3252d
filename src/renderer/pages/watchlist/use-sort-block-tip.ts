/*
 * Tells a user who tries to drag a row of a sorted table why it does not move. A press on a row
 * starts a watch on the window; once the pointer has gone far enough the watch ends, the tip
 * appears there for a while, and the click that ends the press is swallowed.
 */
import { type PointerEvent, useEffect, useRef, useState } from 'react';
import { type Point, pointIn } from '@/ui/page-scale';

const DRAG_DISTANCE = 6;
const SHOWN_FOR_MS = 2200;
const CONTROLS = 'button, a, input, [role="menuitem"], [data-radix-collection-item]';

const isOnRow = (target: EventTarget) =>
  target instanceof Element && target.closest('tbody tr') !== null && target.closest(CONTROLS) === null;

/** The press that was to move a row ends as a click on it, and would turn the whole tab to its product. */
function ignoreItsClick() {
  const press = new AbortController();
  const { signal } = press;
  // The click comes after pointerup, so the blocker is removed one timeout later; aborting at once
  // would let that click through.
  const end = () => setTimeout(() => press.abort());
  // Capturing on the window stops the click before it reaches the row.
  window.addEventListener('click', (event) => event.stopPropagation(), { capture: true, signal });
  window.addEventListener('pointerup', end, { signal });
  window.addEventListener('pointercancel', end, { signal });
}

/** Where, in the window's pixels, somebody tries to drag a row although the table is sorted. */
export function useSortBlockTip(isSorted: boolean) {
  const [tip, setTip] = useState<Point | null>(null);
  const follow = useRef<AbortController>(undefined);
  useEffect(() => () => follow.current?.abort(), []);
  useEffect(() => {
    if (!tip) return;
    const timer = setTimeout(() => setTip(null), SHOWN_FOR_MS);
    return () => clearTimeout(timer);
  }, [tip]);

  const onPointerDown = (event: PointerEvent) => {
    if (!isSorted || event.button !== 0 || !isOnRow(event.target)) return;
    const start = pointIn(document.documentElement, event);
    follow.current?.abort();
    follow.current = new AbortController();
    const { signal } = follow.current;
    const stop = () => follow.current?.abort();
    window.addEventListener('pointerup', stop, { signal });
    window.addEventListener('pointercancel', stop, { signal });
    window.addEventListener(
      'pointermove',
      (move) => {
        const point = pointIn(document.documentElement, move);
        if (Math.hypot(point.x - start.x, point.y - start.y) < DRAG_DISTANCE) return;
        // Ending the watch first makes this happen once per press; further moves would otherwise
        // each set a new tip and add another blocker.
        stop();
        setTip(point);
        ignoreItsClick();
      },
      { signal },
    );
  };
  return { tip, onPointerDown };
}
