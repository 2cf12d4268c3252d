/*
 * Lets a pointer pull a scrolling area without turning the pull into a click. A press is only
 * remembered; a move of at least 4 pixels starts the pull, and its release arms the swallowing of
 * one click. Whether a pull is on is kept as a class on the body, shared by the whole page, while
 * the press and the timer belong to one call.
 */
import { type Point, pointIn } from '@/ui/page-scale';

/** A press that moves less is a click. */
const DRAG_START_THRESHOLD_PX = 4;
const SURFACEMAP_DRAGGING_CLASS = 'surfacemap-dragging';

/** What has a use of its own for a press. */
const NOT_DRAGGED = [
  ...['a', 'button', 'input', 'textarea', 'select', 'label'],
  ...['[role="button"]', '[contenteditable]:not([contenteditable="false"])', '[data-no-drag]'],
].join();

export const isSurfacemapDragging = () => document.body.classList.contains(SURFACEMAP_DRAGGING_CLASS);

/**
 * A mouse must use its main button; a finger is left out. closest also refuses a press on
 * something inside a control, such as an icon in a button.
 */
const mayStart = ({ isPrimary, pointerType, button, target }: PointerEvent) =>
  isPrimary &&
  pointerType !== 'touch' &&
  (pointerType !== 'mouse' || button === 0) &&
  target instanceof Element &&
  !target.closest(NOT_DRAGGED);

interface Press {
  readonly pointerId: number;
  readonly at: Point;
  readonly scrollLeft: number;
  readonly scrollTop: number;
}

/** Lets the mouse pull the ground of an area that scrolls. Returns the end of it. */
export function startDragScroll(area: HTMLElement, onStart: () => void): () => void {
  let press: Press | undefined;
  let swallowing: ReturnType<typeof setTimeout> | undefined;
  const ends = new AbortController();
  const listen = <Type extends keyof HTMLElementEventMap>(
    type: Type,
    listener: (event: HTMLElementEventMap[Type]) => void,
    capture = false,
  ) => area.addEventListener(type, listener, { capture, signal: ends.signal });

  // Without a pull it returns before the timer, so the click of a short press goes through.
  function stop(): void {
    press = undefined;
    if (!isSurfacemapDragging()) return;
    document.body.classList.remove(SURFACEMAP_DRAGGING_CLASS);
    // The click that comes with the release was meant for no tile.
    clearTimeout(swallowing);
    // If no click comes with the release, this lapses at once and a later click is not lost.
    swallowing = setTimeout(() => {
      swallowing = undefined;
    });
  }

  listen('pointerdown', (event) => {
    if (!mayStart(event)) return;
    const { pointerId } = event;
    const { scrollLeft, scrollTop } = area;
    press = { pointerId, at: pointIn(area, event), scrollLeft, scrollTop };
  });
  listen('pointermove', (event) => {
    if (press?.pointerId !== event.pointerId) return;
    // Released outside the area before the pull had begun.
    if (event.buttons === 0) return stop();
    const { x, y } = pointIn(area, event);
    const [dx, dy] = [x - press.at.x, y - press.at.y];
    if (!isSurfacemapDragging()) {
      if (Math.max(Math.abs(dx), Math.abs(dy)) < DRAG_START_THRESHOLD_PX) return;
      // Captured only now: captured at the press, a plain click would lose its own target. From
      // here moves arrive even from outside the area.
      area.setPointerCapture(event.pointerId);
      document.body.classList.add(SURFACEMAP_DRAGGING_CLASS);
      onStart();
    }
    event.preventDefault();
    // Counted from the offsets at the press, not step by step, so no rounding adds up.
    area.scrollLeft = press.scrollLeft - dx;
    area.scrollTop = press.scrollTop - dy;
  });
  for (const type of ['pointerup', 'pointercancel', 'lostpointercapture'] as const) {
    listen(type, (event) => press?.pointerId === event.pointerId && stop());
  }
  // In the capture phase, so it runs before the handlers of the tiles inside.
  listen(
    'click',
    (event) => {
      if (swallowing === undefined) return;
      clearTimeout(swallowing);
      swallowing = undefined;
      event.preventDefault();
      event.stopPropagation();
    },
    true,
  );
  // The timer is cleared last because stop may set a new one.
  return () => {
    ends.abort();
    stop();
    clearTimeout(swallowing);
  };
}
