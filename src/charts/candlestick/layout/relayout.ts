import type { LayoutFlags } from '../contract';

/** Labels or formats are others: everything is measured and drawn anew. */
export const RELAYOUT_ALL: LayoutFlags = {
  measureHeight: true,
  measureWidth: true,
  update: true,
  buildYAxisTick: true,
  forceBuildYAxisTick: true,
};
export const RELAYOUT_AXES: LayoutFlags = { ...RELAYOUT_ALL, measureHeight: undefined };
/** Other bars or values are on screen. */
export const RELAYOUT_VIEW: LayoutFlags = { measureWidth: true, update: true, buildYAxisTick: true };
