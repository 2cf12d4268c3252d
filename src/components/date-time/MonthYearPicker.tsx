import { type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import type { DayPickerLocale } from 'react-day-picker';
import { cn } from '@/ui/cn';
import { type Bounds, getMonthName, getYears, isMonthOutside, monthOf, moveToYear } from './zoned-time';

type MonthYearPickerProps = {
  view: 'month' | 'year';
  shownMonth: Date;
  bounds: Bounds;
  locale: Partial<DayPickerLocale> | undefined;
  labels: { year: string; month: string };
  onYear: (month: Date) => void;
  onMonth: (month: Date) => void;
};

type Choice = {
  key: number;
  label: string | number;
  chosen: boolean;
  disabled?: boolean;
  choose: () => void;
};

/** The months of a year, or the years, over the calendar. */
export function MonthYearPicker({
  view,
  shownMonth,
  bounds,
  locale,
  labels,
  onYear,
  onMonth,
}: MonthYearPickerProps) {
  const list = useRef<HTMLFieldSetElement>(null);
  const year = shownMonth.getFullYear();

  useLayoutEffect(() => {
    const chosen = list.current?.querySelector<HTMLElement>('[aria-pressed="true"]');
    if (!list.current || !chosen) return;
    list.current.scrollTop = chosen.offsetTop - (list.current.clientHeight - chosen.offsetHeight) / 2;
    chosen.focus({ preventScroll: true });
  }, []);

  const years = (): Choice[] =>
    getYears(bounds).map((key) => ({
      key,
      label: key,
      chosen: key === year,
      choose: () => onYear(moveToYear(shownMonth, key, bounds)),
    }));
  const months = (): Choice[] =>
    Array.from({ length: 12 }, (_, key) => ({
      key,
      label: getMonthName(key, locale, 'abbreviated'),
      chosen: key === shownMonth.getMonth(),
      disabled: isMonthOutside(year, key, bounds),
      choose: () => onMonth(monthOf(shownMonth, year, key)),
    }));

  const columns = view === 'year' ? 4 : 3;
  const press = (event: KeyboardEvent<HTMLElement>) => {
    const step = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -columns, ArrowDown: columns }[event.key];
    if (!step) return;
    event.preventDefault();
    const choices = [...event.currentTarget.children];
    const target = choices[choices.indexOf(event.target as Element) + step];
    if (target instanceof HTMLElement) target.focus();
  };

  return (
    <fieldset
      ref={list}
      aria-label={view === 'year' ? labels.year : labels.month}
      onKeyDown={press}
      className={cn(
        'absolute inset-0 z-10 grid gap-1 overflow-y-auto bg-popover',
        view === 'year' ? 'auto-rows-[2rem] grid-cols-4' : 'grid-cols-3',
      )}
    >
      {(view === 'year' ? years() : months()).map(({ key, label, chosen, disabled, choose }) => (
        <button
          key={key}
          type="button"
          aria-pressed={chosen}
          tabIndex={chosen ? 0 : -1}
          disabled={disabled}
          onClick={choose}
          className={cn(
            'rounded-md transition-colors hover:bg-secondary disabled:pointer-events-none disabled:text-disabled',
            chosen && 'bg-primary font-semibold text-primary-foreground hover:bg-primary',
          )}
        >
          {label}
        </button>
      ))}
    </fieldset>
  );
}
