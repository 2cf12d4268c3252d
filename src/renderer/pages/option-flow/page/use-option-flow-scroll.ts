import { useCallback, useEffectEvent, useRef, useState } from 'react';

/** How much of the way is left with each frame. */
const RETURN_PACE = 0.75;

/** A return to the top that takes longer has been stopped by something. */
const LONGEST_RETURN_MS = 2_000;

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
    // The browser's own smooth scroll ends with every row that the table measures on the way.
    const check = () => {
      scroller.scrollTop = calm ? 0 : Math.floor(scroller.scrollTop * RETURN_PACE);
      const isThere = scroller.scrollTop <= 0;
      if (isThere || performance.now() - start > LONGEST_RETURN_MS) {
        returning.current = 0;
        setIsAtTop(isThere);
      } else returning.current = requestAnimationFrame(check);
    };
    returning.current = requestAnimationFrame(check);
  }, []);

  return { isAtTop, scrollToTop, tableContainerRef };
}
