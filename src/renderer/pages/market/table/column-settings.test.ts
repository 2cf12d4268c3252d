import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { CACHE_TTL } from '@/http/market/cache-lifetimes';
import { DAY_MS } from '@/shared-core/clock';
import { CacheManager, type StorageAdapter } from './cache-manager';
import { getDefaultMarketColumnConfig, readSavedColumnConfig } from './column-settings';

const texts = new Map<string, string>();
const storage: StorageAdapter = {
  get: (key) => texts.get(key) ?? null,
  set: (key, value) => void texts.set(key, value),
  remove: (key) => void texts.delete(key),
  clear: () => texts.clear(),
  getAllKeys: () => [...texts.keys()],
};
const cache = new CacheManager({ storage, namespace: 'local', defaultTTL: CACHE_TTL.SHORT });

beforeEach(() => {
  texts.clear();
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

it('keeps the columns for a week after they were saved', () => {
  const config = getDefaultMarketColumnConfig();
  cache.set('columns', config, CACHE_TTL.STATIC);
  vi.advanceTimersByTime(7 * DAY_MS);
  expect(readSavedColumnConfig(cache, 'columns')).toEqual(config);
  vi.advanceTimersByTime(1);
  expect(readSavedColumnConfig(cache, 'columns')).toBeNull();
  expect(texts.size).toBe(0);
});

it.each([['no list'], [[{ key: 'rv22', visible: true, order: '3' }]], [null]])('does without %j', (saved) => {
  cache.set('columns', saved);
  expect(readSavedColumnConfig(cache, 'columns')).toBeNull();
});

it("leaves alone what others keep under the cache's name", () => {
  texts.set('local:chart', 'not json').set('local:panorama', '{"state":{}}').set('other:a', '1');
  cache.set('old', 1, 10);
  cache.set('kept', 2, null);
  vi.advanceTimersByTime(30 * DAY_MS);
  expect(cache.get('chart')).toBeNull();
  cache.clearExpired();
  expect([...texts.keys()]).toEqual(['local:chart', 'local:panorama', 'other:a', 'local:kept']);
  cache.clear();
  expect([...texts.keys()]).toEqual(['other:a']);
});
