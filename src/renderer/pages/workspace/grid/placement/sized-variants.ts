import type { Size } from './cells';
import { leastHeight, leastWidth, type NewWidget } from './placement-types';

/** Every size that will do for a new widget, the wanted one first, then by area. */
export function getSizedWidgets({ layout }: NewWidget): readonly Size[] {
  const sizes: Size[] = [];
  for (let w = layout.w; w >= leastWidth(layout); w -= 1) {
    for (let h = layout.h; h >= leastHeight(layout); h -= 1) sizes.push({ w, h });
  }
  // Of two sizes with the same area the one with the smaller total shrink, then the wider one.
  return sizes.sort((a, b) => b.w * b.h - a.w * a.h || b.w + b.h - (a.w + a.h) || b.w - a.w);
}
