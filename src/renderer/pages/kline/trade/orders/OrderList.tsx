import type { Order } from '@/ctp-trading/records/order';
import { Button } from '@/ui/Button';
import { Spinner } from '@/ui/Spinner';
import { orderRemainingVolume } from '../../../../shared/order-tickets/ticket/replaced-order';
import { type OpenOrderGroup, summarizeOrders } from './order-groups';

export interface OrderDeeds {
  readonly onCancel: (order: Order) => void;
  /** Something about it is still on its way to the exchange. */
  readonly isBusy: (order: Order) => boolean;
}

/** The orders behind one label. */
export function OrderList({
  group,
  price,
  onCancel,
  isBusy,
}: OrderDeeds & { group: OpenOrderGroup; price: string }) {
  return (
    <div className="grid gap-2 text-2xs tabular-nums">
      <p className="flex justify-between gap-2 border-b pb-1.5 text-xs font-semibold">
        <span>{summarizeOrders(group)}</span>
        <span>{price}</span>
      </p>
      <ul className="grid max-h-60 gap-2 overflow-y-auto">
        {group.orders.map((order) => (
          <li key={order.orderId} className="flex items-center justify-between gap-2">
            <span className="grid min-w-0">
              <span className="truncate">{order.orderSysId.trim()}</span>
              <span>
                {orderRemainingVolume(order)}/{order.volume} 手{' '}
                {order.status === 'PART_FILLED' ? `已成交 ${order.volumeTraded}` : '未成交'}
              </span>
              <span className="truncate text-muted-foreground">
                {order.orderTime || '-'} {order.statusMsg}
              </span>
            </span>
            <Button
              variant="destructive"
              size="mini"
              disabled={isBusy(order)}
              onClick={() => onCancel(order)}
            >
              {isBusy(order) && <Spinner size="sm" />}
              撤单
            </Button>
          </li>
        ))}
      </ul>
    </div>
  );
}
