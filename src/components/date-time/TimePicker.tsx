import { CheckIcon, ChevronDownIcon, ClockIcon } from 'lucide-react';
import { type KeyboardEvent, useId, useLayoutEffect, useRef } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { type Bounds, buildTime, clampTime, formatTime, getTimeEntries, type TimePart } from './zoned-time';

export type ShownTimeParts = { hour?: boolean; minute?: boolean; second?: boolean };

type TimePickerProps = {
  date: Date;
  onChange: (date: Date) => void;
  use12HourFormat: boolean;
  bounds: Bounds;
  timePicker?: ShownTimeParts;
  isChinese: boolean;
};

const NAMES: Record<TimePart, [chinese: string, english: string]> = {
  hour: ['时', 'Hour'],
  minute: ['分', 'Minute'],
  second: ['秒', 'Second'],
  half: ['上午或下午', 'AM or PM'],
};

type TimeColumnProps = Omit<TimePickerProps, 'timePicker'> & { part: TimePart };

/** One scrolling list of hours, minutes, seconds or halves of the day. */
function TimeColumn({ part, date, onChange, use12HourFormat, bounds, isChinese }: TimeColumnProps) {
  const list = useRef<HTMLDivElement>(null);
  const id = useId();
  const entries = getTimeEntries(date, part, use12HourFormat, bounds);
  const current = entries.findIndex(({ isCurrent }) => isCurrent);

  const scrollToCurrent = (behavior: ScrollBehavior) => {
    const entry = list.current?.children[current];
    if (entry instanceof HTMLElement) list.current?.scrollTo({ top: entry.offsetTop, behavior });
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the list opens
  useLayoutEffect(() => scrollToCurrent('instant'), []);

  const choose = (value: number) =>
    onChange(clampTime(buildTime(date, part, value, use12HourFormat), bounds));
  const press = (event: KeyboardEvent) => {
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key];
    if (!step) return;
    event.preventDefault();
    const entry = entries[current + step];
    if (!entry || entry.disabled) return;
    choose(entry.value);
    const next = list.current?.children[current + step];
    if (next instanceof HTMLElement) list.current?.scrollTo({ top: next.offsetTop });
  };

  return (
    <div
      ref={list}
      role="listbox"
      tabIndex={0}
      aria-label={NAMES[part][isChinese ? 0 : 1]}
      aria-activedescendant={current < 0 ? undefined : `${id}-${current}`}
      onKeyDown={press}
      className="relative h-48 w-16 overflow-y-auto rounded-sm [scrollbar-width:none] after:block after:h-41"
    >
      {entries.map(({ value, label, isCurrent, disabled }, index) => (
        // biome-ignore lint/a11y/useKeyWithClickEvents: the list answers the keys
        // biome-ignore lint/a11y/useFocusableInteractive: the list has the focus
        <div
          key={value}
          id={`${id}-${index}`}
          role="option"
          aria-selected={isCurrent}
          aria-disabled={disabled}
          onClick={() => !disabled && choose(value)}
          className={cn(
            'flex h-7 items-center justify-between rounded-sm px-2',
            disabled ? 'text-disabled' : 'cursor-pointer hover:bg-secondary',
            isCurrent && 'font-semibold text-primary-ink',
          )}
        >
          {label}
          {isCurrent && <CheckIcon aria-hidden="true" className="size-3.5" />}
        </div>
      ))}
    </div>
  );
}

export function TimePicker({ timePicker = {}, ...props }: TimePickerProps) {
  const { date, use12HourFormat, isChinese } = props;
  const parts = (['hour', 'minute', 'second'] as const).filter((part) => timePicker[part] !== false);
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button
          variant="outline"
          size="sm"
          className="w-full justify-start font-normal"
          aria-label={`${isChinese ? '时间' : 'Time'} ${formatTime(date, use12HourFormat, timePicker)}`}
        >
          <ClockIcon className="size-3.5 text-muted-foreground" />
          {formatTime(date, use12HourFormat, timePicker)}
          <ChevronDownIcon className="ml-auto size-3.5 text-muted-foreground" />
        </Button>
      </PopoverTrigger>
      <PopoverContent side="top" align="start" className="flex w-auto gap-1 p-1">
        {parts.map((part) => (
          <TimeColumn key={part} part={part} {...props} />
        ))}
        {use12HourFormat && <TimeColumn part="half" {...props} />}
      </PopoverContent>
    </Popover>
  );
}
