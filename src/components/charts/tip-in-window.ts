import { boxIn, elementScale } from '@/ui/page-scale';
import { clampTipPosition } from '../sheet/tip-position';

/** Places a tip that hangs on the body beside the pointer, at its chart's zoom, wherever there is room for it. */
export const placeTipInWindow =
  (getElement: () => HTMLElement | null) =>
  (
    [x, y]: [number, number],
    _items: unknown,
    tip: unknown,
    _item: unknown,
    { contentSize }: { contentSize: [number, number] },
  ): [number, number] => {
    const element = getElement();
    if (!element) return [x, y];
    const { left, top } = boxIn(document.body, element);
    const scale = elementScale(element);
    if (tip instanceof HTMLElement) tip.style.zoom = String(scale);
    const [w, h] = [contentSize[0] * scale, contentSize[1] * scale];
    const { clientWidth, clientHeight } = document.documentElement;
    const place = clampTipPosition(left + x * scale, top + y * scale, clientWidth, clientHeight, { w, h });
    // The chart turns the answer from its own pixels into the body's, and the tip multiplies those by its zoom.
    return [(place.left / scale - left) / scale, (place.top / scale - top) / scale];
  };
