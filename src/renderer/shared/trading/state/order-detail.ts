import { formatOrderErrorOffset } from '@/ctp-trading/orders/order-error-text';
import type { Trade } from '@/ctp-trading/records/trade';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { formatDirection } from '@/ctp-trading/vocabulary/directions';

type OrderLike = Pick<PlaceOrderInput | Trade, 'instrumentId' | 'direction' | 'offset' | 'volume'> & {
  /** A number, or the word for a price that the market gives. */
  readonly price: number | string;
};

/** rb2610 买 开仓 3手 @ 3500 */
export function formatOrderDetail({ instrumentId, direction, offset, volume, price }: OrderLike): string {
  const action = offset ? formatOrderErrorOffset(offset) : '自动开平';
  return `${instrumentId} ${formatDirection(direction)} ${action} ${volume}手 @ ${price}`;
}
