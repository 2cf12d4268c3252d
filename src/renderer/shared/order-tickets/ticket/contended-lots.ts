import {
  arePositionsKnown,
  type ClosableLots,
  countClosable,
  countHeldByOrders,
  findClosableLots,
  findShortage,
  toStopHedgeFlag,
} from '@/ctp-trading/orders/closable-lots';
import { type ConditionalOrder, isWaitingStop } from '@/ctp-trading/records/conditional-order';
import type { Order } from '@/ctp-trading/records/order';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { isWorkingOrderStatus } from '@/ctp-trading/vocabulary/order-status';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import { labelOf, OFFSET_OPTIONS } from './order-options';

// A waiting order to close, a take-profit for instance, holds its lots. The exchange refuses them to a stop that is
// triggered meanwhile, and the position goes on without protection.

export const OUTLIVING_STOPS =
  '该持仓已有条件单：平仓后它仍在等待，会平掉以后开的同一合约；触发时手数不足会被拒绝';

export type Stop = Pick<
  ConditionalOrderInput,
  'instrumentId' | 'exchangeId' | 'side' | 'offset' | 'hedgeFlag'
>;

/** Whether the waiting stop would close lots of this position. */
export const awaitsLotsOf = (
  stop: ConditionalOrder,
  { instrumentId, side, hedgeFlag = '' }: Pick<Stop, 'instrumentId' | 'side' | 'hedgeFlag'>,
): boolean =>
  stop.instrumentId === instrumentId &&
  stop.side === side &&
  stop.offset !== 'OPEN' &&
  stop.enabled &&
  isWaitingStop(stop) &&
  toStopHedgeFlag(stop.hedgeFlag) === toStopHedgeFlag(hedgeFlag);

/** Whether an order with that offset closes lots of the kind that the stop is for. */
export const takesLotsOf = (
  { exchangeId, offset }: Pick<Stop, 'exchangeId' | 'offset'>,
  other: Stop['offset'],
): boolean => !hasSplitClose(exchangeId) || (other === 'CLOSETODAY') === (offset === 'CLOSETODAY');

/** The lots that the stop still finds once so many of its kind have been closed. */
export function countLotsLeft(stop: ConditionalOrder, closed: number, state: TradingState): number {
  const lots = findClosableLots(state, stop.instrumentId, stop.side, stop.hedgeFlag);
  return (countClosable(stop, lots) ?? 0) - countHeldByOrders(state.orders, stop) - closed;
}

/** For the dialog of a stop whose lots are held by waiting orders. */
export function describeHeldLots(
  stop: ConditionalOrderInput,
  lots: ClosableLots,
  orders: readonly Order[],
): string | undefined {
  const closable = countClosable(stop, lots);
  if (closable === undefined) return undefined;
  const held = countHeldByOrders(orders, stop);
  if (held === 0 || closable - held >= Math.min(stop.volume, closable)) return undefined;
  return `未成交的平仓委托占用了 ${held} 手：触发时若未撤单，条件单会被拒绝`;
}

/** Another stop closes the same lots: whichever is triggered later finds none left, and protects nothing. */
export function describeRivalStops(
  stop: ConditionalOrderInput,
  lots: ClosableLots,
  stops: readonly ConditionalOrder[],
  conditionalId?: string,
): string | undefined {
  const closable = countClosable(stop, lots);
  if (closable === undefined || closable < stop.volume) return undefined;
  const rivals = stops.filter(
    (other) =>
      other.conditionalId !== conditionalId && awaitsLotsOf(other, stop) && takesLotsOf(stop, other.offset),
  );
  const taken = rivals.reduce((sum, { volume }) => sum + volume, 0);
  if (taken === 0 || taken + stop.volume <= closable) return undefined;
  return `已有条件单等待平同一持仓 ${taken} 手：可平 ${closable} 手不够全部触发，后触发的会被拒绝`;
}

interface Wanted {
  readonly volume: number;
  readonly lots: ClosableLots;
}

/**
 * What is left to protect on an exchange that tells today's lots from earlier ones: a kind that other stops cover in full
 * needs no further one. A stop that asks for more lots than there are will be refused, and covers none. All of it when
 * nothing would be left.
 */
export function leaveStoppedLots(
  stop: Omit<Stop, 'offset'>,
  { volume, lots }: Wanted,
  stops: readonly ConditionalOrder[],
): Wanted {
  if (!hasSplitClose(stop.exchangeId)) return { volume, lots };
  const countCovered = (held: number, isToday: boolean) => {
    const covered = stops
      .filter((other) => awaitsLotsOf(other, stop) && (other.offset === 'CLOSETODAY') === isToday)
      .reduce((sum, other) => sum + (other.volume <= held ? other.volume : 0), 0);
    return covered >= held ? held : 0;
  };
  const today = countCovered(lots.today, true);
  const earlier = countCovered(lots.earlier, false);
  const left = { today: lots.today - today, earlier: lots.earlier - earlier };
  const isCovered = volume <= today + earlier || left.today + left.earlier <= 0;
  return isCovered ? { volume, lots } : { volume: volume - today - earlier, lots: left };
}

function describeLotsHeldFrom(stop: ConditionalOrder, state: TradingState): string | undefined {
  if (!arePositionsKnown(state) || !stop.enabled || !isWaitingStop(stop)) return undefined;
  const lots = findClosableLots(state, stop.instrumentId, stop.side, stop.hedgeFlag);
  return describeHeldLots(stop, lots, state.orders);
}

/** For the list. */
export function describeMissingLots(stop: ConditionalOrder, state: TradingState): string | undefined {
  const closable = findShortage(stop, state);
  if (closable === undefined) return describeLotsHeldFrom(stop, state);
  const kind = labelOf(OFFSET_OPTIONS, stop.offset);
  return `当前只有 ${closable} 手可${kind}，少于 ${stop.volume} 手：触发时若仍不足，整笔委托会被拒绝`;
}

export type Contract = Pick<HeldSide, 'instrumentId' | 'hedgeFlag'>;

const sumLeft = (orders: readonly Order[]) =>
  orders.reduce((sum, { volume, volumeTraded }) => sum + volume - volumeTraded, 0);

const findWorkingOrders = (contracts: readonly Contract[], orders: readonly Order[]): readonly Order[] =>
  orders.filter(
    (order) =>
      isWorkingOrderStatus(order.status) &&
      contracts.some(
        ({ instrumentId, hedgeFlag }) =>
          order.instrumentId === instrumentId &&
          toStopHedgeFlag(order.hedgeFlag) === toStopHedgeFlag(hedgeFlag),
      ),
  );

/** What closes a position ends no order that opens another one: that of a lock, for instance. */
export function describeOpeningOrders(
  closed: readonly Contract[],
  { orders }: Pick<TradingState, 'orders'>,
): string | undefined {
  const opening = findWorkingOrders(closed, orders).filter(({ offset }) => offset === 'OPEN');
  if (opening.length === 0) return undefined;
  const ids = [...new Set(opening.map(({ instrumentId }) => instrumentId))];
  return `${ids.join('、')} 有未成交的开仓委托 ${sumLeft(opening)} 手，成交后会产生新持仓`;
}

interface HeldSide {
  readonly instrumentId: string;
  readonly exchangeId: string;
  readonly hedgeFlag: string;
}

/**
 * For a lock: stops and orders that wait on either side of a contract still change its lots, and the long and short
 * ones no longer cancel out. Nothing is cancelled for the user.
 */
export function describeLockUndoing(locked: readonly HeldSide[], state: TradingState): string | undefined {
  const sides = (['SELL_STP', 'BUY_STP'] as const).flatMap((side) =>
    locked.map(({ instrumentId, exchangeId, hedgeFlag }) => ({ instrumentId, exchangeId, hedgeFlag, side })),
  );
  const stops = state.conditionalOrders.filter((stop) => sides.some((held) => awaitsLotsOf(stop, held)));
  const stopped = stops.reduce((sum, { volume }) => sum + volume, 0);
  const closes = (order: Order) =>
    sides.some((held) => countHeldByOrders([order], { ...held, exchangeId: '', offset: 'CLOSE' }) > 0);
  const closing = sumLeft(state.orders.filter(closes));
  const opening = sumLeft(findWorkingOrders(locked, state.orders).filter(({ offset }) => offset === 'OPEN'));
  const parts = [
    stopped > 0 && `条件单 ${stopped} 手`,
    closing > 0 && `平仓委托 ${closing} 手`,
    opening > 0 && `开仓委托 ${opening} 手`,
  ].filter(Boolean);
  return parts.length > 0 ? `已有${parts.join('、')}：成交后锁仓不再平衡` : undefined;
}

/** For closing several positions at once, as a single ticket says it. */
export function describeBatchStops(
  closed: readonly (Stop & { readonly volume: number })[],
  state: TradingState,
) {
  const isLeftBehind = state.conditionalOrders.some((stop) => {
    const taken = closed
      .filter((order) => awaitsLotsOf(stop, order) && takesLotsOf(stop, order.offset))
      .reduce((sum, { volume }) => sum + volume, 0);
    return taken > 0 && countLotsLeft(stop, taken, state) < stop.volume;
  });
  return isLeftBehind ? OUTLIVING_STOPS : undefined;
}

/** An exercise waits for the evening: what closes its lots before that leaves it none. */
export function describeExerciseRivals(exercised: HeldSide & Stop, state: TradingState): string | undefined {
  const isContended =
    state.conditionalOrders.some((stop) => awaitsLotsOf(stop, exercised)) ||
    countHeldByOrders(state.orders, exercised) > 0;
  return isContended ? '该持仓有等待中的条件单或平仓委托：成交后申报可能因仓位不足失败' : undefined;
}
