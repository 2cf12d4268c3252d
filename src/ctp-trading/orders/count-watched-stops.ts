import { isWaitingStop } from '../records/conditional-order';
import type { TradingState } from '../state/trading-state';
import { isUnlistedContract } from './unlisted-contract';

/** Those that may still send an order. Those of contracts that trade no more wait in vain. */
export const countWatchedStops = (state: TradingState): number =>
  state.conditionalOrders.filter(
    (order) => isWaitingStop(order) && order.enabled && !isUnlistedContract(order.instrumentId, state),
  ).length;
