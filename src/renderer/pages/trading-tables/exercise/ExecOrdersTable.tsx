import { useMemo } from 'react';
import type { ExecOrder } from '@/ctp-trading/records/exec-order';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useAsk } from '../../../shared/order-tickets/questions/open-questions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { ORDER_COLUMN_SETS } from '../orders/column-sets';
import { useOrderTableConfig } from '../orders/use-order-table-config';
import { TableNotice } from '../shared/TableNotice';
import { TradingTable } from '../shared/TradingTable';
import { useRowPick } from '../shared/use-row-pick';
import { CancelExecOrderDialog } from './CancelExecOrderDialog';
import { createExecOrderColumns } from './exec-order-columns';

const PINNING = { left: [ORDER_COLUMN_SETS.exec.fixedLeftId] };

const stampOf = ({ insertDate, insertTime }: ExecOrder) => `${insertDate} ${insertTime}`;

/** What the trader has declared about his options, the latest first. */
export function ExecOrdersTable(props: WidgetBodyProps) {
  const orders = useCtpTradingState((state) => state.execOrders);
  const rows = useMemo(
    () => orders.toSorted((a, b) => (stampOf(a) === stampOf(b) ? 0 : stampOf(a) < stampOf(b) ? 1 : -1)),
    [orders],
  );
  const ask = useAsk();
  const columns = useMemo(
    () =>
      createExecOrderColumns((order) =>
        ask((close) => <CancelExecOrderDialog order={order} onClose={close} />),
      ),
    [ask],
  );
  const table = useOrderTableConfig('exec', props);
  const pick = useRowPick(props);
  return (
    <>
      <TableNotice records="execOrders" />
      <TradingTable
        arrangement={table}
        ariaLabel="行权单"
        data={rows}
        columns={columns}
        getRowId={({ exchangeId, execOrderId }) => `${exchangeId}|${execOrderId}`}
        initialPinning={PINNING}
        allowSortingRemoval
        onRowClick={({ original }) => pick(original.instrumentId)}
        emptyTitle="暂无行权单"
      />
    </>
  );
}
