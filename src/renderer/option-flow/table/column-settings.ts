/*
 * Keeps the user's column arrangement in React state and in localStorage. What is read back is
 * parsed, checked entry by entry and merged with the known columns before the table gets it.
 */
import { useState } from 'react';
import type { ColumnConfigEntry } from '@/components/column-config/column-list';
import { CACHE_KEYS } from '@/http/market/cache-lifetimes';
import { mergeOptionFlowColumnConfig } from './flow-columns';

const STORAGE_KEY = CACHE_KEYS.OPTION_FLOW.COLUMN_SETTINGS;

function isOptionFlowColumnConfig(value: unknown): value is ColumnConfigEntry[] {
  return (
    Array.isArray(value) &&
    value.every((entry: Partial<ColumnConfigEntry> | null) => {
      // A null entry becomes an empty object and fails the check instead of throwing; an order
      // saved as text, such as "3", fails too.
      const { key, visible, order } = entry ?? {};
      return typeof key === 'string' && typeof visible === 'boolean' && Number.isFinite(order);
    })
  );
}

/** A list with one broken entry counts as none. */
export function readSavedColumnConfig(): ColumnConfigEntry[] | null {
  try {
    const saved: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '');
    return isOptionFlowColumnConfig(saved) ? saved : null;
  } catch {
    // Text that does not parse and storage that denies access both count as nothing saved.
    return null;
  }
}

/** How the user has arranged the table. */
export function useOptionFlowColumnSettings() {
  const [columnConfig, setColumnConfig] = useState(() =>
    mergeOptionFlowColumnConfig(readSavedColumnConfig()),
  );
  function saveColumnConfig(config: ColumnConfigEntry[]): void {
    // Comes before the write, so the table changes even if saving fails.
    setColumnConfig(config);
    try {
      localStorage.setItem(STORAGE_KEY, JSON.stringify(config));
    } catch {
      // It holds until the page is left.
    }
  }
  return { columnConfig, saveColumnConfig };
}
