import { useMemo } from 'react';
import { type OiSummary, selectSummary } from '../data/market-summary';
import { useOiViewContext } from '../view-context';

/** Over all products, also those that the user has hidden. */
export function useOiMarketSummary(): OiSummary | null {
  const { allRows } = useOiViewContext();
  return useMemo(() => (allRows.length > 0 ? selectSummary(allRows) : null), [allRows]);
}
