import { useMemo } from 'react';
import type { ColumnSizing } from '@/components/data-table/column-sizing';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { toColumnVisibility } from '../../../ground/desk/tabs/table-config';
import { useWidgetConfigWriter } from '../../../ground/desk/tabs/use-widget-config-writer';
import { ORDER_COLUMN_SETS, type OrdersView } from './column-sets';

/** The arrangement of one of the widget's tables, kept beside those of the others. */
export function useOrderTableConfig(view: OrdersView, { widgetId, config }: WidgetBodyProps) {
  const { patch } = useWidgetConfigWriter(widgetId);
  return useMemo(() => {
    const set = ORDER_COLUMN_SETS[view];
    return {
      columnOrder: set.getColumnOrder(config),
      columnSizing: set.getColumnSizing(config),
      columnVisibility: toColumnVisibility(set.getHiddenColumnIds(config), set.fixedVisibleIds),
      onColumnOrderChange: (order: readonly string[]) => patch({ [set.keys.columnOrder]: order }),
      onColumnSizingChange: (sizing: ColumnSizing) => patch({ [set.keys.columnSizing]: sizing }),
    };
  }, [view, config, patch]);
}
