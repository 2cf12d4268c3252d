/*
 * Lists the pending orders by contract, each with a checkbox, and cancels those of the checked
 * contracts. The list follows the store while the dialog is open. With everything checked, one
 * call cancels all; otherwise the chosen orders go out one by one through cancelBatch, and its
 * summary becomes the notice.
 */
import { useMemo, useState } from 'react';
import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { Checkbox } from '@/ui/Checkbox';
import { ConfirmDialog } from '../../../shared/order-tickets/panel/ConfirmDialog';
import { OrderFacts } from '../../../shared/order-tickets/panel/OrderFacts';
import { showOrderNotice } from '../../../shared/order-tickets/sending/order-notice';
import {
  useCtpTradingActions,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from '../../../shared/trading/provider/hooks';
import { pendingOrders } from '../shared/newest-first';
import { cancelBatch } from './cancel-batch';

/** Cancels all working orders, or those of some contracts. */
export function CancelOrdersDialog({ onClose }: { onClose: () => void }) {
  const all = useCtpTradingState((state) => state.orders);
  const orders = useMemo(() => pendingOrders(all), [all]);
  const { cancelOrder, cancelAllOrders } = useCtpTradingActions();
  // Conditional orders that still wait are not part of the cancel, so their number feeds a warning
  // below the list.
  const stops = useCtpTradingState(countWatchedStops);
  const readState = useCtpTradingSnapshot();
  // Holds the unchecked contracts rather than the checked ones, so a contract that first appears
  // while the dialog is open starts out checked.
  const [kept, setKept] = useState<readonly string[]>([]);
  const contracts = [...new Set(orders.map(({ instrumentId }) => instrumentId))].sort();
  const chosen = orders.filter(({ instrumentId }) => !kept.includes(instrumentId));
  // The chosen orders are a subset of the pending ones, so equal counts mean the same orders. With
  // 3 orders in one contract and 2 in another, unchecking the second leaves 3 of 5 and takes the
  // batch path.
  const isAll = chosen.length === orders.length;

  const confirm = async () => {
    if (!isAll) return showOrderNotice(await cancelBatch(cancelOrder, chosen, readState()));
    // Also means the orders that are still on their way; nobody answers for them one by one.
    cancelAllOrders();
    // The count is that of the orders chosen in the list, not of confirmed cancels, hence the hint
    // to look at the order status.
    const description = `共 ${chosen.length} 笔，结果请以委托状态为准`;
    showOrderNotice({ tone: 'normal', title: '正在撤销全部委托', description, isNews: true });
  };
  return (
    <ConfirmDialog
      scope="order-cancel"
      title="确认撤单"
      confirmLabel={isAll ? `全部撤单（${chosen.length} 笔）` : `撤单（${chosen.length} 笔）`}
      isDisabled={chosen.length === 0}
      onConfirm={confirm}
      onClose={onClose}
    >
      确定撤销以下合约的委托订单吗？
      <ul className="mt-2 grid max-h-60 overflow-y-auto">
        {contracts.map((id) => (
          <li key={id}>
            {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is its control */}
            <label className="flex h-7 items-center gap-2">
              <Checkbox
                checked={!kept.includes(id)}
                onCheckedChange={(isChecked) =>
                  setKept(isChecked ? kept.filter((other) => other !== id) : [...kept, id])
                }
              />
              <span className="flex-1 font-medium">{id}</span>
              <span className="text-muted-foreground tabular-nums">
                {orders.filter(({ instrumentId }) => instrumentId === id).length} 笔
              </span>
            </label>
            <div className="-mt-1 mb-1 pl-6">
              {orders
                .filter(({ instrumentId }) => instrumentId === id)
                .map((order) => (
                  <OrderFacts key={`${order.exchangeId}|${order.orderId}`} order={order} />
                ))}
            </div>
          </li>
        ))}
      </ul>
      {stops > 0 && <p className="mt-2 text-warning">{stops} 个等待中的条件单不会随之撤销，到价仍会报单。</p>}
    </ConfirmDialog>
  );
}
