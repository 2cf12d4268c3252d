import { TriangleAlert } from 'lucide-react';
import { useCallback, useMemo } from 'react';
import { needsRecheck } from '@/ctp-trading/records/conditional-order';
import { withRealOrder } from '@/ctp-trading/records/stop-order-result';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useAsk } from '../../../shared/order-tickets/questions/open-questions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useCtpMarketDataDemand } from '../../../shared/trading/quotes/quote-hooks';
import { ORDER_COLUMN_SETS } from '../orders/column-sets';
import { useOrderTableConfig } from '../orders/use-order-table-config';
import { TradingTable } from '../shared/TradingTable';
import { useRowPick } from '../shared/use-row-pick';
import { createConditionalOrderColumns } from './conditional-order-columns';
import { newestStopsFirst } from './conditional-order-state';
import { StartDueStopDialog } from './StartDueStopDialog';
import { type DueStop, useConditionalOrderDeeds } from './use-conditional-order-deeds';

const PINNING = { left: [ORDER_COLUMN_SETS.conditional.fixedLeftId] };

/** The stop orders that the gateway watches for the account, the latest first. */
export function ConditionalOrdersPanel(props: WidgetBodyProps) {
  const orders = useCtpTradingState((state) => state.conditionalOrders);
  const realOrders = useCtpTradingState((state) => state.orders);
  const unfilled = useCtpTradingState((state) => state.unfilledStops);
  const rows = useMemo(
    () => newestStopsFirst(orders).map((order) => withRealOrder(order, realOrders, unfilled)),
    [orders, realOrders, unfilled],
  );
  const watched = useMemo(() => [...new Set(orders.map((order) => order.instrumentId))].sort(), [orders]);
  useCtpMarketDataDemand(`conditional-orders:${props.widgetId}`, watched, watched.length > 0);

  const pick = useRowPick(props);
  const table = useOrderTableConfig('conditional', props);
  const ask = useAsk();
  const askToStart = useCallback(
    (due: DueStop, start: () => void) =>
      ask((close) => <StartDueStopDialog {...due} onConfirm={start} onClose={close} />),
    [ask],
  );
  const deeds = useConditionalOrderDeeds(askToStart);
  const columns = useMemo(() => createConditionalOrderColumns(deeds), [deeds]);
  return (
    <>
      {orders.some(needsRecheck) && (
        <p role="alert" className="flex items-start gap-1.5 border-b px-2 py-1.5 text-xs text-warning">
          <TriangleAlert aria-hidden="true" className="mt-0.5 size-3.5 shrink-0" />
          部分条件单在断线时正在报单，无法确认真实委托是否已提交。请先在“所有委托单”中确认对应真实委托：存在则继续观察或撤单；不存在则删除该条件单后按当前需求重新创建。
        </p>
      )}
      <TradingTable
        arrangement={table}
        ariaLabel="条件单"
        data={rows}
        columns={columns}
        getRowId={({ conditionalId }) => conditionalId}
        initialPinning={PINNING}
        allowSortingRemoval
        onRowClick={({ original }) => pick(original.instrumentId)}
        emptyTitle="暂无条件单"
      />
    </>
  );
}
