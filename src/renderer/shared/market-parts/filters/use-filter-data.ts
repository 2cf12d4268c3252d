import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { referenceQueries } from '@/http/reference/reference-queries';
import { type FilterOption, prependAllFilterOption } from '@/shared-core/products/filter-options';

const NO_OPTIONS: FilterOption[] = [];

interface FilterDataOptions {
  type: 'sector' | 'exchange';
  includeAll?: boolean;
}

/** The choices of a filter. A failed request ends the loading too: "all" can be chosen without it. */
export function useFilterData({ type, includeAll = true }: FilterDataOptions) {
  const { data, isPending, failureCount } = useQuery(referenceQueries.filters());
  const listed = (type === 'sector' ? data?.sectorOptions : data?.exchangeOptions) ?? NO_OPTIONS;
  const options = useMemo(
    () => (includeAll ? prependAllFilterOption(type, listed) : listed),
    [type, includeAll, listed],
  );
  return { options, loading: isPending && failureCount === 0 };
}
