import { useRef } from 'react';
import type { TimeRange } from '@/shared-core/calendar/query-windows';
import { Button } from '@/ui/Button';
import { Popover, PopoverAnchor, PopoverContent } from '@/ui/Popover';
import { TimeRangeButtons } from '../../../shared/market-parts/option-day/TimeRangeButtons';
import { DateRangeButton } from './DateRangeButton';
import { type DateBoundary, type DateRange, isSameRange } from './date-range';
import { RangeCalendar } from './RangeCalendar';

interface Props {
  /** None while a range of the user's own is shown. */
  selectedTimeRange: TimeRange | undefined;
  onTimeRangeChange: (range: TimeRange) => void;
  /** What is shown. */
  dateRange: DateRange;
  /** What the user is picking. */
  draftDateRange: DateRange;
  onDraftDateRangeChange: (range: DateRange) => void;
  /** The end whose calendar is open. */
  boundary: DateBoundary | undefined;
  onBoundaryChange: (boundary: DateBoundary | undefined) => void;
  onApplyDateRange: () => void;
}

/** Over which days a strategy is looked at. */
export function SimulatedProfitControls({ dateRange, draftDateRange: draft, boundary, ...props }: Props) {
  const row = useRef<HTMLDivElement>(null);
  const pressed = useRef<HTMLButtonElement>(null);
  const buttonOf = (which: DateBoundary, label: string, value: string) => (
    <DateRangeButton
      ref={boundary === which ? pressed : undefined}
      label={label}
      value={value}
      active={boundary === which}
      onClick={() => props.onBoundaryChange(which)}
    />
  );
  return (
    <Popover
      open={boundary !== undefined}
      onOpenChange={(isOpen) => !isOpen && props.onBoundaryChange(undefined)}
    >
      <PopoverAnchor asChild>
        <div ref={row} className="flex flex-wrap items-center gap-2">
          <TimeRangeButtons
            selectedTimeRange={props.selectedTimeRange}
            onTimeRangeChange={props.onTimeRangeChange}
          />
          {buttonOf('start', '开始日期', draft.startDate)}
          <span aria-hidden="true">→</span>
          {buttonOf('end', '结束日期', draft.endDate)}
          <Button
            size="xs"
            disabled={isSameRange(draft, dateRange) || draft.startDate > draft.endDate}
            onClick={props.onApplyDateRange}
          >
            应用范围
          </Button>
        </div>
      </PopoverAnchor>
      {boundary && (
        <PopoverContent
          className="w-fit"
          aria-label="选择日期"
          // The row's own buttons lead from one end to the other, or take the range over.
          onInteractOutside={(event) => {
            if (row.current?.contains(event.target as Node)) event.preventDefault();
          }}
          onCloseAutoFocus={(event) => {
            event.preventDefault();
            pressed.current?.focus();
          }}
        >
          <p className="mb-2 text-xs text-muted-foreground">
            选择{boundary === 'start' ? '开始' : '结束'}日期
          </p>
          <RangeCalendar
            key={boundary}
            range={draft}
            boundary={boundary}
            onChange={props.onDraftDateRangeChange}
          />
          <Button
            variant="ghost"
            size="xs"
            className="mt-2 w-full"
            onClick={() => props.onBoundaryChange(undefined)}
          >
            取消
          </Button>
        </PopoverContent>
      )}
    </Popover>
  );
}
