import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import type { ComponentProps } from 'react';
import { DayPicker } from 'react-day-picker';
import { buttonVariants } from './Button';
import { cn } from './cn';

export type CalendarProps = ComponentProps<typeof DayPicker>;

const monthButton = buttonVariants({ variant: 'ghost', size: 'icon-xs' });

function Chevron({ orientation }: { orientation?: string }) {
  return orientation === 'left' ? <ChevronLeftIcon /> : <ChevronRightIcon />;
}

/** A grid of days; the arrow keys go from day to day. */
export function Calendar({ className, classNames, showOutsideDays = true, ...props }: CalendarProps) {
  return (
    <DayPicker
      showOutsideDays={showOutsideDays}
      className={cn('w-fit select-none', className)}
      classNames={{
        months: 'relative flex gap-4',
        month: 'grid gap-2',
        nav: 'absolute inset-x-0 top-0 flex justify-between',
        button_previous: monthButton,
        button_next: monthButton,
        month_caption: 'flex h-7 items-center justify-center font-semibold',
        month_grid: 'border-collapse',
        weekday: 'h-7 w-8 text-2xs font-normal text-muted-foreground',
        day: 'group/day size-8 p-0 text-center',
        day_button: cn(
          'size-7.5 rounded-md transition-colors hover:bg-secondary disabled:pointer-events-none disabled:text-disabled',
          'group-data-today/day:font-semibold group-data-today/day:text-primary-ink',
          'group-data-outside/day:text-muted-foreground group-data-outside/day:opacity-60',
          'group-data-selected/day:bg-primary group-data-selected/day:font-semibold',
          'group-data-selected/day:text-primary-foreground group-data-selected/day:opacity-100',
        ),
        ...classNames,
      }}
      components={{ Chevron }}
      {...props}
    />
  );
}
