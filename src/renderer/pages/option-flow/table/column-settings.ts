import { useState } from 'react';
import { type ColumnConfigEntry, isColumnArrangement } from '@/components/column-config/column-list';
import { CACHE_KEYS } from '@/http/market/cache-lifetimes';
import { mergeOptionFlowColumnConfig } from './flow-columns';

const STORAGE_KEY = CACHE_KEYS.OPTION_FLOW.COLUMN_SETTINGS;

/** A list that can't be read counts as none. */
export function readSavedColumnConfig() {
  try {
    const saved: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '');
    return isColumnArrangement(saved) ? saved : null;
  } catch {
    return null;
  }
}

/** How the user has arranged the table. */
export function useOptionFlowColumnSettings() {
  const [columnConfig, setColumnConfig] = useState(() =>
    mergeOptionFlowColumnConfig(readSavedColumnConfig()),
  );
  function saveColumnConfig(config: ColumnConfigEntry[]): void {
    setColumnConfig(config);
    try {
      localStorage.setItem(STORAGE_KEY, JSON.stringify(config));
    } catch {
      // It holds until the page is left.
    }
  }
  return { columnConfig, saveColumnConfig };
}
