import { DAY_MS, wallClock } from '@/shared-core/clock';
import type { OptionSeries } from '@/strategy-core/instruments/option-series';

const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六'];

/** The present moment is known by the minute. */
const NOW_DAYS = 2 / 1440;

/** The day that a line shows, and how far off it is: 周三 3月15日 (8天). */
export function getLineLabel(series: Pick<OptionSeries, 'settlementDate' | 'dte'>, daysLeft: number): string {
  const away =
    series.dte - daysLeft < NOW_DAYS ? '当前' : `${Math.max(0, Math.floor(series.dte - daysLeft))}天`;
  return `${daysLeft === 0 ? '到期日' : getDay(series, daysLeft)} (${away})`;
}

function getDay({ settlementDate }: Pick<OptionSeries, 'settlementDate'>, daysLeft: number): string {
  const { weekday, month, day } = wallClock(settlementDate.toMillis() - daysLeft * DAY_MS);
  return Number.isNaN(day) ? '' : `${WEEKDAYS[weekday]} ${month}月${day}日`;
}
