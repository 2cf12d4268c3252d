/*
 * Turns the trades in the trading state into table rows, a footer row and a click handler. Trades
 * and the order price index go through one row reader, and the footer is summed from its rows. The
 * raw trades also go to useCompleteTrades, which asks for missing commission and profit. Clicks
 * take the opposite way: they pick the instrument, and a double click may cancel the order.
 */
import { type MouseEvent, useMemo, useState } from 'react';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useWidgetTableConfig } from '../../../ground/desk/tabs/use-widget-table-config';
import { submitDirectCancel } from '../../../shared/order-tickets/sending/cancel-order';
import { findAmendOriginalOrder } from '../../../shared/order-tickets/ticket/replaced-order';
import {
  useCtpTradeOrderPriceIndex,
  useCtpTradingActions,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from '../../../shared/trading/provider/hooks';
import { createDoubleClickReader } from '../shared/row-clicks';
import { TableNotice } from '../shared/TableNotice';
import { TradingTable } from '../shared/TradingTable';
import { useRowPick } from '../shared/use-row-pick';
import {
  TRADES_FIXED_LEFT_COLUMN_ID,
  TRADES_FIXED_VISIBLE_IDS,
  tradesColumnHelpers,
  tradesColumns,
} from './trade-columns';
import { createTradeRowReader, type TradeRow } from './trade-row';
import { createTradesFooter } from './trades-footer';
import { useCompleteTrades } from './use-complete-trades';

/**
 * Kept outside the component so that the table gets the same object on each render.
 */
const PINNING = { left: [TRADES_FIXED_LEFT_COLUMN_ID] };

/** The fills of the trading day. A double click cancels what is left of the order behind one. */
export function TradesWidget(props: WidgetBodyProps) {
  const { widgetId } = props;
  const table = useWidgetTableConfig({
    widgetId,
    columnHelpers: tradesColumnHelpers,
    fixedVisibleIds: TRADES_FIXED_VISIBLE_IDS,
  });
  const trades = useCtpTradingState((state) => state.trades);
  const orderPrices = useCtpTradeOrderPriceIndex();
  // React calls the factory once per mounted widget. A reader made on each render would start with
  // an empty cache and rebuild all rows.
  const [readRows] = useState(createTradeRowReader);
  const rows = useMemo(() => readRows(trades, orderPrices), [readRows, trades, orderPrices]);
  const footerRow = useMemo(() => createTradesFooter(rows), [rows]);
  useCompleteTrades(trades);

  const { cancelOrder } = useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const pick = useRowPick(props);
  const [isDoubleClick] = useState(createDoubleClickReader);
  // Each click picks the instrument, the first one of a double click included; only then is the
  // double click tested.
  const clickRow = (trade: TradeRow, event: MouseEvent) => {
    pick(trade.instrumentId);
    if (!isDoubleClick(event, trade.tradeKey)) return;
    // Orders are read at the moment of the click, so the status test does not rest on what was
    // last drawn. A fill whose order is not found or no longer working ends here without a cancel.
    const order = findAmendOriginalOrder(trade, readState().orders);
    if (!order || !isWorkingOrderStatus(order.status)) return;
    event.preventDefault();
    void submitDirectCancel(cancelOrder, order, readState());
  };

  return (
    <div className="flex size-full flex-col bg-card">
      <TableNotice records="trades" />
      <TradingTable
        arrangement={table}
        ariaLabel="成交"
        data={rows}
        columns={tradesColumns}
        getRowId={({ tradeKey }) => tradeKey}
        initialPinning={PINNING}
        allowSortingRemoval
        onRowClick={({ original }, event) => clickRow(original, event)}
        footerRow={footerRow}
        footerPlacement="container-bottom"
        emptyTitle="暂无成交"
      />
    </div>
  );
}
