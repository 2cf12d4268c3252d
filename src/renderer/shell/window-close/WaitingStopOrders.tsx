import { isWaitingStop } from '@/ctp-trading/records/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { useCtpTradingState } from '../../trading/provider/hooks';

const countWaiting = ({ conditionalOrders }: TradingState): number =>
  conditionalOrders.filter((order) => isWaitingStop(order) && order.enabled).length;

/** The gateway that watches them ends with the app. */
export function WaitingStopOrders() {
  const count = useCtpTradingState(countWaiting);
  if (count === 0) return null;
  return (
    <span className="text-xs font-medium text-warning">
      {count} 个等待中的条件单在退出后不再监控，到价也不会触发。
    </span>
  );
}
