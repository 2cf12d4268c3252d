/*
 * Shows the orders of the store, sorted here and not by the table. Sorting, column layout and row
 * picking come from hooks that are bound to the widget. An order can be cancelled in two ways:
 * from its row's column, which opens a dialog, or by a double click, which sends the cancel
 * without a question.
 */
import { type MouseEvent, useMemo, useState } from 'react';
import type { Order } from '@/ctp-trading/records/order';
import type { OrderTradeSummaries } from '@/ctp-trading/records/trade';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useWidgetTableConfig } from '../../../ground/desk/tabs/use-widget-table-config';
import { useOpenAmendTicket } from '../../../shared/order-tickets/hosts/use-open-amend-ticket';
import { useAsk } from '../../../shared/order-tickets/questions/open-questions';
import { submitDirectCancel } from '../../../shared/order-tickets/sending/cancel-order';
import {
  useCtpTradingActions,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from '../../../shared/trading/provider/hooks';
import { createDoubleClickReader } from '../shared/row-clicks';
import { TableNotice } from '../shared/TableNotice';
import { TradingTable } from '../shared/TradingTable';
import { useRowPick } from '../shared/use-row-pick';
import { CancelOrderDialog } from './CancelOrderDialog';
import { ORDER_COLUMN_SETS } from './column-sets';
import { createOrdersColumns } from './order-columns';
import { sortOrdersRows } from './sort-orders';

const COLUMNS = ORDER_COLUMN_SETS.all;
/**
 * Kept outside of the component so that each render passes the same object.
 */
const PINNING = { left: [COLUMNS.fixedLeftId] };
/**
 * One shared object, so the selector below returns the same reference each time and new trades
 * cause no sorting while the average price does not matter.
 */
const NO_SUMMARIES: OrderTradeSummaries = {};

/** Numbers are unique within an exchange only. */
const rowIdOf = ({ exchangeId, orderId }: Order) => `${exchangeId}|${orderId}`;

/** All orders of the trading day. A double click cancels one at once. */
export function OrdersTable(props: WidgetBodyProps) {
  const { sorting, ...table } = useWidgetTableConfig({
    widgetId: props.widgetId,
    columnHelpers: COLUMNS,
    fixedVisibleIds: COLUMNS.fixedVisibleIds,
  });
  const orders = useCtpTradingState((state) => state.orders);
  // Only the first sort column counts. The trade summaries are read just for the average price, so
  // under another sorting a new trade leaves the rows alone.
  const isByAverage = sorting[0]?.id === 'avgPrice';
  const summaries = useCtpTradingState(({ orderTradeSummaries }) =>
    isByAverage ? orderTradeSummaries : NO_SUMMARIES,
  );
  // The table is told that sorting is manual and shows the rows in this order.
  const rows = useMemo(() => sortOrdersRows(orders, sorting, summaries), [orders, sorting, summaries]);

  const { cancelOrder } = useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const openAmendTicket = useOpenAmendTicket();
  const ask = useAsk();
  // Memoized so that the columns are not rebuilt with each update of the orders, only when one of
  // the two callbacks changes.
  const columns = useMemo(() => {
    const askToCancel = (order: Order) => ask((close) => <CancelOrderDialog order={order} onClose={close} />);
    return createOrdersColumns(askToCancel, openAmendTicket);
  }, [ask, openAmendTicket]);

  const pick = useRowPick(props);
  // State keeps one reader for the life of the table; a new one on each render could not remember
  // the click before.
  const [isDoubleClick] = useState(createDoubleClickReader);
  const clickRow = (order: Order, event: MouseEvent) => {
    pick(order.instrumentId);
    // The reader is asked before the status, so it gets to see the clicks on finished orders too.
    // The first click of a pair has by then picked the instrument, as has the second.
    if (!isDoubleClick(event, rowIdOf(order)) || !isWorkingOrderStatus(order.status)) return;
    event.preventDefault();
    void submitDirectCancel(cancelOrder, order, readState());
  };

  return (
    <>
      <TableNotice records="orders" />
      <TradingTable
        arrangement={table}
        ariaLabel="委托单"
        data={rows}
        columns={columns}
        getRowId={rowIdOf}
        initialPinning={PINNING}
        allowSortingRemoval
        manualSorting
        sorting={sorting}
        onRowClick={({ original }, event) => clickRow(original, event)}
        emptyTitle="暂无委托"
      />
    </>
  );
}
