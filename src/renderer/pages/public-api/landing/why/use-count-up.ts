import { type RefObject, useEffect, useState } from 'react';

const COUNT_MS = 900;

/** The figure at a moment of its count; a frame may be stamped before the count began. */
export function countedValue(target: number, elapsed: number): number {
  const part = Math.min(1, Math.max(0, elapsed / COUNT_MS));
  return Math.round(target * (1 - (1 - part) ** 3));
}

/** Counts up to the target once it may play; at rest it shows the target at once. */
export function useCountUp(target: number, isPlaying: boolean, isStill: boolean): number {
  const [value, setValue] = useState(0);
  useEffect(() => {
    if (!isPlaying || isStill) return;
    const start = performance.now();
    let frame = requestAnimationFrame(function count(now) {
      setValue(countedValue(target, now - start));
      if (now - start < COUNT_MS) frame = requestAnimationFrame(count);
    });
    return () => cancelAnimationFrame(frame);
  }, [target, isPlaying, isStill]);
  return isStill ? target : value;
}

const STEPS = Array.from({ length: 21 }, (_, step) => step / 20);

/** True from when a quarter of the element has been seen, or half the window was full of it. */
export function useInViewOnce(element: RefObject<HTMLElement | null>): boolean {
  const [isSeen, setIsSeen] = useState(false);
  useEffect(() => {
    if (!element.current) return;
    const observer = new IntersectionObserver(
      (entries) => {
        const isEnough = entries.some(
          ({ intersectionRatio, intersectionRect, rootBounds }) =>
            intersectionRatio >= 0.25 ||
            (rootBounds !== null && intersectionRect.height >= rootBounds.height / 2),
        );
        if (!isEnough) return;
        setIsSeen(true);
        observer.disconnect();
      },
      { threshold: STEPS },
    );
    observer.observe(element.current);
    return () => observer.disconnect();
  }, [element]);
  return isSeen;
}
