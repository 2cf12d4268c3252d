import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { cn } from '@/ui/cn';
import { useLayerStyle } from '@/ui/ScaledPage';

interface Props {
  children: ReactNode;
  /** Says where a ticket may not lie, if anywhere. */
  className?: string;
}

/** For the tickets of a whole page, which stays in use below them. */
export function OrderTicketLayer({ children, className }: Props) {
  const layer = useLayerStyle();
  return createPortal(
    <div className={cn('pointer-events-none fixed inset-0 z-40', className)} style={layer}>
      {children}
    </div>,
    document.body,
  );
}
