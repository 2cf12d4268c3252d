import type { Coordinate } from '../bar';
import { SCALE_MULTIPLIER } from '../constants';
import type { StoreImp } from '../store/store';
import { Animation } from '../utils/animation';
import { binarySearchNearest } from '../utils/nearest';

type MovementNeeds = {
  store: Pick<
    StoreImp,
    | 'startScroll'
    | 'scroll'
    | 'zoom'
    | 'getBarSpace'
    | 'getDataList'
    | 'getInitialOffsetRightDistance'
    | 'getLastBarRightSideDiffBarCount'
    | 'dataIndexToCoordinate'
  >;
  /** A swipe that still moves the bars gives way to whoever else does. */
  stopFling: () => void;
};

/** Scrolls and zooms a chart, at once or over a time. */
export function createMovement({ store, stopFling }: MovementNeeds) {
  /** Towards older bars when positive. */
  function scrollByDistance(distance: number, duration = 0): void {
    stopFling();
    store.startScroll();
    if (!(duration > 0)) {
      store.scroll(distance);
      return;
    }
    new Animation({ duration }).doFrame((elapsed) => store.scroll((distance * elapsed) / duration)).start();
  }

  /** Puts the bar at the right edge, as far as the limits allow. */
  function scrollToDataIndex(index: number, duration?: number): void {
    const slots = store.getLastBarRightSideDiffBarCount() + store.getDataList().length - 1 - index;
    scrollByDistance(slots * store.getBarSpace().bar, duration);
  }

  /** 1.05 makes bars 5 % wider; what stands at the coordinate stays there. */
  function zoomAtCoordinate(scale: number, coordinate?: Partial<Coordinate>, duration = 0): void {
    const { bar } = store.getBarSpace();
    const wanted = bar * scale - bar;
    if (!(duration > 0)) {
      store.zoom((wanted / bar) * SCALE_MULTIPLIER, coordinate);
      return;
    }
    let reached = 0;
    const step = (elapsed: number) => {
      const progress = (wanted * elapsed) / duration;
      const ratio = (progress - reached) / store.getBarSpace().bar;
      reached = progress;
      store.zoom(ratio * SCALE_MULTIPLIER, coordinate);
    };
    new Animation({ duration }).doFrame(step).start();
  }

  function zoomAtDataIndex(scale: number, index: number, duration?: number): void {
    zoomAtCoordinate(scale, { x: store.dataIndexToCoordinate(index), y: 0 }, duration);
  }

  return {
    scrollByDistance,
    scrollToDataIndex,
    scrollToRealTime(duration?: number): void {
      const { bar } = store.getBarSpace();
      const slots = store.getLastBarRightSideDiffBarCount() - store.getInitialOffsetRightDistance() / bar;
      scrollByDistance(slots * bar, duration);
    },
    scrollToTimestamp(timestamp: number, duration?: number): void {
      const bars = store.getDataList();
      if (bars.length > 0) scrollToDataIndex(binarySearchNearest(bars, 'timestamp', timestamp), duration);
    },

    zoomAtCoordinate,
    zoomAtDataIndex,
    zoomAtTimestamp(scale: number, timestamp: number, duration?: number): void {
      const bars = store.getDataList();
      if (bars.length > 0)
        zoomAtDataIndex(scale, binarySearchNearest(bars, 'timestamp', timestamp), duration);
    },
  };
}
