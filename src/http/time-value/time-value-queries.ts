import { queryOptions } from '@tanstack/react-query';
import { MINUTE_MS } from '@/shared-core/clock';
import { type TimeValueMetric, type TimeValueRange, timeValueApi } from './time-value-api';

const LONGEST_PAUSE_MS = 5 * MINUTE_MS;

/** The heat map asks again by itself; nothing else does. */
const OPTIONS = { retry: false, refetchOnReconnect: false, refetchOnWindowFocus: false } as const;

export const timeValueQueries = {
  /** Build it once for each view of the market: it asks less often after failures of its own. */
  heatmap(metric: TimeValueMetric, range: TimeValueRange) {
    let failures = 0;
    return queryOptions({
      ...OPTIONS,
      queryKey: ['time-value', 'heatmap', metric, range] as const,
      staleTime: MINUTE_MS,
      // What fell due while the window was hidden comes as soon as it is seen again.
      refetchOnWindowFocus: true,
      refetchInterval: () => Math.min(MINUTE_MS * 2 ** Math.min(failures, 3), LONGEST_PAUSE_MS),
      queryFn: async ({ signal }) => {
        try {
          const heatmap = await timeValueApi.heatmap(metric, range, signal);
          failures = 0;
          return heatmap;
        } catch (error) {
          if (!signal.aborted) failures++;
          throw error;
        }
      },
    });
  },
  /** A month as it stood in one snapshot. */
  detail: (series: string, range: TimeValueRange, snapshot: string) =>
    queryOptions({
      ...OPTIONS,
      queryKey: ['time-value', 'detail', series, range, snapshot] as const,
      staleTime: Number.POSITIVE_INFINITY,
      queryFn: ({ signal }) => timeValueApi.detail(series, range, snapshot, signal),
    }),
  strategyContracts: (series: string, snapshot: string) =>
    queryOptions({
      ...OPTIONS,
      queryKey: ['time-value', 'strategy-contracts', series, snapshot] as const,
      queryFn: ({ signal }) => timeValueApi.strategyContracts(series, snapshot, signal),
    }),
};
