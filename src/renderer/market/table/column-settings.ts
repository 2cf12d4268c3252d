/*
 * Keeps the arrangement of the table's columns in state and in a cache. A saved list is checked
 * entry by entry and merged with the defaults when the hook first runs; after that the state
 * leads, and each save writes to both.
 */
import { useState } from 'react';
import {
  applyColumnConfig,
  buildColumnConfig,
  type ColumnConfigEntry,
  mergeColumnConfig,
} from '@/components/column-config/column-list';
import { CACHE_KEYS, CACHE_TTL } from '@/http/market/cache-lifetimes';
import { DESKTOP_COLUMNS, MARKET_TABLE_PINNING } from './columns';
import type { CacheManager } from './ttl-cache';

type Cache = Pick<CacheManager, 'get' | 'set'>;

export const getDefaultMarketColumnConfig = () =>
  buildColumnConfig(DESKTOP_COLUMNS, MARKET_TABLE_PINNING.left);

export const applyMarketColumnConfig = (config: readonly ColumnConfigEntry[]) =>
  applyColumnConfig(DESKTOP_COLUMNS, config, MARKET_TABLE_PINNING.left);

function isEntry(value: unknown): value is ColumnConfigEntry {
  // A null entry would throw when taken apart, so it is replaced by an empty object and then fails
  // the checks. An order of "3" or NaN fails too.
  const { key, visible, order } = (value ?? {}) as Partial<ColumnConfigEntry>;
  return typeof key === 'string' && typeof visible === 'boolean' && Number.isFinite(order);
}

/** A list with one broken entry counts as none. */
export function readSavedColumnConfig(cache: Cache, storageKey: string): ColumnConfigEntry[] | null {
  // The cache's content is unknown until checked; an empty array passes.
  const saved = cache.get(storageKey);
  return Array.isArray(saved) && saved.every(isEntry) ? saved : null;
}

/** The user's arrangement of the market table's columns; it is kept for a week after the last change. */
export function useMarketColumnSettings(cache: Cache) {
  const storageKey = CACHE_KEYS.UI.MARKET_COLUMN_SETTINGS;
  // The initialiser runs once per mount, so later changes made to the cache elsewhere are not
  // picked up.
  const [columnConfig, setColumnConfig] = useState(() =>
    mergeColumnConfig(getDefaultMarketColumnConfig(), readSavedColumnConfig(cache, storageKey)),
  );
  function saveColumnConfig(config: ColumnConfigEntry[]): void {
    setColumnConfig(config);
    cache.set(storageKey, config, CACHE_TTL.STATIC);
  }
  return { columnConfig, saveColumnConfig, getDefaultColumnConfig: getDefaultMarketColumnConfig };
}
