import { createPortal } from 'react-dom';
import { CtpOrderConfirmHost, type CtpOrderConfirmHostProps } from './CtpOrderConfirmHost';

/** Shows a ticket over a whole page, which stays in use beside it. */
export const CtpOrderConfirmPortal = (props: CtpOrderConfirmHostProps) =>
  createPortal(
    <div className="pointer-events-none fixed inset-0 z-40">
      <CtpOrderConfirmHost {...props} />
    </div>,
    document.body,
  );
