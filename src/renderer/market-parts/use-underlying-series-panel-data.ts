import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { chartQueries } from '@/http/charts/charts-queries';
import { mapUnderlyingSeriesApiRowsToPanelData } from '@/shared-core/series/series-points';

/** The day of a month's underlying, and of its volatility at the money. Without a month there is nothing to load. */
export function useUnderlyingSeriesPanelData(productUnd: string, exp: string) {
  const enabled = productUnd !== '' && exp !== '';
  const { data: rows, isLoading } = useQuery({ ...chartQueries.underlyingSeries(productUnd, exp), enabled });
  return useMemo(() => {
    const { priceData, atmvData } = mapUnderlyingSeriesApiRowsToPanelData(enabled ? rows : undefined);
    return { data: priceData, atmvData, isLoading };
  }, [enabled, rows, isLoading]);
}
