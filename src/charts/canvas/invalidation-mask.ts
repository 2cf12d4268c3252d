/** What a change asks the next frame to do. Masks are joined with `|`. */
export const InvalidationMask = {
  None: 0,
  Background: 1,
  /** Repaints the series layer, and fits the price scales to what is in view. */
  Series: 2,
  /** Painted layers on the series layer; repaints it. */
  Overlays: 4,
  Interaction: 8,
  /** Repaints the series layer. */
  Axes: 16,
  /** Fits the price scales even if another change of this frame could do without. */
  AutoScale: 32,
  /** The series layer is repainted, but the price scales stay as they are. */
  SkipAutoScale: 64,
  All: 1 | 2 | 4 | 8 | 16 | 32,
} as const;
