import { pointIn } from '@/ui/page-scale';

/** A touch is a gesture from this distance on. */
const TOUCH_SLOP = 6;

interface SidewaysScroll {
  readonly enabled: boolean;
  readonly offsetX: number;
  readonly setOffsetX: (next: number) => void;
  /** The heads over the calls; what lies left of their end is the call side. */
  readonly callViewport: HTMLElement | null;
}

/**
 * Turns sideways wheels and touches into the table's offset. The two sides mirror each other: on both the columns
 * follow the finger, which makes the offset grow on the one and fall on the other.
 */
export function listenSideways(root: HTMLElement, scroll: SidewaysScroll): () => void {
  const end = new AbortController();
  const { signal } = end;
  const isOnCallSide = (point: { clientX: number; clientY: number }) => {
    const calls = scroll.callViewport;
    return calls !== null && pointIn(calls, point).x < calls.clientWidth;
  };

  let turned = 0;
  let frame = 0;
  const turnWheel = (event: WheelEvent) => {
    const { deltaX, deltaY, shiftKey } = event;
    const delta = deltaX || (shiftKey ? deltaY : 0);
    const isSideways = delta !== 0 && (shiftKey || Math.abs(deltaX) > Math.abs(deltaY));
    if (!scroll.enabled || !isSideways) return;
    event.preventDefault();
    turned += event.target instanceof HTMLCanvasElement && isOnCallSide(event) ? -delta : delta;
    frame ||= requestAnimationFrame(() => {
      const moved = turned;
      turned = 0;
      frame = 0;
      scroll.setOffsetX(scroll.offsetX + moved);
    });
  };

  let gesture: { x: number; y: number; offset: number; sign: 1 | -1; axis?: 'x' | 'y' } | undefined;
  const beginTouch = ({ touches }: TouchEvent) => {
    const touch = touches[0];
    gesture = undefined;
    if (!scroll.enabled || touches.length !== 1 || !touch || !scroll.callViewport) return;
    const sign = isOnCallSide(touch) ? 1 : -1;
    gesture = { ...pointIn(scroll.callViewport, touch), offset: scroll.offsetX, sign };
  };
  const moveTouch = (event: TouchEvent) => {
    const touch = event.touches[0];
    if (event.touches.length > 1) gesture = undefined;
    if (!gesture || !touch || !scroll.callViewport) return;
    const point = pointIn(scroll.callViewport, touch);
    const [x, y] = [point.x - gesture.x, point.y - gesture.y];
    if (!gesture.axis) {
      if (Math.max(Math.abs(x), Math.abs(y)) < TOUCH_SLOP) return;
      gesture.axis = Math.abs(x) > Math.abs(y) ? 'x' : 'y';
    }
    if (gesture.axis === 'y') return;
    event.preventDefault();
    scroll.setOffsetX(gesture.offset + gesture.sign * x);
  };

  root.addEventListener('wheel', turnWheel, { signal, passive: false });
  root.addEventListener('touchstart', beginTouch, { signal, passive: true });
  root.addEventListener('touchmove', moveTouch, { signal, passive: false });
  return () => {
    end.abort();
    cancelAnimationFrame(frame);
  };
}
