import type { LoadType } from './data-loader';
import { DEFAULT_OFFSET_RIGHT_DISTANCE, type Viewport } from './viewport';

type ScrollingNeeds = {
  view: Viewport;
  viewChanged: () => void;
  /** By so many pixels, as far as the limits allowed. */
  scrolled: (distance: number) => void;
};

/** The chart's place among the bars. */
export function createScrolling({ view, viewChanged, scrolled }: ScrollingNeeds) {
  let offsetRightDistance = DEFAULT_OFFSET_RIGHT_DISTANCE;
  let start = 0;
  let enabled = true;

  function keepPlace(newBars: number): void {
    view.rightSpace -= newBars;
    start -= newBars;
  }

  return {
    placeLoaded(type: LoadType, count: number): void {
      if (type === 'init') view.rightSpace = offsetRightDistance / view.barSpace;
      if (type === 'backward') keepPlace(count);
    },
    /** Who looks at the past keeps it, also in the middle of a drag. */
    placeNext(): void {
      if (view.rightSpace < 0) keepPlace(1);
    },

    setOffsetRightDistance(distance: number, update = false): void {
      const { limitedBy, maxOffsetDistance } = view;
      offsetRightDistance = limitedBy === 'distance' ? Math.min(maxOffsetDistance.right, distance) : distance;
      view.rightSpace = offsetRightDistance / view.barSpace;
      if (update) viewChanged();
    },
    getInitialOffsetRightDistance: () => offsetRightDistance,
    /** The empty space right of the last bar as it is now. */
    getOffsetRightDistance: () => Math.max(0, view.rightSpace * view.barSpace),
    getLastBarRightSideDiffBarCount: () => view.rightSpace,
    setLastBarRightSideDiffBarCount(count: number): void {
      view.rightSpace = count;
    },

    isScrollEnabled: () => enabled,
    setScrollEnabled(value: boolean): void {
      enabled = value;
    },

    startScroll(): void {
      start = view.rightSpace;
    },
    /** By so many pixels since `startScroll`; a positive distance brings older bars into view. */
    scroll(distance: number): void {
      if (!enabled) return;
      const { barSpace } = view;
      const before = view.rightSpace * barSpace;
      view.rightSpace = start - distance / barSpace;
      viewChanged();
      const moved = Math.round(before - view.rightSpace * barSpace);
      if (moved !== 0) scrolled(moved);
    },
  };
}
