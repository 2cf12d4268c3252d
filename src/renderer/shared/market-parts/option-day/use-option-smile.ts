import { useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { createVolatilityCharts } from '../smile/smile-charts';
import { useVolatilityData } from '../smile/use-volatility-data';
import type { OptionSeriesRef } from '../smile-card/open-interest-click';
import { highlightOptionOnVolChart } from './highlight-option';

/** The smile of an option's month with that option marked; null when the month has none. */
export function useOptionSmile({ exp, right, strike }: OptionSeriesRef, profile: ProductProfile) {
  const { volatilityData, isError, refetch } = useVolatilityData(profile.productUnd, {
    autoRefresh: true,
    onlyRefreshInTradeTime: true,
  });
  const chart = useMemo(() => {
    if (!volatilityData) return undefined;
    const month = volatilityData[exp];
    const [smile] = month ? createVolatilityCharts({ [exp]: month }, SIMPLE) : [];
    return smile ? highlightOptionOnVolChart(smile, { right, strike }) : null;
  }, [volatilityData, exp, right, strike]);
  return { chart, isError, refetch };
}

const SIMPLE = { chartType: 'simple' } as const;
