import type { UpdateStatus } from '@/bridge';
import { isInSchedule, isTradeTime, type Schedule } from '@/shared-core/calendar/trade-time';
import { HOUR_MS, MINUTE_MS, minuteOfDay, weekdayOf } from '@/shared-core/clock';

/**
 * No market trades, and yet a restart comes amiss: exchanges take orders for the opening price from five minutes
 * before a session on, and whoever wants to send or cancel one has just logged in.
 */
const BUSY_PAUSES: Schedule = [
  { start: 8 * 60 + 50, end: 8 * 60 + 59 },
  { start: 11 * 60 + 32, end: 12 * 60 + 59 },
  { start: 20 * 60 + 50, end: 20 * 60 + 59 },
];

/** Whether a restart would disturb nobody: no market trades, or is about to. */
export function isUpdateWindow(now = Date.now()): boolean {
  if (isTradeTime({ now, market: 'union', hasNightTrading: true })) return false;
  const weekday = weekdayOf(now);
  return weekday === 0 || weekday === 6 || !isInSchedule(minuteOfDay(now), BUSY_PAUSES);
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
