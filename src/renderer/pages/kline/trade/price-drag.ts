import { type PointerEvent as ReactPointerEvent, useEffect, useRef } from 'react';
import { pointIn } from '@/ui/page-scale';

/** So far a press may move, in pixels of the page, and still be a click. */
const DRAG_THRESHOLD = 4;

export interface DragHandlers {
  /** At a height of the surface; only once the press has become a drag. */
  readonly onMove: (y: number) => void;
  /** Also after a press that never became a drag. */
  readonly onRelease: (hasMoved: boolean) => void;
  /** Given up by a key, or because the pointer or the component was lost. */
  readonly onCancel: () => void;
}

/** The click that ends a drag is none. It follows the release at once. */
function swallowClick(): void {
  const swallow = (event: MouseEvent) => {
    event.preventDefault();
    event.stopPropagation();
  };
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, true));
}

/** After a drag that ended before its release. */
function swallowLaterClick(): void {
  const waiting = new AbortController();
  const { signal } = waiting;
  const end = (event: Event) => {
    waiting.abort();
    if (event.type === 'pointerup') swallowClick();
  };
  for (const name of ['pointerup', 'pointercancel', 'pointerdown']) {
    window.addEventListener(name, end, { capture: true, signal });
  }
}

interface PriceDrag {
  /** Ends it without calling back; yields whether it was still going on. */
  readonly stop: () => boolean;
  readonly cancel: () => void;
}

/** Follows a press on something that stands on a price. The pointer belongs to it until the release, wherever it goes. */
function startPriceDrag(event: ReactPointerEvent, surface: HTMLElement, handlers: DragHandlers): PriceDrag {
  const { pointerId } = event;
  const target = event.currentTarget;
  const startY = pointIn(surface, event).y;
  const following = new AbortController();
  const { signal } = following;
  let hasMoved = false;

  const end = (isReleased: boolean): boolean => {
    if (signal.aborted) return false;
    following.abort();
    if (hasMoved) (isReleased ? swallowClick : swallowLaterClick)();
    if (target.hasPointerCapture(pointerId)) target.releasePointerCapture(pointerId);
    return true;
  };
  const listen = (
    name: 'pointermove' | 'pointerup' | 'pointercancel' | 'lostpointercapture',
    listener: (event: PointerEvent) => void,
  ) => {
    const own = (given: PointerEvent) => {
      if (given.pointerId === pointerId) listener(given);
    };
    // The document hears of a pointer whose element is gone, too.
    document.addEventListener(name, own, { capture: true, signal });
  };
  const cancel = () => {
    if (end(false)) handlers.onCancel();
  };

  target.setPointerCapture(pointerId);
  listen('pointermove', (moved) => {
    const { y } = pointIn(surface, moved);
    hasMoved ||= Math.abs(y - startY) >= DRAG_THRESHOLD;
    if (!hasMoved) return;
    moved.preventDefault();
    handlers.onMove(y);
  });
  listen('pointerup', (released) => {
    if (hasMoved) released.preventDefault();
    end(true);
    handlers.onRelease(hasMoved);
  });
  listen('pointercancel', cancel);
  listen('lostpointercapture', cancel);
  // It ends the drag alone, not also a ticket that is open beside it.
  const press = (key: KeyboardEvent) => {
    if (key.key !== 'Escape') return;
    key.preventDefault();
    key.stopImmediatePropagation();
    cancel();
  };
  window.addEventListener('keydown', press, { capture: true, signal });
  return { stop: () => end(false), cancel };
}

/** One drag at a time, which ends with its component. */
export function usePriceDrag() {
  const running = useRef<PriceDrag | null>(null);
  const stop = () => running.current?.stop() ?? false;
  useEffect(() => () => running.current?.cancel(), []);
  return {
    stop,
    /** Only the mouse's main button drags. */
    start(event: ReactPointerEvent, surface: HTMLElement | null, handlers: DragHandlers): boolean {
      if (!surface || event.pointerType !== 'mouse' || event.button !== 0) return false;
      stop();
      running.current = startPriceDrag(event, surface, handlers);
      return true;
    },
  };
}
