import type { ConditionalOrderSide } from '@/ctp-trading/records/conditional-order';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { isUsablePrice } from '../../trading/quotes/usable-price';

/**
 * A limit order to buy above the market would trade at once: whoever points there wants a stop. Nothing for all other
 * orders.
 */
export function resolveChartConditionalSide(
  side: OrderSide,
  requestedPrice: number | undefined,
  latestPrice: number | undefined,
): ConditionalOrderSide | undefined {
  if (requestedPrice === undefined || !isUsablePrice(latestPrice)) return undefined;
  if (side === 'buy') return requestedPrice > latestPrice ? 'BUY_STP' : undefined;
  return requestedPrice < latestPrice ? 'SELL_STP' : undefined;
}
