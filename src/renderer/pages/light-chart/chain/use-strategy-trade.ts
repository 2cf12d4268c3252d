import type { ProductProfile } from '@/shared-core/products/product-profile';
import { refuseLegWhileSending } from '../../../shared/order-tickets/sending/ticket-progress';
import type { OrderLegs } from '../../../shared/strategy-optimizer/cards/order-legs';
import type { PageOrder } from './use-page-order';
import { useTradeAccess } from './use-trade-access';

/** Takes a proposed strategy into a ticket of its own, in place of what was picked. */
export function useStrategyTrade(profile: ProductProfile, { order, beginOrder }: PageOrder) {
  const { requestTradeAccess, ensureTradable } = useTradeAccess(profile);
  return (legs: OrderLegs): void => {
    if (refuseLegWhileSending(order.ticketId)) return;
    if (requestTradeAccess() && ensureTradable(legs)) beginOrder(legs);
  };
}
