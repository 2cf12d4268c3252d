import { createPortal } from 'react-dom';
import { useLayerStyle } from '@/ui/ScaledPage';
import { CtpOrderConfirmHost, type CtpOrderConfirmHostProps } from './CtpOrderConfirmHost';

/** Shows a ticket over a whole page, which stays in use beside it. */
export function CtpOrderConfirmPortal(props: CtpOrderConfirmHostProps) {
  const layer = useLayerStyle();
  return createPortal(
    <div className="pointer-events-none fixed inset-0 z-40" style={layer}>
      <CtpOrderConfirmHost {...props} />
    </div>,
    document.body,
  );
}
