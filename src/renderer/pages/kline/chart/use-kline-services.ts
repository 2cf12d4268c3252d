import { useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { tradingViewQueries } from '@/http/charts/trading-view-queries';
import { useRealtimeContext } from '@/shared-realtime/realtime-context';
import type { LiveFeedServices } from '../../../shared/candles/loader/live-feed';
import { loadHistory } from '../../../shared/candles/loader/load-history';
import { useCtpMarketDataBus } from '../../../shared/trading/provider/hooks';

/** Where a chart's bars come from: the service's history, then the exchange's quotes. */
export function useKlineServices(): LiveFeedServices {
  const market = useCtpMarketDataBus();
  const realtime = useRealtimeContext();
  const queries = useQueryClient();
  return useMemo(() => {
    const findSymbol = (ticker: string) => queries.fetchQuery(tradingViewQueries.symbol(ticker));
    return { market, realtime, load: (series) => loadHistory(series, findSymbol) };
  }, [market, realtime, queries]);
}
