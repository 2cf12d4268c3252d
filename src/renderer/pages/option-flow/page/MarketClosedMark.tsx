/*
 * Shows a label while it is not trading time and nothing otherwise.
 */
import { useSyncExternalStore } from 'react';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { cn } from '@/ui/cn';
import { everySecond } from '../../../ground/window/second-hand';
import { CLOSED_TONE, ClosedLabel } from '../../../shared/market-parts/refresh/ClosedLabel';

/** Why nothing new comes. */
export function MarketClosedMark() {
  // The snapshot is a boolean, so a tick renders the mark anew only when trading has begun or
  // ended since the last one.
  const isTrading = useSyncExternalStore(everySecond, () => isTradeTime(Date.now()));
  return (
    !isTrading && (
      <span
        title="开市后继续推送新异动"
        className={cn('flex h-7 items-center gap-1.5 rounded-full border px-2.5', CLOSED_TONE)}
      >
        <ClosedLabel />
      </span>
    )
  );
}
