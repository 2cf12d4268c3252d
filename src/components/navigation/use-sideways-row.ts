import { type RefObject, useCallback, useEffect, useLayoutEffect, useState } from 'react';

/** Less than this is a rounding error, and not worth an arrow. */
const LEAST_HIDDEN = 2;
const STEP = 140;

/** A row that scrolls sideways with the wheel: whether there is more at either end, and the way to it. */
export function useSidewaysRow(row: RefObject<HTMLElement | null>) {
  const [reach, setReach] = useState({ left: false, right: false });
  const measure = useCallback(() => {
    if (!row.current) return;
    const { scrollLeft, scrollWidth, clientWidth } = row.current;
    const left = scrollLeft > LEAST_HIDDEN;
    const right = scrollWidth - clientWidth - scrollLeft > LEAST_HIDDEN;
    setReach((known) => (known.left === left && known.right === right ? known : { left, right }));
  }, [row]);

  // Whenever it is drawn: other content takes other room.
  useLayoutEffect(measure);
  useEffect(() => {
    const element = row.current;
    if (!element) return;
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    const turnWheel = (event: WheelEvent) => {
      // A row that is all in view leaves the wheel to the page.
      if (element.scrollWidth <= element.clientWidth) return;
      if (Math.abs(event.deltaY) <= Math.abs(event.deltaX)) return;
      event.preventDefault();
      element.scrollLeft += event.deltaY;
    };
    element.addEventListener('scroll', measure, { passive: true });
    element.addEventListener('wheel', turnWheel, { passive: false });
    return () => {
      observer.disconnect();
      element.removeEventListener('scroll', measure);
      element.removeEventListener('wheel', turnWheel);
    };
  }, [row, measure]);

  const move = (direction: -1 | 1) => row.current?.scrollBy({ left: direction * STEP, behavior: 'smooth' });
  return { ...reach, move };
}
