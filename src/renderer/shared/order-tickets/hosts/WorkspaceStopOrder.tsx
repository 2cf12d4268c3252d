import { closeStopOrder, editStopOrder, useOpenStopOrder } from '../stop-orders/open-stop-orders';
import { StopOrderPanel } from '../stop-orders/StopOrderPanel';

/** The stop order that is being written on the active tab. */
export function WorkspaceStopOrder() {
  const open = useOpenStopOrder();
  if (!open) return null;
  const { request, edits } = open;
  return (
    <StopOrderPanel
      key={request.id}
      request={request}
      edits={edits}
      onEdit={(patch) => editStopOrder(request.id, patch)}
      onClose={() => closeStopOrder(request.id)}
    />
  );
}
