import { useCallback, useSyncExternalStore } from 'react';
import type { ChartImp } from '@/charts/candlestick/chart';

/** Whether a chart has too little room for something, as `test` tells from its sizes. */
export function useChartRoom(chart: ChartImp | null, test: (chart: ChartImp) => boolean): boolean {
  const subscribe = useCallback(
    (listener: () => void) => {
      chart?.subscribeAction('onLayout', listener);
      return () => chart?.unsubscribeAction('onLayout', listener);
    },
    [chart],
  );
  return useSyncExternalStore(subscribe, () => chart !== null && test(chart));
}
