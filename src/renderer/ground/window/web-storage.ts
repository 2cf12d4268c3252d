/** One value in the window's storage. */
export interface WebStorageAdapter<T> {
  /** Nothing when there is none, or none that can be read. */
  get(): T | undefined;
  set(value: T): void;
}

/** Keeps a value as JSON under `key`; `read` tells what a stored one means. */
export function createWebStorageAdapter<T>(
  backend: Storage,
  key: string,
  read: (stored: unknown) => T | undefined,
): WebStorageAdapter<T> {
  return {
    get() {
      try {
        const text = backend.getItem(key);
        return text === null ? undefined : read(JSON.parse(text));
      } catch {
        return undefined;
      }
    },
    set(value) {
      try {
        backend.setItem(key, JSON.stringify(value));
      } catch (error) {
        console.warn(`Could not store ${key}`, error);
      }
    },
  };
}
