import { useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';
import type { PortfolioProfitRequest } from '@/http/trades/trade-keys';
import { type PortfolioProfitSeries, tradeQueries } from '@/http/trades/trade-queries';
import { useProductProfiles } from '../../../shared/products/product-runtime';
import { buildProfitSections } from './profit-sections';

/** What the trades would have made over a stretch of time; while another one loads, the last stays. */
export function usePortfolioProfitSections(request: PortfolioProfitRequest, enabled = true) {
  const profiles = useProductProfiles();
  const select = useCallback(
    (series: PortfolioProfitSeries) => buildProfitSections(series, profiles),
    [profiles],
  );
  return useQuery({ ...tradeQueries.portfolioProfitSeries(request), enabled, select });
}
