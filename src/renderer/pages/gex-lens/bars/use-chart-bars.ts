import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import type { ChartFreq, ChartWindow } from '@/shared-core/calendar/chart-timeframes';
import { type RealtimeContextValue, useRealtimeContext } from '@/shared-realtime/realtime-context';
import { ServiceQuotes } from '../../../shared/candles/loader/service-quotes';
import type { GexSymbol } from '../structure/gex-symbol';
import { BarsFeed, type BarsServices } from './bars-feed';
import { loadWindow, seriesOf } from './load-bars';

const servicesOf = (queries: QueryClient, realtime: RealtimeContextValue): BarsServices => ({
  realtime,
  market: new ServiceQuotes(realtime),
  onLinked: realtime.onLinked,
  load: ({ series, window }, since) => loadWindow(queries, series, window, since),
});

interface Options {
  symbol: GexSymbol;
  window: ChartWindow;
  freq: ChartFreq;
  /** Hidden, the page asks for nothing. */
  isActive: boolean;
}

/** The bars of the month's underlying. Renders with every new bar, not with every price. */
export function useChartBars({ symbol, window, freq, isActive }: Options) {
  const queries = useQueryClient();
  const realtime = useRealtimeContext();
  const [feed] = useState(() => new BarsFeed(servicesOf(queries, realtime)));
  useEffect(() => feed.start(), [feed]);
  const request = useMemo(() => ({ series: seriesOf(symbol, freq), window }), [symbol, window, freq]);
  useEffect(() => {
    if (isActive) feed.show(request);
  }, [feed, isActive, request]);
  return { feed, state: useSyncExternalStore(feed.subscribe, feed.getState) };
}
