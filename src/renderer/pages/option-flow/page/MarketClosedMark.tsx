import { useSyncExternalStore } from 'react';
import { Badge } from '@/components/Badge';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { everySecond } from '../../../ground/window/second-hand';

/** Why nothing new comes. */
export function MarketClosedMark() {
  const isTrading = useSyncExternalStore(everySecond, () => isTradeTime(Date.now()));
  return (
    !isTrading && (
      <Badge variant="secondary" title="开市后继续推送新异动">
        休市
      </Badge>
    )
  );
}
