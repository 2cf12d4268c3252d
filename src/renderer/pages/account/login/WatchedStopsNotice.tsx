import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';

/** The trading session of whoever was signed in last goes on here, and ends when somebody else comes in. */
export function WatchedStopsNotice() {
  const count = useCtpTradingState(countWatchedStops);
  if (count === 0) return null;
  return (
    <p role="status" className="mb-2.5 text-xs font-medium text-warning">
      {count} 个条件单仍在监控；换用其他账号登录后将停止监控，到价也不会触发。
    </p>
  );
}
