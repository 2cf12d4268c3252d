import { calculateDTE } from '@/shared-core/instruments/days-to-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { Equity } from '@/strategy-core/instruments/equity';
import { getContractsSymbol, withReadableMonths } from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { MarketDataBuilder } from '@/strategy-core/instruments/market-data-builder';
import type { OptionSeries } from '@/strategy-core/instruments/option-series';
import type { StrategyContext } from '@/strategy-core/instruments/strategy-context';

/** One month's options at the prices of one moment. */
export interface OptimizerMarket {
  readonly context: StrategyContext;
  readonly underlying: Equity;
  readonly series: OptionSeries;
}

const DEFAULT_DAYS = 30;

/** None when the data lack the month's options or its underlying. */
export function readOptimizerMarket(
  { productUnd, availableExpirations }: Pick<ProductProfile, 'productUnd' | 'availableExpirations'>,
  expiration: string,
  data: MarketDataDto | null,
): OptimizerMarket | undefined {
  const symbol = getContractsSymbol(productUnd, expiration, data);
  if (!data || symbol === undefined) return undefined;
  const { context } = new MarketDataBuilder(withReadableMonths(productUnd, expiration, data));
  const month = availableExpirations.find(({ exp }) => exp === expiration);
  const days = month ? calculateDTE(month.expDate) : DEFAULT_DAYS;
  const underlying = context.instruments.getEquity(symbol);
  const series = context.instruments.getChain(symbol)?.getOwnNearestSeries(days);
  return underlying && series && { context, underlying, series };
}
