import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { chartQueries } from '@/http/charts/charts-queries';
import { mapUnderlyingSeriesApiRowsToPanelData } from '@/shared-core/series/series-points';

/** The day of a month's underlying, and of its volatility at the money. Without a month there is nothing to load. */
export function useUnderlyingSeriesPanelData(productUnd: string, exp: string) {
  const enabled = productUnd !== '' && exp !== '';
  const query = useQuery({ ...chartQueries.underlyingSeries(productUnd, exp), enabled });
  const { data: rows, isLoading, refetch: retry } = query;
  const isError = query.isError && !rows;
  const outdatedSince = query.isError && rows ? query.dataUpdatedAt : null;
  return useMemo(() => {
    const { priceData, atmvData } = mapUnderlyingSeriesApiRowsToPanelData(enabled ? rows : undefined);
    return { data: priceData, atmvData, isLoading, isError, outdatedSince, retry };
  }, [enabled, rows, isLoading, isError, outdatedSince, retry]);
}
