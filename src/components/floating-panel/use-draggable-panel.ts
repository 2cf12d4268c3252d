import {
  type CSSProperties,
  type PointerEvent,
  useCallback,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { type Point, pointIn } from '@/ui/page-scale';
import {
  clamp,
  type PanelOffset,
  type PanelPlacement,
  resolveMinTop,
  TARVIK_COMMAND_BAR_ID,
  toTransform,
} from './panel-place';

type DraggablePanelOptions = {
  /** Pixels to the edges of the parent and below the command bar. */
  margin?: number;
  /** The owner's; the panel moves back towards it when space returns. */
  offset: PanelOffset;
  /** Told once, when a drag ends. */
  onOffsetChange: (offset: PanelOffset) => void;
  placement: PanelPlacement;
};

type Drag = { pointerId: number; from: Point; start: PanelOffset };

/** Lets a panel float in its parent element, dragged by a handle. */
export function useDraggablePanel({ margin = 8, offset, onOffsetChange, placement }: DraggablePanelOptions) {
  const [panel, setPanel] = useState<HTMLElement | null>(null);
  const live = useRef(offset);
  const drag = useRef<Drag>(undefined);
  /** What it was when the panel opened, or was last let go. */
  const placedHeight = useRef<number>(undefined);

  const apply = (wanted: PanelOffset) => {
    const parent = panel?.parentElement;
    if (!panel || !parent) return;
    const minTop = resolveMinTop(parent, margin);
    live.current = clamp(wanted, panel, parent, placement, margin);
    panel.style.transform = toTransform(placement, live.current);
    panel.style.maxHeight = `${parent.clientHeight - minTop - margin}px`;
    if (placement === 'top-right') panel.style.top = `${minTop}px`;
  };
  const snap = useEffectEvent(() => {
    // Narrower than this it is hidden or not laid out yet.
    if (!panel || panel.offsetWidth < 2 || drag.current) return;
    placedHeight.current ??= panel.offsetHeight;
    // A line that comes or goes must not push another button of the panel under the pointer: its top stays.
    const growth = placement === 'center' ? panel.offsetHeight - placedHeight.current : 0;
    apply({ x: offset.x, y: offset.y + growth / 2 });
  });

  useLayoutEffect(() => {
    if (!panel) return;
    const observer = new ResizeObserver(() => snap());
    const watched = [panel, panel.parentElement, document.getElementById(TARVIK_COMMAND_BAR_ID)];
    for (const element of watched) if (element) observer.observe(element);
    return () => observer.disconnect();
  }, [panel]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them asks for another place
  useLayoutEffect(() => snap(), [panel, offset.x, offset.y, margin, placement]);

  const end = (event: PointerEvent<HTMLElement>) => {
    if (drag.current?.pointerId !== event.pointerId) return;
    drag.current = undefined;
    placedHeight.current = panel?.offsetHeight;
    onOffsetChange(live.current);
    if (event.currentTarget.hasPointerCapture(event.pointerId)) {
      event.currentTarget.releasePointerCapture(event.pointerId);
    }
  };
  const panelStyle: CSSProperties =
    placement === 'center' ? { left: '50%', top: '50%' } : { right: 2 * margin, top: margin };

  return {
    panelRef: useCallback((element: HTMLElement | null) => setPanel(element), []),
    panelStyle,
    dragHandleProps: {
      onPointerDown(event: PointerEvent<HTMLElement>) {
        if (!panel?.parentElement || event.button !== 0 || (event.target as Element).closest('button'))
          return;
        const { pointerId } = event;
        drag.current = { pointerId, from: pointIn(panel.parentElement, event), start: live.current };
        event.currentTarget.setPointerCapture(pointerId);
        event.preventDefault();
      },
      onPointerMove(event: PointerEvent<HTMLElement>) {
        const { current } = drag;
        if (!panel?.parentElement || current?.pointerId !== event.pointerId) return;
        const { x, y } = pointIn(panel.parentElement, event);
        apply({ x: current.start.x + x - current.from.x, y: current.start.y + y - current.from.y });
      },
      onPointerUp: end,
      onPointerCancel: end,
    },
  };
}
