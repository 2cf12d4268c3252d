import type { Point } from '@/ui/page-scale';

export type SelectorSize = { readonly width: number; readonly listHeight: number };

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), most);

/** The size when the corner has been dragged so far. */
export const resizeSelector = (from: SelectorSize, moved: Point): SelectorSize => ({
  width: between(320, from.width + moved.x, 640),
  listHeight: between(360, from.listHeight + moved.y, 420),
});
