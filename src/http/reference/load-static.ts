import { CACHE_TTL } from '../market/cache-lifetimes';

/** Holds the one load of a static list that all callers of a window share. */
export interface StaticSlot<T> {
  load: Promise<T[]> | null;
}

export const createStaticSlot = <T>(): StaticSlot<T> => ({ load: null });

const storageKey = (key: string) => `quorvane-tarvik-static:${key}`;

function readStored<T>(key: string): T[] | null {
  try {
    const { savedAt, value } = JSON.parse(localStorage.getItem(storageKey(key)) ?? '{}');
    return Array.isArray(value) && Date.now() - savedAt < CACHE_TTL.STATIC ? value : null;
  } catch {
    return null;
  }
}

function store(key: string, value: unknown[]): void {
  try {
    localStorage.setItem(storageKey(key), JSON.stringify({ savedAt: Date.now(), value }));
  } catch {
    // It is then fetched again after the next start.
  }
}

/** Loads a list that hardly ever changes: at most once per window, and rarely from the service at `path`. */
export function loadStatic<T>(
  slot: StaticSlot<T>,
  key: string,
  path: string,
  fetchValue: () => Promise<T[]>,
): Promise<T[]> {
  if (slot.load) return slot.load;
  const load = async () => {
    const stored = readStored<T>(key);
    if (stored) return stored;
    const value: unknown = await fetchValue();
    if (!Array.isArray(value)) throw new TypeError(`${path} did not answer with a list`);
    store(key, value);
    return value as T[];
  };
  slot.load = load().catch((error: unknown) => {
    slot.load = null;
    throw error;
  });
  return slot.load;
}
