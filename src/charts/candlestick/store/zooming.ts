/*
 * Changes the width of bars, directly or by zooming around a point that keeps its place. A zoom
 * notes which fractional index stands under its anchor, sets the new width through setBarSpace,
 * and corrects rightSpace before viewChanged is called, so the callback finds width and scroll
 * position in step. Both live in the shared view.
 */
import type { Bar, Crosshair } from '../bar';
import { SCALE_MULTIPLIER } from '../constants';
import type { LayoutOptions, ZoomAnchor } from '../options';
import type { Viewport } from './viewport';

type ZoomingNeeds = {
  view: Viewport;
  getDataList: () => readonly Bar[];
  getLayoutOptions: () => LayoutOptions;
  getZoomAnchor: () => ZoomAnchor;
  getCrosshair: () => Crosshair;
  viewChanged: () => void;
  /** Bars are now so many times as wide. */
  zoomed: (scale: number) => void;
};

/** How wide bars are. */
export function createZooming(needs: ZoomingNeeds) {
  const { view, getDataList } = needs;
  // Only zoom heeds this; setBarSpace works regardless.
  let enabled = true;

  function setBarSpace(barSpace: number, adjustBefore?: () => void): void {
    const { min, max } = needs.getLayoutOptions().barSpaceLimit;
    // Written as a negation so that NaN is refused too. A width outside the limits is dropped, not
    // clamped.
    if (!(barSpace >= min && barSpace <= max) || barSpace === view.barSpace) return;
    view.barSpace = barSpace;
    adjustBefore?.();
    needs.viewChanged();
  }

  return {
    getBarSpace: () => view.getBarSpace(),
    setBarSpace,

    isZoomEnabled: () => enabled,
    setZoomEnabled(value: boolean): void {
      enabled = value;
    },

    /** A scale of 1 makes bars a tenth wider. What stands under the anchor stays there. */
    zoom(scale: number, coordinate?: { x?: number } | null, position: 'main' | 'xAxis' = 'main'): void {
      if (!enabled) return;
      const count = getDataList().length;
      const x =
        needs.getZoomAnchor()[position] === 'last_bar'
          ? view.centreOf(count - 1, count)
          : (coordinate?.x ?? needs.getCrosshair().x ?? view.width / 2);
      const anchored = view.floatIndexAt(x, count);
      const before = view.barSpace;
      setBarSpace(before + (scale * before) / SCALE_MULTIPLIER, () => {
        // With 100 bars, a view 500 wide and a rightSpace of 8, x = 250 is index 82.5 at a bar
        // width of 10 and 95 at 20, so rightSpace becomes 8 - 12.5 = -4.5.
        view.rightSpace += anchored - view.floatIndexAt(x, count);
      });
      const ratio = view.barSpace / before;
      // A refused width leaves the ratio at 1, and zoomed is not called.
      if (ratio !== 1) needs.zoomed(ratio);
    },
  };
}
