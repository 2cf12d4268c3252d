import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { cn } from '@/ui/cn';
import { useLayerStyle } from '@/ui/ScaledPage';

interface Props {
  children: ReactNode;
  /** Says where a ticket may not lie, if anywhere. */
  className?: string;
}

/** For the tickets of a whole page, which stays in use below them. What says that the connection is broken lies above. */
export function OrderTicketLayer({ children, className }: Props) {
  const layer = useLayerStyle();
  return createPortal(
    <div className={cn('pointer-events-none fixed inset-0 z-30', className)} style={layer}>
      {children}
    </div>,
    document.body,
  );
}
