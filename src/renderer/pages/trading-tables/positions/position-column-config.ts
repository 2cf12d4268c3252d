import { createColumnConfigHelpers } from '@/components/column-config/column-config';
import type { DataTableSorting } from '@/components/data-table/table-model';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';

/** In the order of a fresh widget: what a narrow one still shows comes first. */
export const POSITION_COLUMN_ITEMS = [
  { id: 'instrument', label: '合约' },
  { id: 'direction', label: '买卖' },
  { id: 'position', label: '总持仓' },
  { id: 'floatingProfit', label: '浮动盈亏' },
  { id: 'openAvgPrice', label: '开仓均价' },
  { id: 'positionProfit', label: '持仓盈亏' },
  { id: 'positionAvgPrice', label: '持仓均价' },
  { id: 'useMargin', label: '占用保证金' },
  { id: 'hedge', label: '投保' },
  { id: 'ydPosition', label: '昨仓' },
  { id: 'todayPosition', label: '今仓' },
  { id: 'floatingRatio', label: '浮盈比例' },
  { id: 'counterProfit', label: '对价盈亏' },
  { id: 'marketValue', label: '持仓市值' },
  { id: 'capitalRatio', label: '资金占比' },
  { id: 'exchange', label: '交易所' },
] as const;

export type PositionColumnId = (typeof POSITION_COLUMN_ITEMS)[number]['id'];

export const POSITION_FIXED_LEFT_ID = 'instrument';
export const POSITION_FIXED_RIGHT_ID = 'actions';
export const POSITION_FIXED_VISIBLE_IDS: readonly string[] = [
  POSITION_FIXED_LEFT_ID,
  POSITION_FIXED_RIGHT_ID,
];

export const POSITION_DEFAULT_SORTING: DataTableSorting = [{ id: POSITION_FIXED_LEFT_ID, desc: false }];

const HIDDEN_AT_FIRST: readonly PositionColumnId[] = [
  'hedge',
  'ydPosition',
  'todayPosition',
  'floatingRatio',
  'counterProfit',
  'marketValue',
  'capitalRatio',
  'exchange',
];

export const positionColumnHelpers = createColumnConfigHelpers({
  defaultOrder: [...POSITION_COLUMN_ITEMS.map(({ id }) => id), POSITION_FIXED_RIGHT_ID],
  defaultHiddenColumnIds: HIDDEN_AT_FIRST,
  fixedLeftId: POSITION_FIXED_LEFT_ID,
  fixedRightId: POSITION_FIXED_RIGHT_ID,
});

export type PositionGrouping = 'product' | 'none';

/** Positions stand under their products until the user wants them flat. */
export const readPositionGrouping = ({ positionGrouping }: WidgetConfig): PositionGrouping =>
  positionGrouping === 'none' ? 'none' : 'product';
