import { boxIn, elementScale } from '@/ui/page-scale';
import { clampTipPosition } from '../sheet/tip-position';

/** Places a tip that hangs on the body beside the pointer, wherever in the window there is room for it. */
export const placeTipInWindow =
  (getElement: () => HTMLElement | null) =>
  (
    [x, y]: [number, number],
    _items: unknown,
    _tip: unknown,
    _item: unknown,
    { contentSize }: { contentSize: [number, number] },
  ): [number, number] => {
    const element = getElement();
    if (!element) return [x, y];
    const { left, top } = boxIn(document.body, element);
    const scale = elementScale(element);
    const [w, h] = contentSize;
    const { clientWidth, clientHeight } = document.documentElement;
    const place = clampTipPosition(left + x * scale, top + y * scale, clientWidth, clientHeight, { w, h });
    return [(place.left - left) / scale, (place.top - top) / scale];
  };
