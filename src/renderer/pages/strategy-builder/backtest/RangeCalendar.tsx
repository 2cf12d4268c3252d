import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { useState } from 'react';
import { zhCN } from 'react-day-picker/locale';
import { formatDay, parseDay } from '@/components/date-time/calendar-day';
import { Button } from '@/ui/Button';
import { Calendar } from '@/ui/Calendar';
import { cn } from '@/ui/cn';
import { type DateBoundary, type DateRange, selectableDays, today } from './date-range';

interface Props {
  range: DateRange;
  boundary: DateBoundary;
  onChange: (range: DateRange) => void;
}

const HIDDEN_CAPTION = { month_caption: 'hidden' };

/** Moves one end of a range. */
export function RangeCalendar({ range, boundary, onChange }: Props) {
  const field = boundary === 'start' ? 'startDate' : 'endDate';
  const active = parseDay(range[field]);
  const [month, setMonth] = useState(active);
  const turn = (step: -1 | 1) => setMonth(new Date(month.getFullYear(), month.getMonth() + step, 1));
  const [first, last] = selectableDays(range, boundary).map(parseDay);
  const [start, end] = [parseDay(range.startDate), parseDay(range.endDate)];
  return (
    <div className="grid gap-2">
      <div className="flex items-center">
        <span className="flex-1 font-semibold">
          {month.getFullYear()}年{month.getMonth() + 1}月
        </span>
        <Button variant="ghost" size="icon-xs" aria-label="上个月" onClick={() => turn(-1)}>
          <ChevronLeftIcon />
        </Button>
        <Button
          variant="ghost"
          size="icon-xs"
          aria-label="下个月"
          disabled={formatDay(month).slice(0, 7) >= today().slice(0, 7)}
          onClick={() => turn(1)}
        >
          <ChevronRightIcon />
        </Button>
      </div>
      <Calendar
        autoFocus
        mode="single"
        locale={zhCN}
        hideNavigation
        classNames={HIDDEN_CAPTION}
        month={month}
        onMonthChange={setMonth}
        today={parseDay(today())}
        selected={active}
        onSelect={(day: Date | undefined) => day && onChange({ ...range, [field]: formatDay(day) })}
        disabled={[{ before: first as Date }, { after: last as Date }]}
        modifiers={{ within: { after: start, before: end }, other: boundary === 'start' ? end : start }}
        modifiersClassNames={{
          within: cn('bg-primary/12'),
          other: cn('[&>button:not([aria-selected])]:bg-primary/25'),
        }}
      />
    </div>
  );
}
