import { useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react';
import { toast } from '@/components/toast/toast';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { type RefreshOptions, RefreshSchedule } from './refresh-schedule';

type Options = Pick<RefreshOptions, 'onRefresh'> & Partial<RefreshOptions>;

/** Renders with every second of the countdown: use it in a small component, or without `trackCountdown`. */
export function useRefreshControl(given: Options) {
  const options: RefreshOptions = {
    interval: 30,
    cooldown: 30,
    checkTradingHours: () => isTradeTime(),
    autoStartImmediately: true,
    trackCountdown: true,
    onUnavailable: () => toast.info('休市中', { description: '当前为非交易时间，无法刷新' }),
    ...given,
  };
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });
  const [schedule] = useState(() => new RefreshSchedule(() => latest.current));
  useEffect(() => schedule.start(), [schedule]);
  const controlState = useSyncExternalStore(schedule.subscribe, schedule.getState);
  return { controlState, refresh: schedule.refresh, toggleAuto: schedule.toggleAuto };
}
