import { startTransition, useEffect, useRef, useState } from 'react';

/** Follows a value at a pace at which figures can still be read. */
export function usePaced<T>(value: T, pause: number): T {
  const [shown, setShown] = useState(value);
  const shownAt = useRef(0);
  useEffect(() => {
    const wait = Math.max(0, shownAt.current + pause - performance.now());
    const timer = setTimeout(() => {
      shownAt.current = performance.now();
      startTransition(() => setShown(value));
    }, wait);
    return () => clearTimeout(timer);
  }, [value, pause]);
  return shown;
}
