import type { Order } from '@/ctp-trading/records/order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { findInstrumentPriceTick } from '../prices/instrument-price-tick';
import { orderRemainingVolume } from './replaced-order';
import { formatLadderPrice } from './ticket-prices';
import { sideLabel } from './ticket-summary';

type Described = Pick<
  Order,
  'instrumentId' | 'direction' | 'offset' | 'price' | 'volume' | 'volumeTraded' | 'orderSysId'
>;

/** 买入开仓 3手 @ 3500，编号 100037: what is left of an order, so that nobody takes it for another. */
export function describeOrder(
  order: Described,
  { instruments, products }: Pick<TradingState, 'instruments' | 'products'>,
): string {
  const { instrumentId, direction, offset, price, orderSysId } = order;
  const side = sideLabel({ side: direction === 'LONG' ? 'buy' : 'sell' }, { offset });
  const tick = findInstrumentPriceTick(instrumentId, instruments, products);
  const number = orderSysId.trim() && `，编号 ${orderSysId.trim()}`;
  return `${side} ${orderRemainingVolume(order)}手 @ ${formatLadderPrice(price, tick)}${number}`;
}
