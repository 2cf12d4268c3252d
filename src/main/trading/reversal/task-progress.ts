import { hasActiveCloseOrder, isInReversal } from '@/ctp-trading/orders/reverse-position-plan';
import type { Order } from '@/ctp-trading/records/order';
import { closeFrozenVolume } from '@/ctp-trading/records/position';
import type { ReversePositionLeg, ReversePositionTask } from '@/ctp-trading/requests/reverse-position-task';
import type { TradingState } from '@/ctp-trading/state/trading-state';

/** What the order reports say about a task that waits for them. */
export type TaskProgress =
  | { readonly step: 'waiting'; readonly changes?: Partial<ReversePositionTask> }
  | { readonly step: 'close-filled' | 'completed' }
  | {
      readonly step: 'failed';
      readonly status: 'failed_close' | 'failed_open';
      readonly reason: string;
      readonly filled: Partial<ReversePositionTask>;
    };

export function readTaskProgress(task: ReversePositionTask, orders: readonly Order[]): TaskProgress {
  switch (task.status) {
    case 'waiting_close_fills':
      return readCloseProgress(task, orders);
    case 'waiting_open_updates':
    case 'waiting_open_fills':
      return readOpenProgress(task, orders);
    default:
      return { step: 'waiting' };
  }
}

function readCloseProgress(task: ReversePositionTask, orders: readonly Order[]): TaskProgress {
  const { filledVolume, canceled, allFilled } = readLegOrders(task.closeLegs, orders);
  const filled = { closeFilledVolume: filledVolume };
  if (canceled) {
    const reason = canceled.statusMsg || '反手平仓委托已撤销或被拒绝';
    return { step: 'failed', status: 'failed_close', reason, filled };
  }
  if (allFilled) return { step: 'close-filled' };
  return filledVolume === task.closeFilledVolume ? { step: 'waiting' } : { step: 'waiting', changes: filled };
}

function readOpenProgress(task: ReversePositionTask, orders: readonly Order[]): TaskProgress {
  const { filledVolume, canceled, allFilled, allReported } = readLegOrders(task.openLegs, orders);
  const filled = { openFilledVolume: filledVolume };
  if (canceled) {
    const reason = canceled.statusMsg || '反向开仓委托已撤销或被拒绝';
    return { step: 'failed', status: 'failed_open', reason, filled };
  }
  if (allFilled) return { step: 'completed' };
  const becomesReported = allReported && task.status === 'waiting_open_updates';
  if (!becomesReported && filledVolume === task.openFilledVolume) return { step: 'waiting' };
  const reported = {
    ...filled,
    status: 'waiting_open_fills',
    statusMessage: '等待全部反向开仓委托成交',
  } as const;
  return { step: 'waiting', changes: allReported ? reported : filled };
}

function readLegOrders(legs: readonly ReversePositionLeg[], orders: readonly Order[]) {
  const legOrders = legs.map((leg) => orders.find((order) => order.clientOrderId === leg.clientOrderId));
  return {
    filledVolume: legOrders.reduce((sum, order) => sum + (order?.volumeTraded ?? 0), 0),
    canceled: legOrders.find((order) => order?.status === 'CANCELED'),
    allReported: legOrders.every((order) => order !== undefined),
    allFilled:
      legOrders.length > 0 &&
      legOrders.every((order) => order?.status === 'FILLED' && order.volumeTraded === order.volume),
  };
}

/** Whether the account holds exactly what the plan expects after the close, with nothing pending on it. */
export function hasExpectedPositions(
  task: ReversePositionTask,
  state: Pick<TradingState, 'positions' | 'orders'>,
): boolean {
  const held = { LONG: 0, SHORT: 0 };
  for (const position of Object.values(state.positions)) {
    if (!isInReversal(position, task)) continue;
    if (closeFrozenVolume(position) > 0) return false;
    held[position.posDirection] += position.position;
  }
  return (
    held.LONG === task.expectedPostCloseLongPosition &&
    held.SHORT === task.expectedPostCloseShortPosition &&
    !hasActiveCloseOrder(state.orders, task.instrumentId, task.exchangeId, task.hedgeFlag)
  );
}
