import { useEffect, useEffectEvent } from 'react';
import type { Order } from '@/ctp-trading/records/order';
import { useWorkingOrder } from '../../../../shared/order-tickets/panel/use-working-order';
import { toCancelOrderInput } from '../../../../shared/order-tickets/sending/cancel-order';
import { useCtpTradingSnapshot } from '../../../../shared/trading/provider/hooks';
import { useBegunDeeds } from './begun-deeds';
import { tellGone } from './tell-gone';

/** The order of a question as it is now. When it ends before the answer, so does the question. */
export function useAskedOrder(asked: Order, deed: 'cancel' | 'reprice', onClose: () => void): Order {
  const { order, hasEnded } = useWorkingOrder(toCancelOrderInput(asked));
  const readState = useCtpTradingSnapshot();
  const end = useEffectEvent(() => {
    // Its end may be what was asked for.
    if (!useBegunDeeds.getState().cancelling.has(asked.orderId)) tellGone(asked, deed, readState().orders);
    onClose();
  });
  useEffect(() => {
    if (hasEnded) end();
  }, [hasEnded]);
  return order ?? asked;
}
