import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import {
  formatDtoExpirationUnavailableMessage,
  inspectMonth,
} from '@/strategy-core/instruments/market-checks';
import type { MarketDataDto } from '@/strategy-core/instruments/market-data';

export interface MonthAvailability {
  /** The months (YYYYMM) that a strategy can stand on. */
  selectable: string[];
  /** Why the others are not. */
  disabledReasons: ReadonlyMap<string, string>;
}

export function getMonthAvailability(
  product: string,
  expirations: readonly AvailableExpiration[],
  marketDataDto: MarketDataDto,
): MonthAvailability {
  const selectable: string[] = [];
  const disabledReasons = new Map<string, string>();
  for (const { exp } of expirations) {
    const month = inspectMonth(product, exp, expirations, marketDataDto);
    if (month.status === 'available') selectable.push(exp);
    else disabledReasons.set(exp, formatDtoExpirationUnavailableMessage(month.reason));
  }
  return { selectable, disabledReasons };
}
