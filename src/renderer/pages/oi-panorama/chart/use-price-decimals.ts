import { useFutureProductProfiles } from '../../../shared/products/product-runtime';

/** As many as the tick of a futures product has; undefined while the catalogue loads, and for sectors. */
export function usePriceDecimals(symbol: string): number | undefined {
  const wanted = symbol.toUpperCase();
  return useFutureProductProfiles().data?.find(({ productUnd }) => productUnd.toUpperCase() === wanted)
    ?.underlyingPricePrecision;
}
