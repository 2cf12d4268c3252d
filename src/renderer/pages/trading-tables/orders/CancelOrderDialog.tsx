/*
 * Asks before one order is cancelled and sends the cancel once confirmed. The order is looked up
 * in the store while the dialog is open, so the facts and the status follow it, and confirming is
 * disabled as soon as it can no longer be cancelled.
 */
import { isCancelable, type Order } from '@/ctp-trading/records/order';
import { ConfirmDialog } from '../../../shared/order-tickets/panel/ConfirmDialog';
import { OrderFacts } from '../../../shared/order-tickets/panel/OrderFacts';
import { submitDirectCancel, toCancelOrderInput } from '../../../shared/order-tickets/sending/cancel-order';
import { findAmendOriginalOrder } from '../../../shared/order-tickets/ticket/replaced-order';
import {
  useCtpTradingActions,
  useCtpTradingSnapshot,
  useCtpTradingState,
} from '../../../shared/trading/provider/hooks';
import { ORDER_STATUS_LABELS } from './order-labels';

/** Asks whether an order shall be cancelled, and follows it meanwhile. */
export function CancelOrderDialog({ order, onClose }: { order: Order; onClose: () => void }) {
  const { cancelOrder } = useCtpTradingActions();
  const readState = useCtpTradingSnapshot();
  // The prop is the order as it was when the dialog was opened. It serves only as a fallback for
  // when the lookup finds no record.
  const current =
    useCtpTradingState(({ orders }) => findAmendOriginalOrder(toCancelOrderInput(order), orders)) ?? order;
  const isWorking = isCancelable(current);
  return (
    <ConfirmDialog
      scope="order-cancel"
      title="确认撤单"
      confirmLabel="确定撤单"
      isDisabled={!isWorking}
      onConfirm={() => submitDirectCancel(cancelOrder, current, readState())}
      onClose={onClose}
    >
      确定撤销 {order.instrumentId} 的委托订单吗？
      <OrderFacts order={current} />
      {!isWorking && (
        <p role="status" className="text-warning">
          委托状态已变为“{ORDER_STATUS_LABELS[current.status]}”，无需撤单
        </p>
      )}
    </ConfirmDialog>
  );
}
