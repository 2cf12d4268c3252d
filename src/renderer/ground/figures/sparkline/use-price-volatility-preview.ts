import { useQuery } from '@tanstack/react-query';
import { marketQueries } from '@/http/market/market-queries';

/** The day's prices and volatilities of product months (M:202509) by the minute. */
export const usePriceVolatilityPreview = (symbols: readonly string[], enabled = true) =>
  useQuery({ ...marketQueries.priceVolatilityPreview(symbols), enabled: enabled && symbols.length > 0 });
