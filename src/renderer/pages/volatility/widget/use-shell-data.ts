import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { marketQueries } from '@/http/market/market-queries';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import { readVolatilityData } from '../../../shared/market-parts/smile/read-expiry-data';
import { createVolatilityCharts } from '../../../shared/market-parts/smile/smile-charts';
import { buildFutureDataByExpiry } from '../../../shared/market-parts/term-structure/futures-data';

/** A product's smiles, renewed while the market is open; with its futures by month where they are wanted. */
export function useShellData(productUnd: string, includeTermStructure: boolean) {
  const surface = useQuery({ ...volatilityQueries.surface(productUnd, true), enabled: productUnd !== '' });
  const futures = useQuery({
    ...marketQueries.futureTermStructure(productUnd, includeTermStructure),
    enabled: includeTermStructure && productUnd !== '',
  });
  const volatilityData = useMemo(() => readVolatilityData(surface.data), [surface.data]);
  const simpleCharts = useMemo(
    () => createVolatilityCharts(volatilityData, { chartType: 'simple' }),
    [volatilityData],
  );
  const termStructureInput = useMemo(
    () =>
      surface.data && futures.data
        ? { volatilityData, futureData: buildFutureDataByExpiry(futures.data) }
        : undefined,
    [surface.data, volatilityData, futures.data],
  );
  const asked = includeTermStructure ? [surface, futures] : [surface];
  return {
    surface,
    /** What stands there still, and could not be renewed. */
    outdated: asked.find((query) => query.isRefetchError),
    /** One for each month; empty without data. */
    simpleCharts,
    /** Undefined until both parts are there. */
    termStructureInput,
    isTermStructureLoading: futures.isLoading,
    isTermStructureError: futures.isError,
    retryTermStructure: futures.refetch,
  };
}
