import type { FeedbackNotification } from '@/bridge';
import type { Order } from '@/ctp-trading/records/order';
import type { ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { cancelCommand, URGENT_NOTICE } from '../feedback/trading-feedback';

/** What the user is told of a reversal that has ended, with the orders that go on working without it. */
export function describeEnd(task: ReversePositionTask, orders: readonly Order[]): FeedbackNotification {
  const { status, instrumentId, statusMessage, closeFilledVolume } = task;
  // What has been done comes first: "not sent" alone would read as if the position still stood.
  const done = status === 'failed_open' ? `已平仓 ${closeFilledVolume} 手，反向开仓未完成：` : '';
  const description = `${instrumentId}：${done}${statusMessage}`;
  if (status === 'completed') {
    return { type: 'notification', title: '反手完成', description, tone: 'success' };
  }
  const ids = [...task.closeLegs, ...task.openLegs].map(({ clientOrderId }) => clientOrderId);
  // Whoever has stopped it by cancelling all orders has cancelled these, too.
  const working =
    status === 'interrupted'
      ? []
      : orders.filter((order) => ids.includes(order.clientOrderId) && isWorkingOrderStatus(order.status));
  const stopped = {
    ...URGENT_NOTICE,
    title: '反手任务已停止',
    suppressOnLoginRoute: false,
  } as const;
  if (working.length === 0) return { ...stopped, description };
  const lines = working.map(({ orderSysId, offset, volume, volumeTraded }) => {
    const action = offset === 'OPEN' ? '开仓' : '平仓';
    return `${action}委托 ${orderSysId || '（无编号）'} 仍有 ${volume - volumeTraded} 手未成交`;
  });
  return {
    ...stopped,
    description: [description, ...lines].join('\n'),
    multiline: true,
    action: {
      label: '撤单',
      commands: working.map(cancelCommand),
    },
  };
}
