import { useState } from 'react';
import { toast } from '@/components/toast/toast';
import {
  resolveTimeRangePresetByDays,
  type TimeRange,
  type TimeWindow,
} from '@/shared-core/calendar/query-windows';
import { buildCalendarDateRangeWindow } from '@/strategy-core/trades/profit-series';
import {
  type DateBoundary,
  type DateRange,
  datesOf,
  daysBetween,
  isUsableRange,
  MAX_DATE_RANGE_DAYS,
  presetWindow,
} from './date-range';

interface Applied {
  /** None for a range of the user's own. */
  preset?: TimeRange;
  window: TimeWindow;
  dates: DateRange;
}

function applyPreset(preset: TimeRange): Applied {
  const window = presetWindow(preset);
  return { preset, window, dates: datesOf(window) };
}

/** The days that the dialog looks at, and those that the user is picking. */
export function useSimulatedRange() {
  const [applied, setApplied] = useState(() => applyPreset('7D'));
  const [draft, setDraft] = useState(applied.dates);
  const [boundary, setBoundary] = useState<DateBoundary>();

  const apply = (next: Applied) => {
    setApplied(next);
    setDraft(next.dates);
    setBoundary(undefined);
  };
  return {
    window: applied.window,
    chartTimeRange: applied.preset ?? resolveTimeRangePresetByDays(daysBetween(applied.dates)),
    controls: {
      selectedTimeRange: applied.preset,
      onTimeRangeChange: (preset: TimeRange) => apply(applyPreset(preset)),
      dateRange: applied.dates,
      draftDateRange: draft,
      onDraftDateRangeChange: setDraft,
      boundary,
      onBoundaryChange: setBoundary,
      onApplyDateRange(): void {
        if (isUsableRange(draft)) {
          apply({ window: buildCalendarDateRangeWindow(draft), dates: draft });
          return;
        }
        toast.warning('日期范围不可用', {
          description: `请选择未来日期之前、跨度不超过 ${MAX_DATE_RANGE_DAYS} 天的范围`,
        });
      },
    },
  };
}
