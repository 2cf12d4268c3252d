import type { OverseasParams } from './market-api';

const distinctSorted = (values: readonly (string | number)[]) => [...new Set(values.map(String))].sort();

/** Arguments in one form, so that equal requests share one cached answer. */
export function createStableDtoRequest(symbol: string, expiries: readonly (string | number)[] = []) {
  return { symbol: symbol.trim().toUpperCase(), expiries: distinctSorted(expiries) };
}

export function createStablePriceVolatilityCodes(codes: readonly string[]): string[] {
  return distinctSorted(codes);
}

const withParams = (kind: string, params?: OverseasParams) =>
  params ? (['market', kind, params] as const) : (['market', kind] as const);

/** Keys of the market queries; every one begins with "market". */
export const marketKeys = {
  all: () => ['market'] as const,
  dto: (symbol: string, expiries?: readonly (string | number)[]) => {
    const stable = createStableDtoRequest(symbol, expiries);
    return ['market', 'dto', stable.symbol, stable.expiries] as const;
  },
  ctamapAll: (params?: OverseasParams) => withParams('ctamap-all', params),
  futureTermStructure: (product: string) => ['market', 'future-term-structure', product] as const,
  allFutureTermStructures: (params?: OverseasParams) => withParams('future-term-structures', params),
  allVolatilityTermStructures: (params?: OverseasParams) => withParams('volatility-term-structures', params),
  warehouseSeasonalHistory: (years: readonly number[]) =>
    ['market', 'warehouse-seasonal-history', [...years]] as const,
  warehouseHistory: (product: string) => ['market', 'warehouse-history', product] as const,
  lastBars: (symbols: readonly string[]) => ['market', 'last-bars', [...symbols]] as const,
  lastBar: (symbol: string) => ['market', 'last-bar', symbol] as const,
  priceVolatilityPreview: (codes: readonly string[]) =>
    ['market', 'price-volatility-preview', [...codes]] as const,
  holidays: (exchange: string) => ['market', 'holidays', exchange] as const,
};
