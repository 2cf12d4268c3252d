import { isWaitingStop } from '@/ctp-trading/records/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { cn } from '@/ui/cn';
import { isUnlistedContract } from '../../order-tickets/unlisted-contract';
import { useCtpTradingState } from '../../trading/provider/hooks';

/** Those of contracts that trade no more wait in vain, with the app or without it. */
const countWaiting = (state: TradingState): number =>
  state.conditionalOrders.filter(
    (order) => isWaitingStop(order) && order.enabled && !isUnlistedContract(order.instrumentId, state),
  ).length;

/** The gateway watches them as long as their account is logged in, and no longer than the app runs. */
export function WaitingStopOrders({ className }: { className?: string }) {
  const count = useCtpTradingState(countWaiting);
  if (count === 0) return null;
  return (
    <span className={cn('text-xs font-medium text-warning', className)}>
      {count} 个等待中的条件单在退出后不再监控，到价也不会触发。
    </span>
  );
}
