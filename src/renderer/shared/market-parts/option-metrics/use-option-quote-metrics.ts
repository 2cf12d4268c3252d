import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { volatilityQueries } from '@/http/volatility/volatility-queries';
import { formatYYYYMM } from '@/shared-core/instruments/expiry';
import { readOptionIndicators } from '@/shared-core/series/light-chart-header';
import { type OptionMetrics, toOptionMetrics } from './option-metrics';

const NO_METRICS: OptionMetrics = {};

/** A month's volatilities and skew, for the header of a page. */
export function useOptionQuoteMetrics(
  productUnd: string | null | undefined,
  expiration: string | null | undefined,
  enabled = true,
) {
  const product = productUnd ?? '';
  const exp = formatYYYYMM(expiration);
  const isWanted = enabled && product !== '' && exp !== '';
  const { data, refetch, isPending } = useQuery({
    ...volatilityQueries.indicators(product, exp),
    enabled: isWanted,
  });
  const metrics = useMemo(() => {
    const fields = isWanted && data ? readOptionIndicators({ ...data }) : null;
    return fields ? toOptionMetrics(fields) : NO_METRICS;
  }, [isWanted, data]);
  return { metrics, refetch, isLoading: isWanted && isPending };
}
