/*
 * Looks up a product's price and volatility lines in the maps the context provides, both under one
 * code built from the underlying and the month.
 */
import { createContext, use } from 'react';
import {
  buildPreviewCode,
  type PreviewPoint,
  type PreviewSeriesMaps,
} from '@/shared-core/series/preview-series';
import type { MarketRow } from './live-market';

/**
 * One shared array, so a row without points gets the same reference at each render.
 */
const NO_POINTS: PreviewPoint[] = [];

/** The day's lines of all products. */
export const PreviewSeriesContext = createContext<PreviewSeriesMaps>({
  priceSeriesMap: new Map(),
  volatilitySeriesMap: new Map(),
});

export function usePreviewSeries({ prodUnd, exp }: MarketRow) {
  const { priceSeriesMap, volatilitySeriesMap } = use(PreviewSeriesContext);
  const code = buildPreviewCode(prodUnd, exp);
  return {
    prices: priceSeriesMap.get(code) ?? NO_POINTS,
    volatilities: volatilitySeriesMap.get(code) ?? NO_POINTS,
  };
}
