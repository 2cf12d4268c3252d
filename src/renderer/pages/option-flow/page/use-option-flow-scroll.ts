import { useCallback, useEffectEvent, useRef, useState } from 'react';

/** How much of the way is left with each frame. */
const RETURN_PACE = 0.75;

/** After it the rest of the way is jumped: few frames a second must not make it last. */
const LONGEST_RETURN_MS = 500;
/** Something holds the table where it is. */
const GIVE_UP_MS = 3_000;

/** Follows how a table scrolls, and leads back to its top without taking that for the user's own scrolling. */
export function useOptionFlowScroll(onUserScroll: () => void) {
  const [isAtTop, setIsAtTop] = useState(true);
  const viewport = useRef<HTMLElement>(null);
  const returning = useRef(0);
  const report = useEffectEvent(onUserScroll);

  const tableContainerRef = useCallback((element: HTMLElement | null) => {
    if (!element) return;
    const scroller = element.querySelector<HTMLElement>('[data-slot="data-table-scroll"]') ?? element;
    viewport.current = scroller;
    const update = () => setIsAtTop(scroller.scrollTop <= 0);
    const follow = ({ target }: Event) => {
      if (target !== scroller) return;
      update();
      if (returning.current === 0) report();
    };
    scroller.addEventListener('scroll', follow, { passive: true });
    update();
    return () => {
      scroller.removeEventListener('scroll', follow);
      cancelAnimationFrame(returning.current);
      returning.current = 0;
      viewport.current = null;
    };
  }, []);

  const scrollToTop = useCallback(() => {
    const scroller = viewport.current;
    if (!scroller) return;
    const start = performance.now();
    cancelAnimationFrame(returning.current);
    setIsAtTop(false);
    const calm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    // The browser's own smooth scroll ends with every row that the table measures on the way, and such a row may take
    // the table back to where it was: it has arrived when it is still at the top a frame later.
    const check = () => {
      const left = scroller.scrollTop;
      const elapsed = performance.now() - start;
      if (left <= 0 || elapsed > GIVE_UP_MS) {
        returning.current = 0;
        setIsAtTop(left <= 0);
        return;
      }
      scroller.scrollTop = calm || elapsed > LONGEST_RETURN_MS ? 0 : Math.floor(left * RETURN_PACE);
      returning.current = requestAnimationFrame(check);
    };
    returning.current = requestAnimationFrame(check);
  }, []);

  return { isAtTop, scrollToTop, tableContainerRef };
}
