import { createPortal } from 'react-dom';
import { StopOrderPanel } from './StopOrderPanel';
import type { StopOrderRequest } from './stop-order-request';

interface Props {
  request: StopOrderRequest;
  onClose: () => void;
}

/** Makes a stop order, or changes one. Floats above the workspace, which stays in use, as tickets do. */
export const ConditionalOrderDialog = ({ request, onClose }: Props) =>
  createPortal(
    <StopOrderPanel key={request.id} request={request} onClose={onClose} />,
    document.getElementById('workspace-drawing-area') ?? document.body,
  );
