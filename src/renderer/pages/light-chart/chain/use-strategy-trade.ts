import type { ProductProfile } from '@/shared-core/products/product-profile';
import { refuseLegWhileSending } from '../../../shared/order-tickets/sending/ticket-progress';
import type { OrderLegs } from '../../../shared/strategy-optimizer/cards/order-legs';
import { resolveCtpUnderlyingContractCode } from '../../../shared/trading/positions/linked-products';
import { useCtpTradingSnapshot } from '../../../shared/trading/provider/hooks';
import type { PageOrder } from './use-page-order';
import { useTradeAccess } from './use-trade-access';

/** Takes a proposed strategy into a ticket of its own, in place of what was picked. */
export function useStrategyTrade(profile: ProductProfile, { order, beginOrder }: PageOrder) {
  const { requestTradeAccess, ensureTradable } = useTradeAccess(profile);
  const readTradingState = useCtpTradingSnapshot();
  return ({ optionLegs, underlyingLegs }: OrderLegs): void => {
    if (refuseLegWhileSending(order.ticketId) || !requestTradeAccess()) return;
    const { instruments } = readTradingState();
    // The market data may leave out the future's code: the counter knows what it is called.
    const named = underlyingLegs.map((leg) => ({
      ...leg,
      contract_code:
        resolveCtpUnderlyingContractCode(profile, leg.expiration, instruments) || leg.contract_code,
    }));
    const legs = { optionLegs, underlyingLegs: named };
    if (ensureTradable(legs)) beginOrder(legs);
  };
}
