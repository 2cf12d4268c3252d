import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { useLayerStyle } from '@/ui/ScaledPage';

/** For the tickets of a whole page, which stays in use below them. */
export function OrderTicketLayer({ children }: { children: ReactNode }) {
  const layer = useLayerStyle();
  return createPortal(
    <div className="pointer-events-none fixed inset-0 z-40" style={layer}>
      {children}
    </div>,
    document.body,
  );
}
