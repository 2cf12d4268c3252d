import type { StoreImp } from '../store/store';

const unlessNegative = (set: (value: number) => void) => (value: number) => {
  if (value >= 0) set(value);
};

/** How wide bars are, which are on screen, and how far the hands may move them. */
export function createViewControls({ store }: { store: StoreImp }) {
  return {
    getBarSpace: store.getBarSpace,
    setBarSpace: (space: number) => store.setBarSpace(space),
    getVisibleRange: store.getVisibleRange,

    getOffsetRightDistance: store.getOffsetRightDistance,
    setOffsetRightDistance: (distance: number) => store.setOffsetRightDistance(distance, true),
    setMaxOffsetLeftDistance: unlessNegative(store.setMaxOffsetLeftDistance),
    setMaxOffsetRightDistance: unlessNegative(store.setMaxOffsetRightDistance),
    setLeftMinVisibleBarCount: unlessNegative((count) => store.setLeftMinVisibleBarCount(Math.ceil(count))),
    setRightMinVisibleBarCount: unlessNegative((count) => store.setRightMinVisibleBarCount(Math.ceil(count))),

    isZoomEnabled: store.isZoomEnabled,
    setZoomEnabled: store.setZoomEnabled,
    getZoomAnchor: store.getZoomAnchor,
    setZoomAnchor: store.setZoomAnchor,
    isScrollEnabled: store.isScrollEnabled,
    setScrollEnabled: store.setScrollEnabled,
  };
}
