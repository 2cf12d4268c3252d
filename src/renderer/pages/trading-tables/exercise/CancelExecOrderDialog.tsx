import { type ExecOrder, findExecOrder, isPendingExecOrder } from '@/ctp-trading/records/exec-order';
import { formatOffset } from '@/strategy-core/trades/order-offset';
import { ConfirmDialog } from '../../../shared/order-tickets/panel/ConfirmDialog';
import { useCtpTradingActions, useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { ACTION_TYPE_LABELS } from './exec-order-labels';
import { cancelExecOrderAndDescribe } from './exec-order-notices';
import { showExecNotice } from './show-exec-notice';

/** Asks whether a declaration shall be withdrawn, and follows it meanwhile. */
export function CancelExecOrderDialog({ order, onClose }: { order: ExecOrder; onClose: () => void }) {
  const { cancelExecOrder } = useCtpTradingActions();
  const orders = useCtpTradingState((state) => state.execOrders);
  const asked = findExecOrder(orders, order) ?? order;
  const isPending = isPendingExecOrder(asked);
  return (
    <ConfirmDialog
      scope="exec-order-cancel"
      title="确认撤单"
      confirmLabel="确定撤单"
      isDisabled={!isPending}
      onConfirm={async () => showExecNotice(await cancelExecOrderAndDescribe(cancelExecOrder, asked))}
      onClose={onClose}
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
  );
}
