import type { CancelOrderInput } from '@/ctp-trading/requests/change-order';
import { useCtpSession, useCtpTradingState, useIsOutdated } from '../../trading/provider/hooks';
import { findAmendOriginalOrder, isLiveAmendableOrder } from '../ticket/replaced-order';

/**
 * Follows an order that is about to be cancelled or replaced. A session that is lost takes its list along: that says
 * nothing about the order.
 */
export function useWorkingOrder(cancelInput: CancelOrderInput | undefined) {
  const isKnown = useCtpSession().status === 'ready';
  const isOutdated = useIsOutdated('orders');
  const order = useCtpTradingState(({ orders }) =>
    cancelInput ? findAmendOriginalOrder(cancelInput, orders) : undefined,
  );
  const isLive = order !== undefined && isLiveAmendableOrder(order);
  return { order, isKnown, isLive, hasEnded: isKnown && !isOutdated && !isLive };
}
