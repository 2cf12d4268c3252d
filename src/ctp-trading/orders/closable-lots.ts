import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';
import {
  type ConditionalOrder,
  type ConditionalOrderSide,
  directionOfStop,
  isWaitingStop,
  stopSideOf,
} from '../records/conditional-order';
import type { Order } from '../records/order';
import { DEFAULT_HEDGE_FLAG } from '../records/position';
import type { ConditionalOrderInput } from '../requests/conditional-order';
import type { TradingState } from '../state/trading-state';
import { type Direction, oppositeDirection } from '../vocabulary/directions';
import { isWorkingOrderStatus } from '../vocabulary/order-status';
import { hasSplitClose } from '../vocabulary/split-close';

/** The lots that a stop could close, as the exchange tells them apart. */
export interface ClosableLots {
  readonly today: number;
  readonly earlier: number;
}

type ClosingTerms = Pick<
  ConditionalOrderInput,
  'instrumentId' | 'exchangeId' | 'side' | 'offset' | 'hedgeFlag'
>;

/** The flags that a stop order can carry; a broker's own ones count as the usual one. */
export const toStopHedgeFlag = (value: string): string =>
  value === 'HEDGE' || value === 'ARBITRAGE' ? value : DEFAULT_HEDGE_FLAG;

/** A stop to buy closes short positions, one to sell long ones, and each only those of its own hedge flag. */
export function findClosableLots(
  { positions, positionCombines }: Pick<TradingState, 'positions' | 'positionCombines'>,
  instrumentId: string,
  side: ConditionalOrderSide,
  hedgeFlag: string,
): ClosableLots {
  const closed = oppositeDirection(directionOfStop(side));
  const isClosed = (held: { readonly hedgeFlag: string; readonly position: number }) =>
    toStopHedgeFlag(held.hedgeFlag) === toStopHedgeFlag(hedgeFlag) && held.position > 0;
  const held = Object.values(positions).find(
    (position) =>
      position.instrumentId === instrumentId && position.posDirection === closed && isClosed(position),
  );
  if (held) return { today: held.todayPosition, earlier: held.ydPosition };
  // Some counters tell of a combination in its details alone.
  const combined = positionCombines.find(
    (detail) => detail.combInstrumentId === instrumentId && detail.direction === closed && isClosed(detail),
  );
  return { today: 0, earlier: combined?.position ?? 0 };
}

/** How many lots the order can close; undefined for one that opens. */
export function countClosable(
  { offset, exchangeId }: Pick<ConditionalOrderInput, 'offset' | 'exchangeId'>,
  { today, earlier }: ClosableLots,
): number | undefined {
  if (offset === 'OPEN') return undefined;
  if (offset === 'CLOSETODAY') return today;
  // Where today's lots have an offset of their own, plain closing leaves them alone.
  return offset === 'CLOSEYESTERDAY' || hasSplitClose(exchangeId) ? earlier : today + earlier;
}

/** What an order on a combination does to this one of its legs: it holds their lots, too. */
export function directionOn(
  instrumentId: string,
  order: Pick<Order, 'instrumentId' | 'direction'>,
): Direction | undefined {
  if (order.instrumentId === instrumentId) return order.direction;
  const id = parseInstrumentId(order.instrumentId);
  if (id.kind !== 'combination') return undefined;
  if (id.leg1 === instrumentId) return order.direction;
  return id.leg2 === instrumentId ? oppositeDirection(order.direction) : undefined;
}

/** Lots that working orders hold: another one that closes the same kind is refused them. */
export function countHeldByOrders(orders: readonly Order[], stop: ClosingTerms): number {
  const direction = directionOfStop(stop.side);
  const takesToday = stop.offset === 'CLOSETODAY';
  return orders
    .filter(
      (order) =>
        order.offset !== 'OPEN' &&
        isWorkingOrderStatus(order.status) &&
        directionOn(stop.instrumentId, order) === direction &&
        toStopHedgeFlag(order.hedgeFlag) === toStopHedgeFlag(stop.hedgeFlag ?? '') &&
        (!hasSplitClose(stop.exchangeId) || (order.offset === 'CLOSETODAY') === takesToday),
    )
    .reduce((sum, { volume, volumeTraded }) => sum + volume - volumeTraded, 0);
}

/** Not while the session is being opened or recovered, when the broker still has to name them all. */
export const arePositionsKnown = ({ isLoggedIn, isInitializing, health }: TradingState): boolean =>
  isLoggedIn && !isInitializing && !health.outdated.includes('positions');

/**
 * The most lots that a new order in the place of a closing one may ask for: with more the old one would be gone, and
 * the new one refused. Undefined when it opens, or nobody knows.
 */
export function findReplacementLimit(order: Order, state: TradingState): number | undefined {
  const { orderId, instrumentId, direction, hedgeFlag, volume, volumeTraded } = order;
  const side = stopSideOf(direction);
  const closable = countClosable(order, findClosableLots(state, instrumentId, side, hedgeFlag));
  if (closable === undefined || !arePositionsKnown(state)) return undefined;
  const others = state.orders.filter((other) => other.orderId !== orderId);
  return Math.max(volume - volumeTraded, closable - countHeldByOrders(others, { ...order, side }));
}

/**
 * How many lots a waiting stop finds to close, when they are too few: some were closed by hand, or another day has
 * begun. The exchange takes all lots of an order or none. Undefined when all is well.
 */
export function findShortage(stop: ConditionalOrder, state: TradingState): number | undefined {
  const { instrumentId, side, hedgeFlag, volume, enabled } = stop;
  if (!arePositionsKnown(state) || !enabled || !isWaitingStop(stop)) return undefined;
  const closable = countClosable(stop, findClosableLots(state, instrumentId, side, hedgeFlag));
  return closable !== undefined && closable < volume ? closable : undefined;
}
