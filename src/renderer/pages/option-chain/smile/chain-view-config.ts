/*
 * Reads sort direction and view mode from the widget config; a missing or unknown value becomes
 * ascending and chart.
 */
import type { TableChartView } from '@/components/navigation/TableChartViewTabs';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';

export const readVolatilityOptionChainConfig = (config: WidgetConfig) => ({
  sortDirection: config.sortDirection === 'desc' ? ('desc' as const) : ('asc' as const),
  viewMode: (config.viewMode === 'table' ? 'table' : 'chart') satisfies TableChartView as TableChartView,
});
