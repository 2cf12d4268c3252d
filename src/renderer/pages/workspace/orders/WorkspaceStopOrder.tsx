import { useEffect } from 'react';
import {
  closeStopOrder,
  editStopOrder,
  openStopOrder,
  useOpenStopOrder,
} from '../../../shared/order-tickets/stop-orders/open-stop-orders';
import { changeOf } from '../../../shared/order-tickets/stop-orders/stop-order-form';
import { useAskedStopChange } from '../../../shared/trading/feedback/asked-stop-change';
import { useCtpTradingSnapshot } from '../../../shared/trading/provider/hooks';
import { ConditionalOrderDialog } from './ConditionalOrderDialog';

/** The stop order that is being written on the active tab. */
export function WorkspaceStopOrder() {
  useAskedChange();
  const open = useOpenStopOrder();
  if (!open) return null;
  const { request, edits } = open;
  return (
    <ConditionalOrderDialog
      key={request.id}
      request={request}
      edits={edits}
      onEdit={(patch) => editStopOrder(request.id, patch)}
      onClose={() => closeStopOrder(request.id)}
    />
  );
}

/** A notice has offered to change a stop order that would close nothing. */
function useAskedChange(): void {
  const asked = useAskedStopChange((state) => state.asked);
  const readState = useCtpTradingSnapshot();
  useEffect(() => {
    if (!asked) return;
    useAskedStopChange.setState({ asked: undefined });
    const state = readState();
    const order = state.conditionalOrders.find(({ conditionalId }) => conditionalId === asked.conditionalId);
    if (!order) return;
    const request = changeOf(order, state);
    openStopOrder(request);
    editStopOrder(request.id, { offset: asked.offset });
  }, [asked, readState]);
}
