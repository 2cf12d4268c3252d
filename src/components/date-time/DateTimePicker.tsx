import { CalendarIcon, XIcon } from 'lucide-react';
import { type ReactElement, useRef, useState } from 'react';
import type { Matcher } from 'react-day-picker';
import { Button } from '@/ui/Button';
import { Calendar, type CalendarProps } from '@/ui/Calendar';
import { cn } from '@/ui/cn';
import { Popover, PopoverAnchor, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { fieldSurface } from '@/ui/surface';
import { CalendarHeader, type CalendarOverlay } from './CalendarHeader';
import { MonthYearPicker } from './MonthYearPicker';
import { type ShownTimeParts, TimePicker } from './TimePicker';
import { formatTime, getMonthName, inZone, isSameDay, monthOf, pickDay } from './zoned-time';

type DateTimeTriggerProps = {
  /** The date to show. */
  value: Date | undefined;
  open: boolean;
  timezone: string | undefined;
  disabled: boolean;
  use12HourFormat: boolean;
  setOpen: (open: boolean) => void;
};

export type DateTimePickerProps = Pick<CalendarProps, 'locale' | 'weekStartsOn' | 'showOutsideDays'> & {
  value?: Date;
  /** Gets a new instant when the user confirms a choice, or nothing when the value is cleared. */
  onChange: (value: Date | undefined) => void;
  renderTrigger?: (props: DateTimeTriggerProps) => ReactElement;
  min?: Date;
  max?: Date;
  /** Where days and times are meant; the system's zone unless given. */
  timezone?: string;
  hideTime?: boolean;
  use12HourFormat?: boolean;
  disabled?: boolean;
  /** Days that cannot be picked although they lie within the bounds. */
  disabledDates?: Matcher | Matcher[];
  clearable?: boolean;
  /** With `hideTime`: a picked day counts at once. */
  autoApplyOnSelect?: boolean;
  classNames?: { trigger?: string };
  timePicker?: ShownTimeParts;
  modal?: boolean;
};

const TEXTS = {
  zh: {
    empty: '选择时间',
    done: '确定',
    zone: '时区:',
    previous: '上个月',
    next: '下个月',
    year: '选择年份',
    month: '选择月份',
    close: '返回日历',
  },
  en: {
    empty: 'Pick a date',
    done: 'Done',
    zone: 'Timezone:',
    previous: 'Previous month',
    next: 'Next month',
    year: 'Choose a year',
    month: 'Choose a month',
    close: 'Back to the calendar',
  },
} as const;

/** Chooses a day, or a day and a time of it. What the user tries out stays here until it is confirmed. */
export function DateTimePicker({
  value,
  onChange,
  renderTrigger,
  min: minInstant,
  max: maxInstant,
  timezone,
  hideTime = false,
  use12HourFormat = false,
  disabled = false,
  disabledDates = [],
  clearable = false,
  autoApplyOnSelect = false,
  classNames,
  timePicker,
  modal = false,
  locale,
  ...calendarProps
}: DateTimePickerProps) {
  const begin = () => {
    const date = inZone(value ?? new Date(), timezone);
    return { source: value?.getTime(), date, month: monthOf(date), overlay: undefined };
  };
  const trigger = useRef<HTMLButtonElement>(null);
  const [open, setOpenState] = useState(false);
  const [draft, setDraft] = useState<{
    source: number | undefined;
    date: Date;
    month: Date;
    overlay: CalendarOverlay | undefined;
  }>(begin);
  if (open && draft.source !== value?.getTime()) setDraft(begin());
  const { date, month, overlay } = draft;

  const setOpen = (next: boolean) => {
    if (next && disabled) return;
    if (next) setDraft(begin());
    setOpenState(next);
  };
  const change = (part: Partial<typeof draft>) => setDraft({ ...draft, ...part });
  const apply = (chosen: Date | undefined) => {
    onChange(chosen && new Date(chosen.getTime()));
    setOpenState(false);
  };

  const bounds = {
    min: minInstant && inZone(minInstant, timezone),
    max: maxInstant && inZone(maxInstant, timezone),
  };
  const autoApply = autoApplyOnSelect && hideTime;
  const pick = (day: Date) => {
    if (value && isSameDay(day, date)) return;
    const picked = pickDay(day, date, bounds);
    if (autoApply) apply(picked);
    else change({ date: picked });
  };

  const isChinese = locale?.code === 'zh-CN';
  const texts = TEXTS[isChinese ? 'zh' : 'en'];
  const shown = open ? date : value && inZone(value, timezone);
  const shownText = shown
    ? [
        `${getMonthName(shown.getMonth(), locale, hideTime ? 'wide' : 'abbreviated')} ${shown.getDate()},`,
        shown.getFullYear(),
        !hideTime && formatTime(shown, use12HourFormat),
      ]
        .filter(Boolean)
        .join(' ')
    : texts.empty;
  const canClear = clearable && value !== undefined;

  return (
    <Popover open={open} onOpenChange={setOpen} modal={modal}>
      {renderTrigger ? (
        <PopoverTrigger asChild>
          {renderTrigger({ value: shown, open, timezone, disabled, use12HourFormat, setOpen })}
        </PopoverTrigger>
      ) : (
        <PopoverAnchor className="relative inline-flex">
          <PopoverTrigger
            ref={trigger}
            disabled={disabled}
            className={cn(
              fieldSurface,
              'inline-flex h-8 w-full items-center gap-2 rounded-md px-2.5 whitespace-nowrap',
              !shown && 'text-muted-foreground',
              canClear && 'pr-8',
              classNames?.trigger,
            )}
          >
            <CalendarIcon aria-hidden="true" className="size-3.5 text-muted-foreground" />
            {shownText}
          </PopoverTrigger>
          {canClear && (
            <Button
              variant="ghost"
              size="icon-mini"
              aria-label="Clear date"
              disabled={disabled}
              onClick={() => {
                apply(undefined);
                trigger.current?.focus();
              }}
              className="absolute inset-y-0 right-1.5 my-auto text-muted-foreground"
            >
              <XIcon />
            </Button>
          )}
        </PopoverAnchor>
      )}
      <PopoverContent
        align="start"
        className="grid w-auto gap-2 p-2"
        onEscapeKeyDown={(event) => {
          if (!overlay) return;
          event.preventDefault();
          change({ overlay: undefined });
        }}
      >
        <CalendarHeader
          month={month}
          overlay={overlay}
          locale={locale}
          labels={texts}
          onOverlay={(next) => change({ overlay: next })}
          onMonth={(next) => change({ month: next })}
        />
        <div className="relative">
          <Calendar
            // A new grid takes the focus when what covered it has gone.
            key={String(overlay === undefined)}
            {...calendarProps}
            autoFocus
            hideNavigation
            mode="single"
            required
            timeZone={timezone}
            locale={locale}
            month={month}
            onMonthChange={(next) => change({ month: next })}
            selected={date}
            onSelect={pick}
            disabled={[
              ...(bounds.max ? [{ after: bounds.max }] : []),
              ...(bounds.min ? [{ before: bounds.min }] : []),
              ...[disabledDates].flat(),
            ]}
            classNames={{ month_caption: 'sr-only' }}
            className={cn(overlay && 'invisible')}
          />
          {overlay && (
            <MonthYearPicker
              key={overlay}
              view={overlay}
              shownMonth={month}
              bounds={bounds}
              locale={locale}
              labels={texts}
              onYear={(next) => change({ month: next, overlay: 'month' })}
              onMonth={(next) => change({ month: next, overlay: undefined })}
            />
          )}
        </div>
        {!hideTime && (
          <TimePicker
            date={date}
            onChange={(next) => change({ date: next })}
            use12HourFormat={use12HourFormat}
            bounds={bounds}
            timePicker={timePicker}
            isChinese={isChinese}
          />
        )}
        {(timezone || !autoApply) && (
          <div className="flex min-h-8 items-center justify-between gap-2 text-2xs text-muted-foreground">
            {timezone && `${texts.zone} ${timezone}`}
            {!autoApply && (
              <Button size="xs" className="ml-auto" onClick={() => apply(date)}>
                {texts.done}
              </Button>
            )}
          </div>
        )}
      </PopoverContent>
    </Popover>
  );
}
