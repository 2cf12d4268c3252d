import { type PointerEvent, useRef } from 'react';
import { type Point, pointIn } from '@/ui/page-scale';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { resizeSelector, type SelectorSize } from './resize-selector';

/** Dragged by it, the selector takes another size and keeps it. */
export function ResizeCorner({ onResize }: { onResize: (size: SelectorSize | null) => void }) {
  const drag = useRef<{ start: Point; from: SelectorSize; size: SelectorSize }>(undefined);
  // The selector itself moves where the window gives it no room; the window doesn't.
  const pointOf = (event: PointerEvent) => pointIn(document.documentElement, event);

  const end = () => {
    if (!drag.current) return;
    useWorkspaceStore.setState({ productSelectorSize: drag.current.size });
    drag.current = undefined;
    onResize(null);
  };
  return (
    <div
      title="调整大小"
      className="absolute right-0 bottom-0 size-3.5 cursor-nwse-resize touch-none border-r-2 border-b-2 border-muted-foreground/40 hover:border-primary-ink"
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        const from = useWorkspaceStore.getState().productSelectorSize;
        drag.current = { start: pointOf(event), from, size: from };
        event.currentTarget.setPointerCapture(event.pointerId);
        event.preventDefault();
      }}
      onPointerMove={(event) => {
        if (!drag.current) return;
        const { start, from } = drag.current;
        const { x, y } = pointOf(event);
        drag.current.size = resizeSelector(from, { x: x - start.x, y: y - start.y });
        onResize(drag.current.size);
      }}
      onPointerUp={end}
      onPointerCancel={end}
      onLostPointerCapture={end}
    />
  );
}
