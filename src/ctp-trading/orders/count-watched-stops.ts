import { type ConditionalOrder, isWaitingStop } from '../records/conditional-order';
import type { TradingState } from '../state/trading-state';
import { isUnlistedContract } from './unlisted-contract';

/** Those that may still send an order. Those of contracts that trade no more wait in vain. */
export const findWatchedStops = (state: TradingState): readonly ConditionalOrder[] =>
  state.conditionalOrders.filter(
    (order) => isWaitingStop(order) && order.enabled && !isUnlistedContract(order.instrumentId, state),
  );

export const countWatchedStops = (state: TradingState): number => findWatchedStops(state).length;

/** What a user has to know of them before he ends the app. */
export const stopsEndWithApp = (count: number): string =>
  `${count} 个等待中的条件单在退出后不再监控，到价也不会触发。`;
