import type { Order } from '@/ctp-trading/records/order';
import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { isDisplayablePrice } from '@/shared-core/format/prices';
import { formatPriceType } from '../../../../shared/order-tickets/ticket/order-options';
import {
  findAmendRefusal,
  isLiveAmendableOrder,
  orderRemainingVolume,
} from '../../../../shared/order-tickets/ticket/replaced-order';
import { sideLabel } from '../../../../shared/order-tickets/ticket/ticket-summary';

/** Working orders that share one line on the chart. */
export interface OpenOrderGroup {
  readonly id: string;
  readonly direction: Direction;
  readonly offset: Offset;
  readonly price: number;
  readonly priceType: string;
  readonly remainingVolume: number;
  readonly orders: readonly Order[];
}

const byText = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0);

/** From the highest price down. */
export function buildChartOpenOrderGroups(
  orders: readonly Order[],
  instrumentId: string,
): readonly OpenOrderGroup[] {
  const byId = new Map<string, Order[]>();
  for (const order of orders) {
    const isShown =
      instrumentId !== '' &&
      order.instrumentId.trim() === instrumentId &&
      isLiveAmendableOrder(order) &&
      order.orderSysId.trim() !== '' &&
      isDisplayablePrice(order.price);
    if (!isShown) continue;
    const id = [order.direction, order.offset, order.priceType, order.price].join('|');
    const known = byId.get(id);
    if (known) known.push(order);
    else byId.set(id, [order]);
  }
  return [...byId]
    .map(([id, [first, ...others]]): OpenOrderGroup => {
      const members = [first!, ...others].sort((one, other) => byText(one.orderId, other.orderId));
      const { direction, offset, price, priceType } = first!;
      const remainingVolume = members.reduce((sum, order) => sum + orderRemainingVolume(order), 0);
      return { id, direction, offset, price, priceType, remainingVolume, orders: members };
    })
    .sort(
      (one, other) =>
        other.price - one.price ||
        byText(one.direction, other.direction) ||
        byText(one.priceType, other.priceType) ||
        byText(one.offset, other.offset),
    );
}

/** The same groups as long as this instrument's orders are the same, whatever happens to others. */
export function createOpenOrderSelector(instrumentId: string) {
  let seen: readonly Order[] | undefined;
  let own: readonly Order[] = [];
  let groups: readonly OpenOrderGroup[] = [];
  return ({ orders }: { readonly orders: readonly Order[] }): readonly OpenOrderGroup[] => {
    if (orders === seen) return groups;
    seen = orders;
    const next = orders.filter((order) => order.instrumentId.trim() === instrumentId);
    if (next.length === own.length && next.every((order, at) => order === own[at])) return groups;
    own = next;
    groups = buildChartOpenOrderGroups(own, instrumentId);
    return groups;
  };
}

export const formatChartOrderSide = ({ direction, offset }: Pick<OpenOrderGroup, 'direction' | 'offset'>) =>
  sideLabel({ side: direction === 'LONG' ? 'buy' : 'sell' }, { offset });

/** 2手 限价 买入开仓 */
export const summarizeOrders = (group: OpenOrderGroup): string =>
  `${group.remainingVolume}手 ${formatPriceType(group.priceType)} ${formatChartOrderSide(group)}`;

/** The one order that a drag of the group's label moves; none where there are several, or it can't be moved. */
export function findMovableOrder({ orders: [order, ...others] }: OpenOrderGroup): Order | undefined {
  return order && others.length === 0 && findAmendRefusal(order) === undefined ? order : undefined;
}
