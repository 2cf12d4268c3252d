import type { ConditionalOrderSide } from '@/ctp-trading/records/conditional-order';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import type { StopOrderRequest } from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';

type Contract = Pick<StopOrderRequest, 'instrumentId' | 'exchangeId' | 'productClass' | 'tick'>;

/**
 * A limit order to buy above the market would trade at once: whoever points there wants a stop. Nothing for all other
 * orders.
 */
export function createStopOrderAt(
  contract: Contract,
  side: OrderSide,
  price: number,
  lastPrice: number | undefined,
): StopOrderRequest | undefined {
  const stopSide = resolveStopSide(side, price, lastPrice);
  return (
    stopSide && {
      ...contract,
      id: crypto.randomUUID(),
      side: stopSide,
      triggerPrice: price,
      volume: 1,
      offset: 'OPEN',
      hedgeFlag: 'SPECULATION',
      timeInForce: 'GFD',
    }
  );
}

function resolveStopSide(
  side: OrderSide,
  price: number,
  lastPrice: number | undefined,
): ConditionalOrderSide | undefined {
  if (!isUsablePrice(lastPrice)) return undefined;
  if (side === 'buy') return price > lastPrice ? 'BUY_STP' : undefined;
  return price < lastPrice ? 'SELL_STP' : undefined;
}
