import { useMemo, useSyncExternalStore } from 'react';

/** Subscribes to a part of something that is replaced whenever it changes. The selector runs once per change. */
export function useSelectedValue<Source, Value>(
  subscribe: (listener: () => void) => () => void,
  read: () => Source,
  selector: (source: Source) => Value,
): Value {
  const select = useMemo(() => {
    let last: { readonly source: Source; readonly value: Value } | undefined;
    return () => {
      const source = read();
      if (!last || last.source !== source) last = { source, value: selector(source) };
      return last.value;
    };
  }, [read, selector]);
  return useSyncExternalStore(subscribe, select);
}
