import { type RefObject, useEffect } from 'react';
import { PointerTracker } from '@/charts/surface/pointer-tracker';
import { pointIn } from '@/ui/page-scale';
import type { BubbleField } from './bubble-field';

const WHEEL_STEP = 0.002;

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
    const fingers = new PointerTracker();
    const place = (event: PointerEvent) => {
      const { x, y } = pointIn(element, event);
      fingers.upsert(event.pointerId, x, y, event.timeStamp, 'touch');
    };
    element.addEventListener(
      'wheel',
      (event) => {
        event.preventDefault();
        field.current?.zoomAt(pointIn(element, event), Math.exp(-event.deltaY * WHEEL_STEP));
      },
      { ...options, passive: false },
    );
    element.addEventListener('pointerdown', place, options);
    element.addEventListener(
      'pointermove',
      (event) => {
        if (!fingers.get(event.pointerId)) return;
        const before = Math.max(1, fingers.span());
        place(event);
        const middle = fingers.centroid();
        if (middle && fingers.size > 1) field.current?.zoomAt(middle, Math.max(1, fingers.span()) / before);
      },
      options,
    );
    for (const type of ['pointerup', 'pointercancel', 'pointerleave'] as const) {
      element.addEventListener(type, (event) => fingers.remove(event.pointerId), options);
    }
    return () => end.abort();
  }, [host, field, enabled]);
}
