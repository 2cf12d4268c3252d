import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useLastAnswer } from '@/components/query-state/use-last-answer';
import { historyQueries } from '@/http/charts/history-queries';
import { liveWhileTrading } from '@/http/client/poll-while-trading';
import { REALTIME_REFETCH_INTERVAL, REALTIME_STALE_TIME } from '@/http/market/cache-lifetimes';
import { addDays, type Moment, SECOND_MS, startOfDay } from '@/shared-core/clock';
import { mapAtmvHistoryToPoints, mapTushareOhlcToKlineCandles } from '@/shared-core/series/history-bars';

/** Longer than any contract is listed. */
const LISTED_DAYS = 730;
/** In the last night before a long holiday the running trading day is the first one after it. */
const LONGEST_HOLIDAY_DAYS = 14;

/** Whole days, so that it is the same request all day. */
function buildDailyKlineQueryRange(now: Moment = Date.now()): { from: number; to: number } {
  const today = startOfDay(now);
  return {
    from: addDays(today, -LISTED_DAYS) / SECOND_MS,
    to: addDays(today, LONGEST_HOLIDAY_DAYS) / SECOND_MS,
  };
}

/** The last day is the running one. */
const UP_TO_NOW = {
  ...liveWhileTrading(REALTIME_REFETCH_INTERVAL),
  staleTime: REALTIME_STALE_TIME,
  refetchOnMount: true,
};

/** The days of one contract since it was listed, and the volatility at the money of each. For one contract only. */
export function useKlinePanelData(productUnd: string, exp: string) {
  const enabled = productUnd !== '' && exp !== '';
  const ticker = enabled ? productUnd + exp : '';
  const request = { ticker, resolution: '1D', ...buildDailyKlineQueryRange() };
  const options = { ...UP_TO_NOW, enabled };
  const kline = useQuery({ ...historyQueries.klineHistory(request), ...options });
  const atmv = useQuery({ ...historyQueries.atmvHistory(request), ...options });
  // At midnight the range moves on; the days stay until the same ones have come again.
  const days = useLastAnswer(kline);
  const volatilities = useLastAnswer(atmv);
  const rows = days.data?.data;
  const points = volatilities.data?.data;
  const outdated = [kline.isError && days, atmv.isError && volatilities].flatMap((answer) =>
    answer && answer.data !== undefined ? answer.dataUpdatedAt : [],
  );
  return {
    data: useMemo(() => mapTushareOhlcToKlineCandles(rows), [rows]),
    atmvData: useMemo(() => mapAtmvHistoryToPoints(points), [points]),
    // The prices don't wait for volatilities that fail to come.
    isLoading: (!rows && kline.isLoading) || (!points && atmv.isLoading && atmv.failureCount === 0),
    /** Why there are no prices. */
    error: days.data === undefined ? kline.error : null,
    /** The volatilities could not be loaded: no sign that there are none. */
    lacksAtmv: volatilities.data === undefined && atmv.isError,
    /** Set while the last refresh has failed. */
    outdatedSince: outdated.length > 0 ? Math.min(...outdated) : null,
    retry: () => void Promise.all([kline.refetch(), atmv.refetch()]),
    empty: !enabled,
  };
}
