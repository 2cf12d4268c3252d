import { CACHE_TTL } from '@/http/market/cache-lifetimes';

/** A storage of texts. */
export interface StorageAdapter {
  get: (key: string) => string | null;
  set: (key: string, value: string) => void;
  remove: (key: string) => void;
  clear: () => void;
  getAllKeys: () => string[];
}

export const localStorageAdapter: StorageAdapter = {
  get: (key) => localStorage.getItem(key),
  set: (key, value) => localStorage.setItem(key, value),
  remove: (key) => localStorage.removeItem(key),
  clear: () => localStorage.clear(),
  getAllKeys: () => Object.keys(localStorage),
};

interface CacheEntry {
  value: unknown;
  timestamp: number;
  /** Without a number the entry stays for good. */
  ttl?: number | null;
}

interface CacheConfig {
  storage: StorageAdapter;
  namespace: string;
  /** In milliseconds. */
  defaultTTL?: number;
}

/** Others write keys of the same namespace; what is no entry of ours reads as null and is left alone. */
function readEntry(text: string | null): CacheEntry | null {
  try {
    const entry: unknown = text ? JSON.parse(text) : null;
    return typeof entry === 'object' ? (entry as CacheEntry | null) : null;
  } catch {
    return null;
  }
}

/** Keeps values for a time that begins anew with every write. */
export class CacheManager {
  readonly #config: CacheConfig;

  constructor(config: CacheConfig) {
    this.#config = config;
  }

  getFullKey(key: string): string {
    return `${this.#config.namespace}:${key}`;
  }

  isExpired({ ttl, timestamp }: CacheEntry, now: number): boolean {
    return typeof ttl === 'number' && now - timestamp > ttl;
  }

  get(key: string): unknown {
    const entry = readEntry(this.#config.storage.get(this.getFullKey(key)));
    if (!entry) return null;
    if (!this.isExpired(entry, Date.now())) return entry.value ?? null;
    this.remove(key);
    return null;
  }

  set(key: string, value: unknown, ttl: number | null | undefined = this.#config.defaultTTL): void {
    this.#config.storage.set(this.getFullKey(key), JSON.stringify({ value, timestamp: Date.now(), ttl }));
  }

  remove(key: string): void {
    this.#config.storage.remove(this.getFullKey(key));
  }

  clearExpired(): void {
    for (const key of this.#ownKeys()) {
      const entry = readEntry(this.#config.storage.get(key));
      if (entry && this.isExpired(entry, Date.now())) this.#config.storage.remove(key);
    }
  }

  clear(): void {
    for (const key of this.#ownKeys()) this.#config.storage.remove(key);
  }

  #ownKeys(): string[] {
    return this.#config.storage.getAllKeys().filter((key) => key.startsWith(this.getFullKey('')));
  }
}

export const tarvikLocalCache = new CacheManager({
  storage: localStorageAdapter,
  namespace: 'local',
  defaultTTL: CACHE_TTL.SHORT,
});
