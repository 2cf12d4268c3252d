import type { ReactNode } from 'react';
import { useStore } from 'zustand';
import { type MarketField, type MarketRow, marketDataStore } from './live-market';

export type LiveValue = MarketRow[MarketField];

/** A figure of a product as it is now; nothing but this draws again when it changes. */
export function useRealtimeField(product: string, field: MarketField, fallback: LiveValue): LiveValue {
  return useStore(marketDataStore, (market) => market.dataByProduct.get(product)?.[field]) ?? fallback;
}

interface Props {
  product: string;
  field: MarketField;
  /** What the row itself says. */
  fallback: LiveValue;
  format: (value: LiveValue) => ReactNode;
}

export function RealtimeField({ product, field, fallback, format }: Props) {
  return format(useRealtimeField(product, field, fallback));
}
