import { MoonStarIcon } from 'lucide-react';
import { useSyncExternalStore } from 'react';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { everySecond } from '../../../ground/window/second-hand';

/** Why nothing new comes. */
export function MarketClosedMark() {
  const isTrading = useSyncExternalStore(everySecond, () => isTradeTime(Date.now()));
  return (
    !isTrading && (
      <span
        title="开市后继续推送新异动"
        className="flex h-7 items-center gap-1.5 rounded-full border bg-muted px-2.5 text-muted-foreground"
      >
        <MoonStarIcon aria-hidden="true" className="size-3.5" />
        休市
      </span>
    )
  );
}
