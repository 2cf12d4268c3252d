import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useMemo } from 'react';
import { useStore } from 'zustand';
import { useLastAnswer } from '@/components/query-state/use-last-answer';
import { DATA_SOURCES } from '@/http/live/live-contract';
import { marketKeys } from '@/http/market/market-keys';
import { marketQueries } from '@/http/market/market-queries';
import { SECOND_MS } from '@/shared-core/clock';
import { useRealtimeContext } from '@/shared-realtime/realtime-context';
import { useSubscribe } from '@/shared-realtime/use-subscribe';
import { createWatchlistProductSet } from '../../../shared/market-parts/filters/market-filter';
import { filterMarketRows, type TabFilters } from './filter-rows';
import { marketDataStore, receiveMarketRecord, replaceMarketData } from './live-market';
import { onMarketSilence, onQuarterHour } from './market-hours';

/** The products of the market page, live. */
export function useTarvikMarketData(filters: TabFilters, watchlistItems: readonly { symbol: string }[]) {
  // A cached list shows at once, and is asked for anew: after the close no live figure would correct it.
  const query = useQuery({
    ...marketQueries.ctamapAll({ add_overseas: filters.showOverseas }),
    staleTime: 5 * SECOND_MS,
    // Figures that go on live would else be called old until the next quarter of an hour.
    refetchInterval: ({ state }) => state.status === 'error' && 30 * SECOND_MS,
  });
  // The switch for markets abroad is sent along: those at home stay when it fails.
  const list = useLastAnswer(query);
  const { data } = list;
  useLayoutEffect(() => {
    if (data) replaceMarketData(data);
  }, [data]);
  const rows = useStore(marketDataStore, (market) => market.rows);

  useSubscribe({ source: DATA_SOURCES.CTAMAP, enabled: data !== undefined, onData: receiveMarketRecord });
  const client = useQueryClient();
  const { onLinked } = useRealtimeContext();
  useEffect(() => {
    // A request under way goes on: cut off every half minute, one that hangs would never count as failed.
    const askAnew = (queryKey: readonly unknown[]) =>
      void client.invalidateQueries({ queryKey }, { cancelRefetch: false });
    const askForList = () => askAnew(marketKeys.ctamapAll());
    // The first connection comes while the page is being built, right after the list.
    const askForOlderList = () =>
      void client.refetchQueries({ queryKey: marketKeys.ctamapAll(), stale: true });
    const stops = [
      onQuarterHour(() => {
        askForList();
        askAnew(marketKeys.priceVolatilityPreview([]).slice(0, 2));
      }),
      onMarketSilence(askForList),
      onLinked(askForOlderList),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }, [client, onLinked]);

  const watched = useMemo(() => createWatchlistProductSet(watchlistItems), [watchlistItems]);
  const filteredData = useMemo(
    () => filterMarketRows(rows ?? [], filters, watched),
    [rows, filters, watched],
  );
  return { query, list, rows, filteredData };
}
