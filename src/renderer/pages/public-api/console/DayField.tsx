import { CalendarIcon } from 'lucide-react';
import { useState } from 'react';
import { zhCN } from 'react-day-picker/locale';
import { formatDay, parseDay } from '@/components/date-time/calendar-day';
import { Button } from '@/ui/Button';
import { Calendar } from '@/ui/Calendar';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';

interface Props {
  label: string;
  day: string;
  first?: string;
  last: string;
  onChange: (day: string) => void;
}

/** Picks one day, from the first to the last. */
export function DayField({ label, day, first, last, onChange }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const outside = [{ after: parseDay(last) }, ...(first ? [{ before: parseDay(first) }] : [])];
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger asChild>
        <Button variant="outline" size="sm" aria-label={`${label} ${day}`} className="tabular-nums">
          <CalendarIcon />
          {day}
        </Button>
      </PopoverTrigger>
      <PopoverContent className="console-accent w-auto">
        <Calendar
          autoFocus
          mode="single"
          required
          locale={zhCN}
          defaultMonth={parseDay(day)}
          selected={parseDay(day)}
          disabled={outside}
          onSelect={(date: Date) => {
            onChange(formatDay(date));
            setIsOpen(false);
          }}
        />
      </PopoverContent>
    </Popover>
  );
}
