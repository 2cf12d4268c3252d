/*
 * Shows the trading desk's label with a dot that reflects the phase of the trading session.
 */
import { cn } from '@/ui/cn';
import { useCtpTradingSessionView } from '../../../shared/trading/provider/hooks';

/** Its dot beats while the trading account is logged in. */
export function TradingDeskLabel() {
  // Any other phase gives a grey, still dot. With reduced motion a ready session keeps its colour
  // but doesn't beat.
  const isReady = useCtpTradingSessionView().phase === 'ready';
  return (
    <span className="flex shrink-0 items-center gap-1.5 text-xs font-semibold text-warning">
      <span
        aria-hidden="true"
        className={cn(
          'size-1.5 rounded-full',
          isReady ? 'bg-warning motion-safe:animate-pulse' : 'bg-muted-foreground',
        )}
      />
      交易台
    </span>
  );
}
