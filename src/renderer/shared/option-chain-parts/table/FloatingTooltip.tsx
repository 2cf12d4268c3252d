import type { ReactNode } from 'react';
import { createPortal } from 'react-dom';
import type { Point } from '@/ui/page-scale';
import { useLayerStyle } from '@/ui/ScaledPage';

/** Floats above a point of the window. */
export function FloatingTooltip({
  position,
  children,
}: {
  position: Point | null | undefined;
  children: ReactNode;
}) {
  const layer = useLayerStyle();
  if (!position) return null;
  return createPortal(
    <div
      className="pointer-events-none fixed z-[100]"
      style={{ left: position.x, top: position.y, transform: 'translate(-50%, calc(-100% - 12px))' }}
    >
      <div
        role="tooltip"
        style={layer}
        className="max-w-[calc(var(--room-width)-16px)] rounded-md border bg-popover px-2 py-1 text-xs whitespace-nowrap text-popover-foreground shadow-raised"
      >
        {children}
      </div>
    </div>,
    document.body,
  );
}

/** What a click on a price does with which contract. */
export function TradeSideText({ side, contract }: { side: 'bid' | 'ask'; contract: ReactNode }) {
  return (
    <>
      <span className={side === 'ask' ? 'text-up' : 'text-down'}>{side === 'ask' ? '买入' : '卖出'}</span>{' '}
      {contract}
    </>
  );
}
