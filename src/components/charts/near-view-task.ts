import { frameClock } from '@/charts/surface/shared-frame-clock';
import type { Task } from './frame-task';

/** What drawing may take of a frame. A page of sixty charts would hold back keys and orders for half a second. */
const BUDGET_MS = 8;

/**
 * The usual margin, in pixels, for pages full of charts: drawn one after the other as they come near the view, they let
 * a key be heard that is pressed meanwhile.
 */
export const NEAR_VIEW = 240;

const queue = new Set<() => void>();

function drawSome(): void {
  const end = performance.now() + BUDGET_MS;
  try {
    for (const draw of queue) {
      queue.delete(draw);
      draw();
      if (performance.now() >= end) break;
    }
  } finally {
    if (queue.size > 0) frameClock.request(drawSome);
  }
}

function takeTurn(draw: () => void): void {
  if (queue.size === 0) frameClock.request(drawSome);
  queue.add(draw);
}

/** Runs once the element is within `margin` pixels of the view, in turn with all others that wait for theirs. */
export function createNearViewTask(
  getElement: () => HTMLElement | null,
  margin: number,
  run: () => void,
): Task {
  let isDue = false;
  let isNear = false;
  let watched: HTMLElement | null = null;

  const draw = () => {
    if (!isDue || !isNear) return;
    isDue = false;
    run();
  };
  // The scroll margin reaches past the edges of the boxes in which a page scrolls.
  const reach = { rootMargin: `${margin}px`, scrollMargin: `${margin}px` };
  const observer = new IntersectionObserver((entries) => {
    isNear = entries.at(-1)?.isIntersecting ?? false;
    if (isNear && isDue) takeTurn(draw);
  }, reach);

  return {
    schedule() {
      isDue = true;
      const element = getElement();
      if (element !== watched) {
        observer.disconnect();
        isNear = false;
        if (element) observer.observe(element);
        watched = element;
      }
      if (isNear) takeTurn(draw);
    },
    cancel() {
      isDue = false;
      isNear = false;
      watched = null;
      observer.disconnect();
    },
  };
}
