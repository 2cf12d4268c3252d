import { useEffect, useState } from 'react';
import { formatTime, HOUR_MS, timeOfDay } from '@/shared-core/clock';
import { onTradingDayStart } from '../../../shared/market-parts/refresh/trading-day-start';

const NOON = 12 * HOUR_MS;

/** Another text whenever a trading day of the product has begun: in the evening, or in the morning without a night session. */
export function useTradingDayStart(hasNightTrading: boolean): string {
  const [startedOn, setStartedOn] = useState('');
  useEffect(
    () =>
      onTradingDayStart(() => {
        const now = Date.now();
        if (timeOfDay(now) > NOON === hasNightTrading) setStartedOn(formatTime(now, 'YYYY-MM-DD'));
      }),
    [hasNightTrading],
  );
  return startedOn;
}
