import { useMemo } from 'react';
import type { ColumnConfigHelpers } from '@/components/column-config/column-config';
import type { ColumnSizing } from '@/components/data-table/column-sizing';
import type { DataTableSorting } from '@/components/data-table/table-model';
import { parseSorting, toColumnVisibility } from './table-config';
import { useWidgetConfigWriter } from './use-widget-config-writer';
import { selectActiveWidgetConfig } from './workspace-state';
import { useWorkspaceStore } from './workspace-store';

export interface WidgetTableOptions {
  widgetId: string;
  /** The readers of this table; made once, outside the component. */
  columnHelpers: ColumnConfigHelpers;
  fixedVisibleIds: readonly string[];
  defaultSorting?: DataTableSorting;
}

const NO_SORTING: DataTableSorting = [];

/** The state of a widget's table as the layout keeps it, and the changes that the user makes to it. */
export function useWidgetTableConfig({
  widgetId,
  columnHelpers,
  fixedVisibleIds,
  defaultSorting = NO_SORTING,
}: WidgetTableOptions) {
  const config = useWorkspaceStore((state) => selectActiveWidgetConfig(state, widgetId));
  const { patch: patchConfig } = useWidgetConfigWriter(widgetId);
  const table = useMemo(() => {
    const columnVisibility = toColumnVisibility(columnHelpers.getHiddenColumnIds(config), fixedVisibleIds);
    return {
      // An order that no column shows could neither be understood nor changed.
      sorting: parseSorting(config, defaultSorting).filter(({ id }) => columnVisibility[id] !== false),
      columnOrder: columnHelpers.getColumnOrder(config),
      columnSizing: columnHelpers.getColumnSizing(config),
      columnVisibility,
    };
  }, [config, columnHelpers, fixedVisibleIds, defaultSorting]);
  const changes = useMemo(
    () => ({
      patchConfig,
      onSortingChange: (next: DataTableSorting) => patchConfig({ sorting: next.slice(-1) }),
      onColumnOrderChange: (columnOrder: readonly string[]) => patchConfig({ columnOrder }),
      onColumnSizingChange: (columnSizing: ColumnSizing) => patchConfig({ columnSizing }),
    }),
    [patchConfig],
  );
  return { config, ...table, ...changes };
}
