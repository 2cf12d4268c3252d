import { useEffect, useRef } from 'react';

/** The value of the moment before `isHeld`: a dialog on its way out keeps its content. */
export function useHeldValue<Value>(value: Value, isHeld: boolean): Value {
  const kept = useRef(value);
  useEffect(() => {
    if (!isHeld) kept.current = value;
  });
  return isHeld ? kept.current : value;
}
