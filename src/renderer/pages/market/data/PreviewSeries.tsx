import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { createContext, type ReactNode, use, useDeferredValue, useMemo } from 'react';
import { marketQueries } from '@/http/market/market-queries';
import {
  buildPreviewCode,
  type PreviewPoint,
  type PreviewSeriesMaps,
} from '@/shared-core/series/preview-series';
import type { MarketRow } from './live-market';

const NO_SERIES: PreviewSeriesMaps = { priceSeriesMap: new Map(), volatilitySeriesMap: new Map() };
const NO_POINTS: PreviewPoint[] = [];

const PreviewSeriesContext = createContext(NO_SERIES);

/** Has the day's lines of all products ready for what stands inside; only what draws them hears of new ones. */
export function PreviewSeries({ rows, children }: { rows?: readonly MarketRow[]; children: ReactNode }) {
  const codes = useMemo(
    () => (rows ?? []).map((row) => buildPreviewCode(row.prodUnd, row.exp)).filter(Boolean),
    [rows],
  );
  const { data = NO_SERIES } = useQuery({
    ...marketQueries.priceVolatilityPreview(codes),
    enabled: codes.length > 0,
    placeholderData: keepPreviousData,
  });
  return <PreviewSeriesContext value={useDeferredValue(data)}>{children}</PreviewSeriesContext>;
}

export function usePreviewSeries({ prodUnd, exp }: MarketRow) {
  const { priceSeriesMap, volatilitySeriesMap } = use(PreviewSeriesContext);
  const code = buildPreviewCode(prodUnd, exp);
  return {
    prices: priceSeriesMap.get(code) ?? NO_POINTS,
    volatilities: volatilitySeriesMap.get(code) ?? NO_POINTS,
  };
}
