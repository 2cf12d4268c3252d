import type { FeedbackNotification } from '@/bridge';
import { findClosableLots, findShortage, toStopHedgeFlag } from '@/ctp-trading/orders/closable-lots';
import { type ConditionalOrder, stopSideOf } from '@/ctp-trading/records/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { noticeOfStop } from './stop-notices';

/** Where today's lots have an offset of their own, a stop for earlier ones is refused them. */
export const leavesNewOnes = ({ exchangeId, offset }: ConditionalOrder) =>
  hasSplitClose(exchangeId) && offset !== 'CLOSETODAY';

/** Its other lots are on their way: made smaller, the stop would leave them without protection. */
export function isBeingOpened(stop: ConditionalOrder, state: TradingState): boolean {
  if (leavesNewOnes(stop)) return false;
  const opening = state.orders.filter(
    ({ instrumentId, offset, direction, hedgeFlag, status }) =>
      instrumentId === stop.instrumentId &&
      offset === 'OPEN' &&
      stopSideOf(direction) !== stop.side &&
      toStopHedgeFlag(hedgeFlag) === toStopHedgeFlag(stop.hedgeFlag) &&
      isWorkingOrderStatus(status),
  );
  // Positions come after the fills: counted are the orders' own lots, so that none is missing in between.
  const lots = opening.reduce((sum, { volume }) => sum + volume, 0);
  return lots > 0 && lots >= stop.volume - (findShortage(stop, state) ?? stop.volume);
}

export function describeShortage(
  stop: ConditionalOrder,
  closable: number,
  state: TradingState,
): FeedbackNotification {
  const advice = isBeingOpened(stop, state)
    ? '开仓委托全部成交前触发会被拒绝'
    : '触发时会被拒绝，请修改条件单';
  const action = changeToEarlierLots(stop, state);
  return {
    ...noticeOfStop(stop, '条件单可平不足', `当前只有 ${closable} 手可平，${advice}`),
    ...(action && { action }),
  };
}

/** What was today's position yesterday takes another offset to close. */
function changeToEarlierLots(order: ConditionalOrder, state: TradingState): FeedbackNotification['action'] {
  const { conditionalId, instrumentId, exchangeId, side, hedgeFlag, offset, volume } = order;
  const { earlier } = findClosableLots(state, instrumentId, side, hedgeFlag);
  if (offset !== 'CLOSETODAY' || !hasSplitClose(exchangeId) || earlier < volume) return undefined;
  return { label: '改为平昨', commands: [], changesStop: { conditionalId, offset: 'CLOSEYESTERDAY' } };
}
