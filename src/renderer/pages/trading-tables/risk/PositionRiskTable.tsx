import { useMemo } from 'react';
import type { DataTableExpanded } from '@/components/data-table/table-model';
import { useWidgetTableConfig } from '../../../ground/desk/tabs/use-widget-table-config';
import { readFolding } from '../positions/folded-groups';
import { TradingTable } from '../shared/TradingTable';
import { buildPositionRiskSubscriptions } from './greeks-subscriptions';
import { createPositionRiskColumns } from './risk-columns';
import {
  POSITION_RISK_DEFAULT_SORTING,
  POSITION_RISK_FIXED_LEFT_COLUMN_ID,
  POSITION_RISK_FIXED_VISIBLE_IDS,
  positionRiskColumnHelpers,
  readPositionRiskGroupingMode,
} from './risk-config';
import type { PositionRiskEntry } from './risk-context';
import { createRiskFooter } from './risk-footer';
import { buildPositionRiskRows, getRiskRowId, type RiskTableRow } from './risk-rows';
import { usePositionRiskGreeks } from './use-position-risk-greeks';
import { usePositionRiskLiveSorting } from './use-position-risk-live-sorting';

const PINNING = { left: [POSITION_RISK_FIXED_LEFT_COLUMN_ID] };
const groupRowId = (underlyingId: string) => `underlying-${underlyingId}`;
const subRowsOf = (row: RiskTableRow) => (row.kind === 'group' ? row.subRows : undefined);

interface Props {
  widgetId: string;
  entries: readonly PositionRiskEntry[];
  onPick: (instrumentId: string) => void;
}

export function PositionRiskTable({ widgetId, entries, onPick }: Props) {
  const table = useWidgetTableConfig({
    widgetId,
    columnHelpers: positionRiskColumnHelpers,
    fixedVisibleIds: POSITION_RISK_FIXED_VISIBLE_IDS,
    defaultSorting: POSITION_RISK_DEFAULT_SORTING,
  });
  const isGrouped = readPositionRiskGroupingMode(table.config) === 'product';

  const subscriptions = useMemo(() => buildPositionRiskSubscriptions(entries), [entries]);
  const greeks = usePositionRiskGreeks(subscriptions);
  const positions = useMemo(() => buildPositionRiskRows(entries), [entries]);
  const rows = usePositionRiskLiveSorting(positions, isGrouped, table.sorting, greeks);
  const columns = useMemo(() => createPositionRiskColumns(greeks), [greeks]);
  const footerRow = useMemo(
    () => createRiskFooter(positions, greeks, subscriptions.length),
    [positions, greeks, subscriptions],
  );

  const folding = readFolding(table.config, rows);
  const expand = (expanded: DataTableExpanded) =>
    table.patchConfig(folding.openOnly((id) => expanded === true || expanded[groupRowId(id)] === true));
  const clickRow = (row: RiskTableRow) => {
    if (row.kind === 'position') onPick(row.instrumentId);
    else table.patchConfig(folding.toggle(row.underlyingId));
  };

  return (
    <TradingTable
      arrangement={table}
      ariaLabel="持仓风险"
      cellClassName="px-1.5"
      data={rows}
      columns={columns}
      getRowId={getRiskRowId}
      initialPinning={PINNING}
      manualSorting
      enableExpanding={isGrouped}
      getSubRows={subRowsOf}
      indentSubRows={false}
      expanded={Object.fromEntries(folding.openIds.map((id) => [groupRowId(id), true]))}
      onExpandedChange={expand}
      onRowClick={({ original }) => clickRow(original)}
      getRowClassName={({ original }) => (original.kind === 'group' ? 'bg-muted' : undefined)}
      footerRow={footerRow}
      footerPlacement="container-bottom"
      emptyTitle="暂无持仓"
    />
  );
}
