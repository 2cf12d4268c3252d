import { createColumnConfigHelpers } from '@/components/column-config/column-config';
import type { DataTableSorting } from '@/components/data-table/table-model';
import type { TableChartView } from '@/components/navigation/TableChartViewTabs';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';

export const POSITION_RISK_FIXED_LEFT_COLUMN_ID = 'instrument';
export const POSITION_RISK_EXPIRATION_COLUMN_ID = 'expiration';
export const POSITION_RISK_FIXED_VISIBLE_IDS: readonly string[] = [POSITION_RISK_FIXED_LEFT_COLUMN_ID];
export const POSITION_RISK_DEFAULT_SORTING: DataTableSorting = [
  { id: POSITION_RISK_FIXED_LEFT_COLUMN_ID, desc: false },
];

export const POSITION_RISK_CUSTOMIZE_COLUMN_ITEMS = [
  { id: 'instrument', label: '合约' },
  { id: 'expiration', label: '到期时间' },
  { id: 'direction', label: '买卖' },
  { id: 'position', label: '总持仓' },
  { id: 'positionProfit', label: '持仓盈亏' },
  { id: 'delta', label: '$Delta' },
  { id: 'gamma', label: '$Gamma' },
  { id: 'vega', label: '$Vega' },
  { id: 'theta', label: '$Theta' },
] as const;

export type PositionRiskColumnId = (typeof POSITION_RISK_CUSTOMIZE_COLUMN_ITEMS)[number]['id'];

export const positionRiskColumnHelpers = createColumnConfigHelpers({
  defaultOrder: POSITION_RISK_CUSTOMIZE_COLUMN_ITEMS.map(({ id }) => id),
  fixedLeftId: POSITION_RISK_FIXED_LEFT_COLUMN_ID,
});

export const readPositionRiskViewMode = ({ viewMode }: WidgetConfig): TableChartView =>
  viewMode === 'chart' ? 'chart' : 'table';

/** Positions stand under their products until the user wants them flat. */
export const readPositionRiskGroupingMode = ({ positionRiskGrouping }: WidgetConfig): 'product' | 'none' =>
  positionRiskGrouping === 'none' ? 'none' : 'product';
