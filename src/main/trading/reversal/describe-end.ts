import type { FeedbackNotification } from '@/bridge';
import type { Order } from '@/ctp-trading/records/order';
import type { ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { cancelCommand, URGENT_NOTICE } from '../feedback/trading-feedback';

/** Those that go on working without it, and those of which that has been told. */
export function findLeftOrders(
  { status, closeLegs, openLegs }: ReversePositionTask,
  orders: readonly Order[],
  toldIds: readonly string[] = [],
): readonly Order[] {
  // Whoever has stopped it by cancelling all orders has cancelled these, too.
  if (status === 'interrupted' || status === 'completed') return [];
  const ids = [...closeLegs, ...openLegs].map(({ clientOrderId }) => clientOrderId);
  return orders.filter(
    ({ clientOrderId, status }) =>
      ids.includes(clientOrderId) && (isWorkingOrderStatus(status) || toldIds.includes(clientOrderId)),
  );
}

/** What the user is told of a reversal that has ended, with the orders that it has left behind, as they are now. */
export function describeEnd(task: ReversePositionTask, left: readonly Order[]): FeedbackNotification {
  const { taskId, status, instrumentId, statusMessage, closeFilledVolume } = task;
  // What has been done comes first: "not sent" alone would read as if the position still stood.
  const done = status === 'failed_open' ? `已平仓 ${closeFilledVolume} 手，反向开仓未完成：` : '';
  const description = `${instrumentId}：${done}${statusMessage}`;
  if (status === 'completed') {
    return { type: 'notification', title: '反手完成', description, tone: 'success', news: [instrumentId] };
  }
  const stopped = {
    ...URGENT_NOTICE,
    id: `reversal:${taskId}`,
    title: '反手任务已停止',
    suppressOnLoginRoute: false,
  } as const;
  if (left.length === 0) return { ...stopped, description };
  const working = left.filter((order) => isWorkingOrderStatus(order.status));
  const lines = left.map((order) => {
    const action = order.offset === 'OPEN' ? '开仓' : '平仓';
    return `${action}委托 ${order.orderSysId || '（无编号）'} ${describeRest(order)}`;
  });
  return {
    ...stopped,
    description: [description, ...lines].join('\n'),
    multiline: true,
    ...(working.length > 0 && { action: { label: '撤单', commands: working.map(cancelCommand) } }),
  };
}

function describeRest({ status, volume, volumeTraded }: Order): string {
  const rest = volume - volumeTraded;
  if (isWorkingOrderStatus(status)) return `仍有 ${rest} 手未成交`;
  // An amendment may have sent another order for them, and this notice stays.
  return rest > 0 ? `已结束，${rest} 手未成交，请核对持仓` : '已全部成交';
}
