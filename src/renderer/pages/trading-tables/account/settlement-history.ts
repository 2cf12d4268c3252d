import type { SettlementHistoryResult } from '@/ctp-trading/requests/session';
import { addDays, formatTime, type Moment, TIME_FORMATS, weekdayOf } from '@/shared-core/clock';

/** The last weekday before this one; holidays have no statement, and the counter says so. */
export function getPreviousTradingDay(now: Moment): string {
  let day = addDays(now, -1);
  while (weekdayOf(day) === 0 || weekdayOf(day) === 6) day = addDays(day, -1);
  return formatTime(day, TIME_FORMATS.DAY);
}

/** The gateway and the main process speak English here. */
export function settlementErrorText({ errorMessage }: Pick<SettlementHistoryResult, 'errorMessage'>): string {
  const message = errorMessage.toLowerCase();
  if (message.includes('settlement not found')) {
    return '该交易日未查询到结算单（柜台未返回数据）。请确认该交易日有交易结算记录，或稍后重试。';
  }
  if (message.includes('timed out')) return '查询超时，请稍后重试。';
  return errorMessage || '查询结算单失败';
}
