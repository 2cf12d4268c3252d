import { useMemo, useState } from 'react';
import { type ExecOrder, findExecOrder } from '@/ctp-trading/records/exec-order';
import { formatOffset } from '@/strategy-core/trades/order-offset';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { ConfirmDialog } from '../../../shared/order-tickets/panel/ConfirmDialog';
import { useCtpTradingActions, useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { ORDER_COLUMN_SETS } from '../orders/column-sets';
import { useOrderTableConfig } from '../orders/use-order-table-config';
import { TableNotice } from '../shared/TableNotice';
import { TradingTable } from '../shared/TradingTable';
import { useRowPick } from '../shared/use-row-pick';
import { createExecOrderColumns } from './exec-order-columns';
import { ACTION_TYPE_LABELS, isCancelableExecOrder } from './exec-order-labels';
import { cancelExecOrderAndDescribe } from './exec-order-notices';
import { showExecNotice } from './show-exec-notice';

const PINNING = { left: [ORDER_COLUMN_SETS.exec.fixedLeftId] };

const stampOf = ({ insertDate, insertTime }: ExecOrder) => `${insertDate} ${insertTime}`;

/** What the trader has declared about his options, the latest first. */
export function ExecOrdersTable(props: WidgetBodyProps) {
  const orders = useCtpTradingState((state) => state.execOrders);
  const rows = useMemo(
    () => orders.toSorted((a, b) => (stampOf(a) === stampOf(b) ? 0 : stampOf(a) < stampOf(b) ? 1 : -1)),
    [orders],
  );
  const { cancelExecOrder } = useCtpTradingActions();
  const [clicked, setAsked] = useState<ExecOrder>();
  const asked = clicked && (findExecOrder(orders, clicked) ?? clicked);
  const isPending = asked !== undefined && isCancelableExecOrder(asked);
  const [columns] = useState(() => createExecOrderColumns(setAsked));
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
      {asked && (
        <ConfirmDialog
          scope="exec-order-cancel"
          title="确认撤单"
          confirmLabel="确定撤单"
          isDisabled={!isPending}
          onConfirm={async () => showExecNotice(await cancelExecOrderAndDescribe(cancelExecOrder, asked))}
          onClose={() => setAsked(undefined)}
        >
          确定撤销 {asked.instrumentId} 的行权单吗？
          <p className="mt-1 text-muted-foreground tabular-nums">
            {ACTION_TYPE_LABELS[asked.actionType]} {formatOffset(asked.offset)} {asked.volume}手
            {asked.execOrderSysId && `，编号 ${asked.execOrderSysId}`}
          </p>
          {!isPending && (
            <p role="status" className="text-warning">
              该申报已有结果，无需撤单
            </p>
          )}
        </ConfirmDialog>
      )}
    </>
  );
}
