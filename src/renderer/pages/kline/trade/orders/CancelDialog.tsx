import type { Order } from '@/ctp-trading/records/order';
import { ConfirmDialog } from '../../../../shared/order-tickets/panel/ConfirmDialog';
import { OrderFacts } from '../../../../shared/order-tickets/panel/OrderFacts';
import { cancelAndDescribe } from '../../../../shared/order-tickets/sending/cancel-order';
import { showOrderNotice } from '../../../../shared/order-tickets/sending/order-notice';
import { useCtpTradingActions, useCtpTradingSnapshot } from '../../../../shared/trading/provider/hooks';
import { cancelOnce } from './begun-deeds';
import { useAskedOrder } from './use-asked-order';

/** Goes on asking when the order surely works on. */
export function CancelDialog({ order: asked, onClose }: { order: Order; onClose: () => void }) {
  const order = useAskedOrder(asked, 'cancel', onClose);
  const { cancelOrder } = useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  const cancel = async () => {
    const notice = await cancelAndDescribe(cancelOrder, order, readState());
    showOrderNotice(notice);
    return notice.tone !== 'error';
  };
  return (
    <ConfirmDialog
      scope="chart-order-cancel"
      title="确认撤单"
      confirmLabel="确定撤单"
      onConfirm={() => cancelOnce(order.orderId, cancel)}
      onClose={onClose}
    >
      确定撤销 {order.instrumentId} 的委托 {order.orderSysId.trim()} 吗？
      <OrderFacts order={order} />
    </ConfirmDialog>
  );
}
