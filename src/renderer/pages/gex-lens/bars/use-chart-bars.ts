import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import type { ChartFreq, ChartWindow } from '@/shared-core/calendar/chart-timeframes';
import type { SessionSymbolInfo } from '@/shared-core/calendar/symbol-window';
import { type RealtimeContextValue, useRealtimeContext } from '@/shared-realtime/realtime-context';
import { BarsFeed, type BarsRequest, type BarsServices } from '../../../shared/candles/loader/bars-feed';
import { loadWindow, seriesOf } from '../../../shared/candles/loader/month-bars';
import { ServiceQuotes } from '../../../shared/candles/loader/service-quotes';
import type { GexSymbol } from '../structure/gex-symbol';
import { windowStart } from './timeframes';

const servicesOf = (realtime: RealtimeContextValue): BarsServices => ({
  realtime,
  market: new ServiceQuotes(realtime),
  onLinked: realtime.onLinked,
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
  const [feed] = useState(() => new BarsFeed(servicesOf(realtime)));
  useEffect(() => feed.start(), [feed]);
  const request = useMemo((): BarsRequest => {
    const series = seriesOf(symbol, freq);
    const start = (info: SessionSymbolInfo | undefined, now: number) => windowStart(window, info, now);
    return { series, window, load: (since) => loadWindow(queries, series, start, since) };
  }, [queries, symbol, window, freq]);
  useEffect(() => {
    if (isActive) feed.show(request);
  }, [feed, isActive, request]);
  return { feed, state: useSyncExternalStore(feed.subscribe, feed.getState) };
}
