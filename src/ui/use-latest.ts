import { type RefObject, useCallback, useLayoutEffect, useRef } from 'react';

/** What a handler of an earlier drawing finds when it is called. */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}

/** The same function at every drawing, for parts that are drawn anew only when they change. */
export function useSteadyHandler<Args extends readonly unknown[]>(
  handler: (...args: Args) => void,
): (...args: Args) => void {
  const latest = useLatest(handler);
  return useCallback((...args) => latest.current(...args), [latest]);
}
