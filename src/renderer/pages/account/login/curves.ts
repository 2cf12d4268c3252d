/** The grid on which the curves are laid out; it fills the panel's height. */
export const VIEW_BOX = { width: 696, height: 316 } as const;

/** The 36 curves of one layer of the login panel; the layer with the other sign mirrors their shifts. */
export interface Curve {
  path: string;
  width: number;
  opacity: number;
}

export function curvesOf(position: 1 | -1): Curve[] {
  return Array.from({ length: 36 }, (_, i) => {
    const k = 5 * i * position;
    const m = 6 * i;
    return {
      path:
        `M${-380 + k} ${-189 - m}C${-380 + k} ${-189 - m} ${-312 + k} ${216 - m} ${152 - k} ${343 - m}` +
        `C${616 - k} ${470 - m} ${684 - k} ${875 - m} ${684 - k} ${875 - m}`,
      width: 0.5 + 0.03 * i,
      opacity: 0.1 + 0.03 * i,
    };
  });
}

/** How much of a curve is drawn, from where, and how strongly, at a moment of its cycle from 0 to 1. */
export function strokeAt(progress: number) {
  const thereAndBack = progress < 0.5 ? 2 * progress : 2 - 2 * progress;
  return { length: 0.3 + 0.7 * progress, offset: thereAndBack, opacity: 0.3 + 0.3 * thereAndBack };
}
