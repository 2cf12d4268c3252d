import type { SessionRange } from './session-types';

export const NIGHT_SESSION_HOURS = { START: 21, END: 3 } as const;
export const DAY_SESSION_HOURS = { START: 9, END: 15 } as const;

export function isNightSession(hour: number): boolean {
  return hour >= NIGHT_SESSION_HOURS.START || hour <= NIGHT_SESSION_HOURS.END;
}

export function isDaySession(hour: number): boolean {
  return hour >= DAY_SESSION_HOURS.START && hour < DAY_SESSION_HOURS.END;
}

/** An hour at which a night session opens, as against one that it runs into after midnight. */
export function isNightOpenHour(hour: number): boolean {
  return hour >= NIGHT_SESSION_HOURS.START;
}

/** "0900" → "09:00" */
export function formatTimeToHHmm(timeStr: string): string {
  if (timeStr.length !== 4) throw new Error(`时间格式错误，期望 HHmm，实际为: ${timeStr}`);
  return `${timeStr.slice(0, 2)}:${timeStr.slice(2)}`;
}

export function parseHour(timeStr: string): number {
  if (timeStr.length < 2) throw new Error(`时间字符串长度不足，无法解析小时: ${timeStr}`);
  return Number.parseInt(timeStr.slice(0, 2), 10);
}

/** The service writes some end times one minute late (1016 for 10:15). */
export function fixTradingViewOffset(timeStr: string): string {
  if (timeStr.length !== 4) return timeStr;
  const minute = Number.parseInt(timeStr.slice(2), 10);
  if (!Number.isFinite(minute) || minute % 5 === 0) return timeStr;
  return timeStr.slice(0, 2) + String(minute - 1).padStart(2, '0');
}

/** "2100F2" → "2100": the mark only says how many days before the trading day the time lies. */
export function stripDayOffsetSuffix(timeStr: string): string {
  return timeStr.split('F', 1)[0] ?? '';
}

export function parseTimeRange(range: string): SessionRange {
  if (!range.includes('-')) throw new Error(`时间区间格式错误，期望 xxxx-yyyy，实际为: ${range}`);
  const [start = '', end = ''] = range.split('-');
  return {
    start: fixTradingViewOffset(stripDayOffsetSuffix(start)),
    end: fixTradingViewOffset(stripDayOffsetSuffix(end)),
  };
}
