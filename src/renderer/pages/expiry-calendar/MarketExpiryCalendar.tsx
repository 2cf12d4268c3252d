import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { useState } from 'react';
import { formatTime, TIME_FORMATS, wallClock } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { ExpiryChip, isSingleVariety } from './ExpiryChip';
import {
  buildMonthGrid,
  type DayCell,
  type ExpiryCalendarData,
  type ExpiryCalendarItem,
  startOfMonth,
} from './expiry-days';

const WEEK_DAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六'];
const NO_DATA: ExpiryCalendarData = new Map();
const NO_ITEMS: readonly ExpiryCalendarItem[] = [];

interface Props {
  calendarData?: ExpiryCalendarData;
  exchangeOptions?: readonly { value: string; label: string }[];
  /** A day to mark, 2026-03-25. */
  selectedDate?: string;
  onDayClick?: (day: string, items: readonly ExpiryCalendarItem[]) => void;
}

/** What expires on the days of a month, from the present one on. */
export function MarketExpiryCalendar({
  calendarData = NO_DATA,
  exchangeOptions = [],
  selectedDate,
  onDayClick,
}: Props) {
  const now = Date.now();
  const [cursor, setCursor] = useState(() => startOfMonth(now));
  const cells = buildMonthGrid(cursor);
  const { year, month } = wallClock(cursor);
  const isFirst = cursor <= startOfMonth(now);

  const labelOf = (item: ExpiryCalendarItem) =>
    isSingleVariety(item)
      ? item.products[0]?.product_alias
      : (exchangeOptions.find(({ value }) => value === item.exchange)?.label ?? item.exchange);
  const drawDay = ({ key, date, currentMonth }: DayCell, place: number) => {
    if (!currentMonth) return <div key={key} />;
    const items = calendarData.get(key) ?? NO_ITEMS;
    const isClickable = onDayClick !== undefined && items.length > 0;
    const className = cn(
      'flex min-h-20 min-w-0 flex-col items-stretch gap-0.5 p-1.5 text-left',
      place % 7 < 6 && 'border-r',
      place < cells.length - 7 && 'border-b',
      place % 7 > 0 && !cells[place - 1]?.currentMonth && 'border-l',
      place >= 7 && !cells[place - 7]?.currentMonth && 'border-t',
      selectedDate?.replaceAll('-', '') === key && 'inset-ring-2 inset-ring-ring',
      isClickable && 'hover:bg-accent',
    );
    const content = (
      <>
        <span
          className={cn(
            'flex size-5 items-center justify-center rounded-full',
            key === formatTime(now, 'YYYYMMDD') && 'bg-foreground text-background',
          )}
        >
          {wallClock(date).day}
        </span>
        {items.map((item) => (
          <ExpiryChip key={item.exchange} item={item} label={labelOf(item)} />
        ))}
      </>
    );
    if (!isClickable) {
      return (
        <div key={key} className={className}>
          {content}
        </div>
      );
    }
    return (
      <button
        key={key}
        type="button"
        className={className}
        onClick={() => onDayClick(formatTime(date, TIME_FORMATS.DAY), items)}
      >
        {content}
      </button>
    );
  };

  return (
    <div className="flex min-h-0 flex-col gap-3">
      <div className="flex items-center gap-3 pr-8">
        <h2 className="text-base font-semibold">期权到期日历</h2>
        <span className="text-sm text-muted-foreground">{`${year}年${month}月`}</span>
        <span className="ml-auto flex gap-1">
          <Button
            variant="outline"
            size="icon-xs"
            aria-label="上一月"
            disabled={isFirst}
            onClick={() => setCursor(startOfMonth(cursor, -1))}
          >
            <ChevronLeftIcon />
          </Button>
          <Button
            variant="outline"
            size="icon-xs"
            aria-label="下一月"
            onClick={() => setCursor(startOfMonth(cursor, 1))}
          >
            <ChevronRightIcon />
          </Button>
        </span>
      </div>
      <div className="grid grid-cols-7 text-center text-muted-foreground">
        {WEEK_DAYS.map((day) => (
          <span key={day}>{day}</span>
        ))}
      </div>
      <div className="grid min-h-0 grid-cols-7 overflow-y-auto rounded-lg border">{cells.map(drawDay)}</div>
    </div>
  );
}
