import { type RefObject, useLayoutEffect, useRef } from 'react';

/** What a handler of an earlier drawing finds when it is called. */
export function useLatest<Value>(value: Value): RefObject<Value> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}
