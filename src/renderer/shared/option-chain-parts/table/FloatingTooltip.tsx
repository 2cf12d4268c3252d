import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import type { Point } from '@/ui/page-scale';

/** Floats above a point of the window. */
export function FloatingTooltip({
  position,
  children,
}: {
  position: Point | null | undefined;
  children: ReactNode;
}) {
  if (!position) return null;
  return createPortal(
    <div
      role="tooltip"
      className="pointer-events-none fixed z-[100] max-w-[calc(100vw-16px)] rounded-md border bg-popover px-2 py-1 text-xs whitespace-nowrap text-popover-foreground shadow-raised"
      style={{ left: position.x, top: position.y, transform: 'translate(-50%, calc(-100% - 12px))' }}
    >
      {children}
    </div>,
    document.body,
  );
}

/** What a click on a price does with which contract. */
export function TradeSideText({ side, contract }: { side: 'bid' | 'ask'; contract: string }) {
  return (
    <>
      <span className={side === 'ask' ? 'text-up' : 'text-down'}>{side === 'ask' ? '买入' : '卖出'}</span>{' '}
      {contract}
    </>
  );
}
