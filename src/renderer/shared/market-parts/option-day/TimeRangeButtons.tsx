import { PillTabs } from '@/components/navigation/PillTabs';
import { TIME_RANGE_PRESETS, type TimeRange } from '@/shared-core/calendar/query-windows';

interface Props {
  /** None while another stretch of time is shown. */
  selectedTimeRange: TimeRange | undefined;
  onTimeRangeChange: (range: TimeRange) => void;
  disabled?: boolean;
}

export const TimeRangeButtons = ({ selectedTimeRange, onTimeRangeChange, disabled = false }: Props) => (
  <PillTabs
    items={TIME_RANGE_PRESETS.map((key) => ({ key, label: key, disabled }))}
    activeKey={selectedTimeRange}
    onChange={onTimeRangeChange}
  />
);
