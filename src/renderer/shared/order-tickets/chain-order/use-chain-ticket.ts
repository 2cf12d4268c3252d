import { useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { createOptionStrategyOrderTicketDraft } from '../ticket/strategy-ticket';
import type { OrderTicketDraft } from '../ticket/ticket-draft';
import type { ChainOrder } from './picked-legs';
import { createCtpStrategyTicketResolvers } from './tradable-instruments';

/** The ticket of the picked legs; undefined while there are none. */
export function useChainTicket(order: ChainOrder, profile: ProductProfile): OrderTicketDraft | undefined {
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  return useMemo(() => {
    const draft = createOptionStrategyOrderTicketDraft({
      ...order,
      ...createCtpStrategyTicketResolvers({ instruments, products }),
      id: order.ticketId,
      profile,
    });
    return (
      draft && {
        ...draft,
        tab: order.tab,
        legs: draft.legs.map((leg) => ({ ...leg, isPriced: order.pricedLegIds.has(leg.id) })),
      }
    );
  }, [order, profile, instruments, products]);
}
