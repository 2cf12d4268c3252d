import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { historyQueries } from '@/http/charts/history-queries';
import { addDays, type Moment, SECOND_MS, startOfDay } from '@/shared-core/clock';
import { mapAtmvHistoryToPoints, mapTushareOhlcToKlineCandles } from '@/shared-core/series/history-bars';

/** Longer than any contract is listed. */
const LISTED_DAYS = 730;

/** To the end of the day, so that it is the same request all day. */
export function buildDailyKlineQueryRange(now: Moment = Date.now()): { from: number; to: number } {
  const today = startOfDay(now);
  return { from: addDays(today, -LISTED_DAYS) / SECOND_MS, to: addDays(today, 1) / SECOND_MS };
}

/** The days of one contract since it was listed, and the volatility at the money of each. */
export function useKlinePanelData(productUnd: string, exp: string) {
  const enabled = productUnd !== '' && exp !== '';
  const { from, to } = buildDailyKlineQueryRange();
  const request = { ticker: enabled ? productUnd + exp : '', resolution: '1D', from, to };
  const kline = useQuery({ ...historyQueries.klineHistory(request), enabled });
  const atmv = useQuery({ ...historyQueries.atmvHistory(request), enabled });
  const rows = kline.data?.data;
  const points = atmv.data?.data;
  return {
    data: useMemo(() => mapTushareOhlcToKlineCandles(rows), [rows]),
    atmvData: useMemo(() => mapAtmvHistoryToPoints(points), [points]),
    isLoading: kline.isLoading || atmv.isLoading,
    /** The prices could not be loaded: no sign that there are none. */
    isError: kline.isError,
    retry: kline.refetch,
    empty: !enabled,
  };
}
