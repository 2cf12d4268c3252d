import { getRangeDays, type TimeRange } from '@/shared-core/calendar/query-windows';
import { formatTimeSeriesXAxisLabel } from './series-formats';

const DAY_LENGTH = 'YYYY-MM-DD'.length;

/** The times of a chart, one beside the other. Over several days each day is named once, where it begins. */
export function describeTimeAxis(times: readonly string[], timeRange: TimeRange) {
  const dayAt = (index: number) => times[index]?.slice(0, DAY_LENGTH);
  const isOneDay = getRangeDays(timeRange) === 1;
  return {
    type: 'category',
    data: times,
    axisLabel: {
      formatter: (time: string) => formatTimeSeriesXAxisLabel(time, timeRange),
      hideOverlap: true,
      alignMinLabel: 'left',
      ...(isOneDay
        ? { showMinLabel: true, showMaxLabel: true, alignMaxLabel: 'right' }
        : { interval: (index: number) => dayAt(index) !== dayAt(index - 1) }),
    },
  };
}
