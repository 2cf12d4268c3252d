import { Listeners } from '@/shared-core/listeners';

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
  const listeners = new Listeners<void>();
  return {
    getSnapshot: () => current,
    publish(next) {
      if (isSame(current, next)) return;
      current = next;
      listeners.notify();
    },
    subscribe: (listener) => listeners.add(listener),
  };
}
