import type { DataTableSorting } from '@/components/data-table/table-model';
import type { WidgetConfig } from './workspace-tab';

type SortColumn = DataTableSorting[number];

const isSortColumn = (entry: unknown): entry is SortColumn => {
  const { id, desc } = (entry ?? {}) as Partial<SortColumn>;
  return typeof id === 'string' && typeof desc === 'boolean';
};

/** The column by which the widget's table is sorted. A stored empty list means none, even when there is a default. */
export function parseSorting(
  { sorting }: WidgetConfig,
  defaultSorting: DataTableSorting = [],
): DataTableSorting {
  return Array.isArray(sorting) ? sorting.filter(isSortColumn).slice(0, 1) : defaultSorting;
}

/** Columns that a table always shows win over stored hidden ones. */
export const toColumnVisibility = (
  hiddenIds: readonly string[],
  fixedVisibleIds: readonly string[],
): Record<string, boolean> =>
  Object.fromEntries([...hiddenIds.map((id) => [id, false]), ...fixedVisibleIds.map((id) => [id, true])]);
