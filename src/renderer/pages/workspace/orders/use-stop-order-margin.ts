import { useMemo } from 'react';
import { directionOfStop } from '@/ctp-trading/records/conditional-order';
import type { ConditionalOrderInput } from '@/ctp-trading/requests/conditional-order';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { marginPreviewText } from '../../../shared/order-tickets/figures/margin-preview';
import { useMarginPreview } from '../../../shared/order-tickets/figures/use-margin-preview';
import type { StopOrderRequest } from '../../../shared/order-tickets/stop-orders/stop-order-request';
import type { LegOrder } from '../../../shared/order-tickets/ticket/ticket-orders';

const NO_ORDERS: readonly LegOrder[] = [];
const NO_UNDERLYINGS: ReadonlyMap<string, string> = new Map();

/**
 * The margin that the order would take: asked for once, as the order was first given, and scaled with its volume.
 * Undefined for one that closes.
 */
export function useStopOrderMargin(
  request: StopOrderRequest,
  { offset, volume }: ConditionalOrderInput,
): string | undefined {
  const opens = offset === 'OPEN';
  const canAsk = opens && request.exchangeId !== '' && Number.isInteger(volume) && volume > 0;
  const orders = useMemo(() => {
    if (!canAsk) return NO_ORDERS;
    const { instrumentId, exchangeId, side, triggerPrice, hedgeFlag, timeInForce } = request;
    const input: PlaceOrderInput = {
      instrumentId,
      exchangeId,
      offset: 'OPEN',
      volume,
      hedgeFlag,
      price: triggerPrice,
      direction: directionOfStop(side),
      priceType: 'LIMIT',
      timeInForce,
    };
    return [{ legId: `conditional:${instrumentId}`, kind: 'single', input }] as const;
  }, [request, canAsk, volume]);
  const { preview, loading } = useMarginPreview(orders, NO_UNDERLYINGS);
  return opens ? marginPreviewText({ loading, preview: canAsk ? preview : undefined }) : undefined;
}
