import type { Order } from '@/ctp-trading/records/order';
import { mayShareExchange } from '@/ctp-trading/records/order-route';
import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';

type Volumes = Pick<Order, 'volume' | 'volumeTraded'>;

export const orderRemainingVolume = ({ volume, volumeTraded }: Volumes): number =>
  Math.max(0, volume - volumeTraded);

export const isLiveAmendableOrder = (order: Volumes & Pick<Order, 'status'>): boolean =>
  isWorkingOrderStatus(order.status) && orderRemainingVolume(order) > 0;

type AmendFields = Pick<Order, 'status' | 'priceType'>;

/** Why a working order offers no amendment; undefined when it does. */
export function findAmendRefusal({ status, priceType }: AmendFields): string | undefined {
  if (!isWorkingOrderStatus(status)) return '原委托已不可撤销';
  return priceType === 'LIMIT' ? undefined : '仅限价委托支持改单';
}

/** The order that an amendment replaces: by the exchange's number, which is unique within the exchange only. */
export function findAmendOriginalOrder(
  { orderSysId, exchangeId = '', orderId, clientOrderId }: CancelOrderInput,
  orders: readonly Order[],
): Order | undefined {
  const sysId = orderSysId.trim();
  if (sysId) {
    return orders.find(
      (order) => order.orderSysId === sysId && mayShareExchange(order.exchangeId, exchangeId),
    );
  }
  return (
    orders.find((order) => order.orderId === orderId) ??
    (clientOrderId ? orders.find((order) => order.clientOrderId === clientOrderId) : undefined)
  );
}
