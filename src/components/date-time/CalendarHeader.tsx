import { ChevronDownIcon, ChevronLeftIcon, ChevronRightIcon, ChevronUpIcon } from 'lucide-react';
import type { DayPickerLocale } from 'react-day-picker';
import { Button } from '@/ui/Button';
import { getMonthName, monthOf } from './zoned-time';

/** What covers the days while another month or year is looked for. */
export type CalendarOverlay = 'month' | 'year';

type CalendarHeaderProps = {
  month: Date;
  overlay: CalendarOverlay | undefined;
  locale: Partial<DayPickerLocale> | undefined;
  labels: { previous: string; next: string; year: string; close: string };
  onOverlay: (overlay: CalendarOverlay | undefined) => void;
  onMonth: (month: Date) => void;
};

/** Names the month that is shown, and leads to others. */
export function CalendarHeader({ month, overlay, locale, labels, onOverlay, onMonth }: CalendarHeaderProps) {
  const isChinese = locale?.code === 'zh-CN';
  const titles = {
    year: `${month.getFullYear()}${isChinese ? '年' : ''}`,
    month: isChinese ? `${month.getMonth() + 1}月` : getMonthName(month.getMonth(), locale, 'wide'),
  };
  const turn = (step: -1 | 1) => onMonth(monthOf(month, month.getFullYear(), month.getMonth() + step));
  return (
    <div className="flex items-center">
      {(isChinese ? (['year', 'month'] as const) : (['month', 'year'] as const)).map((view) => (
        <Button
          key={view}
          variant="ghost"
          size="xs"
          className="px-1.5 font-semibold"
          onClick={() => onOverlay(overlay === view ? undefined : view)}
        >
          {titles[view]}
        </Button>
      ))}
      <Button
        variant="ghost"
        size="icon-mini"
        aria-label={overlay ? labels.close : labels.year}
        onClick={() => onOverlay(overlay ? undefined : 'year')}
      >
        {overlay ? <ChevronUpIcon /> : <ChevronDownIcon />}
      </Button>
      {!overlay && (
        <span className="ml-auto flex">
          <Button variant="ghost" size="icon-xs" aria-label={labels.previous} onClick={() => turn(-1)}>
            <ChevronLeftIcon />
          </Button>
          <Button variant="ghost" size="icon-xs" aria-label={labels.next} onClick={() => turn(1)}>
            <ChevronRightIcon />
          </Button>
        </span>
      )}
    </div>
  );
}
