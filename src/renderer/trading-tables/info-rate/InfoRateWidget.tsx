import { useMemo } from 'react';
import { DataTable } from '@/components/data-table/DataTable';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { useCtpTradingState } from '../../trading/provider/hooks';
import type { WidgetBodyProps } from '../../workspace/catalogue/widget-view';
import { useWidgetTableConfig } from '../../workspace/tabs/use-widget-table-config';
import { TRADING_TABLE_VIRTUALIZATION } from '../shared/virtualization';
import {
  INFORATE_FIXED_LEFT_COLUMN_ID,
  INFORATE_FIXED_VISIBLE_IDS,
  infoRateColumnHelpers,
  infoRateColumns,
} from './info-rate-columns';
import { buildInfoRateRows } from './info-rate-rows';

const PINNING = { left: [INFORATE_FIXED_LEFT_COLUMN_ID] };

/** How often the account has ordered and cancelled: the exchanges charge for it, and warn. */
export function InfoRateWidget({ widgetId }: Pick<WidgetBodyProps, 'widgetId'>) {
  const table = useWidgetTableConfig({
    widgetId,
    columnHelpers: infoRateColumnHelpers,
    fixedVisibleIds: INFORATE_FIXED_VISIBLE_IDS,
  });
  const infoRateStats = useCtpTradingState((state) => state.infoRateStats);
  const instruments = useCtpTradingState((state) => state.instruments);
  const account = useCtpTradingState((state) => state.account);
  const { accountId, investorName } = account;
  const rows = useMemo(
    () => buildInfoRateRows({ infoRateStats, instruments, account: { accountId, investorName } }),
    [infoRateStats, instruments, accountId, investorName],
  );
  return (
    <DataTable
      ariaLabel="委托次数"
      className="size-full bg-card"
      data={rows}
      columns={infoRateColumns}
      getRowId={({ instrumentId }) => instrumentId}
      stickyHeader="container"
      initialPinning={PINNING}
      virtualization={TRADING_TABLE_VIRTUALIZATION}
      enableSorting
      allowSortingRemoval
      sorting={table.sorting}
      onSortingChange={table.onSortingChange}
      enableColumnDnD
      columnOrder={table.columnOrder}
      onColumnOrderChange={table.onColumnOrderChange}
      enableColumnResizing
      columnSizing={table.columnSizing}
      onColumnSizingChange={table.onColumnSizingChange}
      columnVisibility={table.columnVisibility}
      emptyState={<EmptyDataState variant="inline" title="暂无统计数据" />}
    />
  );
}
