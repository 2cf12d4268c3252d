import { countWatchedStops, stopsEndWithApp } from '@/ctp-trading/orders/count-watched-stops';
import { cn } from '@/ui/cn';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';

/** The gateway watches them as long as their account is logged in, and no longer than the app runs. */
export function WaitingStopOrders({ className }: { className?: string }) {
  const count = useCtpTradingState(countWatchedStops);
  if (count === 0) return null;
  return <span className={cn('text-xs font-medium text-warning', className)}>{stopsEndWithApp(count)}</span>;
}
