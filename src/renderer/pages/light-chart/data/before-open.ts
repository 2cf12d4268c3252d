import { getNextSessionOpenTime } from '@/shared-core/calendar/next-session-open';
import { isNightSessionSuppressedForTradingDay } from '@/shared-core/calendar/night-sessions';
import { isPreMarketTime } from '@/shared-core/calendar/pre-market';
import { parseSessionConfig } from '@/shared-core/calendar/session-config';
import type { SessionSymbolInfo } from '@/shared-core/calendar/symbol-window';
import { MINUTE_MS, type Moment } from '@/shared-core/clock';

const NOTICE_MS = 3 * MINUTE_MS;

/** The last three minutes before the evening or the morning opens. On the eve of a holiday no evening does. */
export function isJustBeforeOpen({ session, session_holidays }: SessionSymbolInfo, now: Moment): boolean {
  if (!session) return false;
  const config = parseSessionConfig(session);
  const holidays = (session_holidays ?? '').split(',').filter(Boolean);
  const time = now.valueOf();
  const { nextOpen, type } = getNextSessionOpenTime(config, time);
  return (
    nextOpen !== null &&
    time > nextOpen - NOTICE_MS &&
    time < nextOpen &&
    isPreMarketTime(config, holidays, time) &&
    !(type === 'night' && isNightSessionSuppressedForTradingDay(time, config, new Set(holidays)))
  );
}
