import { clamp } from '@/shared-core/format/numbers';

/** The ladder is a strip of so many prices, of which the view shows a stretch. In pixels of the page. */
export const LADDER_ROW_COUNT = 101;
export const ROW_HEIGHT = 30;
const CONTENT_H = LADDER_ROW_COUNT * ROW_HEIGHT;

export const PRICE_COL_WIDTH = 66;
/** Keeps bars and the pointer's label off the edges. */
export const PAD_X = 4;
export const LADDER_FONT = '600 12px ui-sans-serif, system-ui, sans-serif';

export const clampScroll = (y: number, viewHeight: number): number =>
  clamp(y, 0, Math.max(0, CONTENT_H - viewHeight));

/** Puts the middle row just above the middle of the view. */
export const scrollToCenter = (viewHeight: number): number =>
  clampScroll(CONTENT_H / 2 + ROW_HEIGHT / 2 - viewHeight / 2, viewHeight);
