/*
 * Turns the wheel and two-finger gestures on the host element into zoomAt calls on the bubble
 * field. The pointer listeners share a map of finger positions: a press adds one, a move updates
 * it and measures against the other finger, and a lift, cancel or leave removes it. One abort
 * signal takes the listeners off when the effect ends.
 */
import { type RefObject, useEffect } from 'react';
import { type Point, pointIn } from '@/ui/page-scale';
import type { BubbleField } from './bubble-field';

const WHEEL_STEP = 0.002;

const middleOf = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/** Enlarges the chart by the wheel and by two fingers; one finger leaves it where it is. */
export function useZoom(
  host: RefObject<HTMLElement | null>,
  field: RefObject<BubbleField | null>,
  enabled: boolean,
): void {
  useEffect(() => {
    const element = host.current;
    if (!element || !enabled) return;
    const end = new AbortController();
    const options = { signal: end.signal };
    const fingers = new Map<number, Point>();
    element.addEventListener(
      'wheel',
      (event) => {
        // Works only because this listener is registered as not passive; otherwise the page would
        // scroll along.
        event.preventDefault();
        // A deltaY of -100 gives exp(0.2), about 1.22, and +100 gives about 0.82, so equal turns
        // back and forth cancel out.
        field.current?.zoomAt(pointIn(element, event), Math.exp(-event.deltaY * WHEEL_STEP));
      },
      { ...options, passive: false },
    );
    element.addEventListener(
      'pointerdown',
      (event) => fingers.set(event.pointerId, pointIn(element, event)),
      options,
    );
    element.addEventListener(
      'pointermove',
      (event) => {
        const before = fingers.get(event.pointerId);
        const [other] = [...fingers].flatMap(([id, at]) => (id === event.pointerId ? [] : [at]));
        if (!before) return;
        const now = pointIn(element, event);
        fingers.set(event.pointerId, now);
        if (!other) return;
        // At least 1, so the division below never meets zero; fingers going from 100 to 150 apart
        // enlarge by 1.5.
        const distance = (from: Point) => Math.max(1, Math.hypot(from.x - other.x, from.y - other.y));
        field.current?.zoomAt(middleOf(now, other), distance(now) / distance(before));
      },
      options,
    );
    for (const type of ['pointerup', 'pointercancel', 'pointerleave'] as const) {
      element.addEventListener(type, (event) => fingers.delete(event.pointerId), options);
    }
    return () => end.abort();
  }, [host, field, enabled]);
}
