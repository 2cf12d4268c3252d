/** One value that changes often, for those who draw it and nobody above them. */
export interface ValueSource<Value> {
  readonly getSnapshot: () => Value;
  readonly publish: (next: Value) => void;
  /** Returns the end. */
  readonly subscribe: (listener: () => void) => () => void;
}

/** Listeners hear of a value that is not the same as the one before. */
export function createValueSource<Value>(
  initial: Value,
  isSame: (current: Value, next: Value) => boolean = Object.is,
): ValueSource<Value> {
  let current = initial;
  const listeners = new Set<() => void>();
  return {
    getSnapshot: () => current,
    publish(next) {
      if (isSame(current, next)) return;
      current = next;
      for (const listener of [...listeners]) listener();
    },
    subscribe(listener) {
      // Each registration is one of its own, also of the same function.
      const registration = () => listener();
      listeners.add(registration);
      return () => void listeners.delete(registration);
    },
  };
}
