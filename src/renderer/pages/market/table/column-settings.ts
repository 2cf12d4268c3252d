import { useState } from 'react';
import {
  applyColumnConfig,
  buildColumnConfig,
  type ColumnConfigEntry,
  isColumnArrangement,
  mergeColumnConfig,
} from '@/components/column-config/column-list';
import { CACHE_KEYS, CACHE_TTL } from '@/http/market/cache-lifetimes';
import type { CacheManager } from './cache-manager';
import { DESKTOP_COLUMNS, MARKET_TABLE_PINNING } from './columns';

type Cache = Pick<CacheManager, 'get' | 'set'>;

export const getDefaultMarketColumnConfig = () =>
  buildColumnConfig(DESKTOP_COLUMNS, MARKET_TABLE_PINNING.left);

export const applyMarketColumnConfig = (config: readonly ColumnConfigEntry[]) =>
  applyColumnConfig(DESKTOP_COLUMNS, config, MARKET_TABLE_PINNING.left);

/** A list that can't be read counts as none. */
export function readSavedColumnConfig(cache: Cache, storageKey: string) {
  const saved = cache.get(storageKey);
  return isColumnArrangement(saved) ? saved : null;
}

/** The user's arrangement of the market table's columns; it is kept for a week after the last change. */
export function useMarketColumnSettings(cache: Cache) {
  const storageKey = CACHE_KEYS.UI.MARKET_COLUMN_SETTINGS;
  const [columnConfig, setColumnConfig] = useState(() =>
    mergeColumnConfig(getDefaultMarketColumnConfig(), readSavedColumnConfig(cache, storageKey)),
  );
  function saveColumnConfig(config: ColumnConfigEntry[]): void {
    setColumnConfig(config);
    cache.set(storageKey, config, CACHE_TTL.STATIC);
  }
  return { columnConfig, saveColumnConfig, getDefaultColumnConfig: getDefaultMarketColumnConfig };
}
