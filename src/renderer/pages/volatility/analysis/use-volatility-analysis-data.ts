import { useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useRefreshControl } from '../../../shared/market-parts/refresh/use-refresh-control';
import { useVolatilityData } from '../../../shared/market-parts/smile/use-volatility-data';
import { buildFutureDataByExpiry } from '../../../shared/market-parts/term-structure/futures-data';
import { createVolatilityViewModel, getTimeLabels } from '../../../shared/market-parts/volatility-view-model';
import { usePastSmiles } from './use-past-smiles';

/** A product's smiles and term structures, renewed while the market is open. */
export function useVolatilityAnalysisData({ productUnd, symbolId, availableExpirations }: ProductProfile) {
  const { volatilityData, futureData, refetch, ...state } = useVolatilityData(productUnd);
  useRefreshControl({ autoStartImmediately: false, trackCountdown: false, onRefresh: () => refetch() });

  const yesterday = getTimeLabels(volatilityData ?? {}).priorDateValue;
  const { overlay, control: history } = usePastSmiles(symbolId, yesterday);
  const viewModel = useMemo(() => {
    if (!volatilityData || !futureData) return undefined;
    if (Object.keys(volatilityData).length === 0) return null;
    const futures = buildFutureDataByExpiry(futureData);
    return createVolatilityViewModel(volatilityData, futures, {
      historyOverlay: overlay,
      expirations: availableExpirations,
    });
  }, [volatilityData, futureData, overlay, availableExpirations]);
  return {
    ...state,
    /** Null for a product without any month. */
    viewModel,
    history,
    retry: () => void refetch(),
  };
}
