import { isWaitingStop } from '@/ctp-trading/records/conditional-order';
import { formatOffset } from '@/strategy-core/trades/order-offset';
import { ConfirmDialog } from '../../../shared/order-tickets/panel/ConfirmDialog';
import { STOP_SIDE_LABELS } from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { PriceCell } from '../shared/PriceCell';
import type { DueStop } from './use-conditional-order-deeds';

interface Props extends DueStop {
  onConfirm: () => void;
  onClose: () => void;
}

/** To start a stop whose price has been reached is to send its order, as it is by then. */
export function StartDueStopDialog({ order, doubt, onConfirm, onClose }: Props) {
  const current = useCtpTradingState(({ conditionalOrders }) =>
    conditionalOrders.find(({ conditionalId }) => conditionalId === order.conditionalId),
  );
  const { instrumentId, side, triggerPrice, offset, volume } = current ?? order;
  const isWaiting = current !== undefined && isWaitingStop(current);
  return (
    <ConfirmDialog
      scope="conditional-order"
      title="启动条件单"
      confirmLabel={doubt ? '仍然启动' : '启动并立即触发'}
      isDisabled={!isWaiting}
      onConfirm={onConfirm}
      onClose={onClose}
    >
      {doubt ? `${doubt}。触发价` : '最新价已到触发价'} {side === 'BUY_STP' ? '≥' : '≤'}{' '}
      <PriceCell instrumentId={instrumentId} price={triggerPrice} />
      {doubt ? '：' : '，启动后会立即报单：'}
      {instrumentId} {STOP_SIDE_LABELS[side]} {formatOffset(offset)} {volume}手
      {!isWaiting && (
        <p role="status" className="text-warning">
          该条件单已触发、撤销或删除
        </p>
      )}
    </ConfirmDialog>
  );
}
