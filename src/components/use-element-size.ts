import { type RefCallback, useCallback, useState } from 'react';

/** The size of an element in whole pixels of its page; none until it has been laid out. */
export function useElementSize<T extends HTMLElement>(): [
  RefCallback<T>,
  { width: number; height: number } | undefined,
] {
  const [size, setSize] = useState<{ width: number; height: number }>();
  const element = useCallback((target: T | null) => {
    if (!target) return;
    const measure = () => {
      const { clientWidth: width, clientHeight: height } = target;
      setSize((last) => (last?.width === width && last.height === height ? last : { width, height }));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(target);
    return () => observer.disconnect();
  }, []);
  return [element, size];
}
