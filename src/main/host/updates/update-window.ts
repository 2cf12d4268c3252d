import type { UpdateStatus } from '@/bridge';
import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { HOUR_MS, MINUTE_MS, minuteOfDay, weekdayOf } from '@/shared-core/clock';

const MIDDAY_BREAK = { start: 11 * 60 + 32, end: 12 * 60 + 59 };

/** Whether a restart would disturb nobody: no market trades, and it is not the break between two sessions. */
export function isUpdateWindow(now = Date.now()): boolean {
  if (isTradeTime({ now, market: 'union', hasNightTrading: true })) return false;
  const weekday = weekdayOf(now);
  const minute = minuteOfDay(now);
  return weekday === 0 || weekday === 6 || minute < MIDDAY_BREAK.start || minute > MIDDAY_BREAK.end;
}

/** Up to the whole minute at which the answer changes; an hour when it stays the same that long. */
export function msUntilUpdateWindowChange(now = Date.now()): number {
  const open = isUpdateWindow(now);
  const nextMinute = Math.floor(now / MINUTE_MS) * MINUTE_MS + MINUTE_MS;
  for (let minute = nextMinute; minute <= now + HOUR_MS; minute += MINUTE_MS) {
    if (isUpdateWindow(minute) !== open) return minute - now;
  }
  return HOUR_MS;
}

/** What a forced release asks for at this moment. */
export function planForcedUpdateSync(state: {
  readonly forceUpdate: boolean;
  readonly status: UpdateStatus;
  readonly installInProgress: boolean;
  readonly wasInWindow: boolean;
  readonly inWindow: boolean;
}): { readonly publish: boolean; readonly install: boolean; readonly schedule: boolean } {
  if (!state.forceUpdate || state.installInProgress)
    return { publish: false, install: false, schedule: false };
  const install = state.inWindow && state.status === 'downloaded';
  return { publish: state.wasInWindow !== state.inWindow, install, schedule: !install };
}
