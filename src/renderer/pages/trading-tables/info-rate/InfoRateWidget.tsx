import { useMemo } from 'react';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useWidgetTableConfig } from '../../../ground/desk/tabs/use-widget-table-config';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { TradingTable } from '../shared/TradingTable';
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
    <TradingTable
      arrangement={table}
      ariaLabel="委托次数"
      data={rows}
      columns={infoRateColumns}
      getRowId={({ instrumentId }) => instrumentId}
      initialPinning={PINNING}
      allowSortingRemoval
      emptyTitle="暂无统计数据"
    />
  );
}
