import { DAY_MS, formatTime, wallClock } from '@/shared-core/clock';
import type { OptionSeries } from '@/strategy-core/instruments/option-series';

const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六'];

/** The present moment is known by the minute. */
const NOW_DAYS = 2 / 1440;

/** The day that a line shows, and how far off it is: 周三 3月15日 (8天). What comes within a day has its time. */
export function getLineLabel(
  { settlementDate, dte }: Pick<OptionSeries, 'settlementDate' | 'dte'>,
  daysLeft: number,
): string {
  const moment = Math.round(settlementDate.toMillis() - daysLeft * DAY_MS);
  const days = dte - daysLeft;
  const away = days < 1 ? formatTime(moment, 'HH:mm') : `${Math.floor(days)}天`;
  return `${daysLeft === 0 ? '到期日' : getDay(moment)} (${days < NOW_DAYS ? '当前' : away})`;
}

function getDay(moment: number): string {
  const { weekday, month, day } = wallClock(moment);
  return Number.isNaN(day) ? '' : `${WEEKDAYS[weekday]} ${month}月${day}日`;
}
