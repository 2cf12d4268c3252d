import type { Bar, VisibleEntry, VisibleRange } from '../bar';
import type { Viewport } from './viewport';
import { highLowOf, visibleEntries } from './visible-bars';

type SightNeeds = {
  view: Viewport;
  getDataList: () => readonly Bar[];
  dataIndexToCoordinate: (index: number) => number;
  /** Other bars may be on screen, or the same in other places. */
  sightChanged: (range: VisibleRange) => void;
};

const nothingInSight = (): VisibleRange => ({ from: 0, to: 0, realFrom: 0, realTo: 0 });

/** Which of the bars are on screen. */
export function createSight({ view, getDataList, dataIndexToCoordinate, sightChanged }: SightNeeds) {
  let range = nothingInSight();
  // Worked out when somebody asks: with all bars on screen they are many.
  let entries: VisibleEntry[] | null = null;
  let highLow: ReturnType<typeof highLowOf> | null = null;

  function setRange(value: VisibleRange): void {
    range = value;
    entries = null;
    highLow = null;
  }

  function adjustSight(): void {
    setRange(view.adjust(getDataList().length));
    sightChanged(range);
  }

  return {
    adjustSight,
    dropSight: () => setRange(nothingInSight()),

    /** True when it is another, and so other bars may be on screen. */
    setTotalBarSpace(width: number): boolean {
      // A hidden chart has no width; its place among the bars must outlast that.
      if (width === view.width || width <= 0) return false;
      view.width = width;
      adjustSight();
      return true;
    },

    getVisibleRange: () => range,
    getVisibleRangeDataList(): VisibleEntry[] {
      entries ??= visibleEntries(getDataList(), range, dataIndexToCoordinate);
      return entries;
    },
    getVisibleRangeHighLowPrice(): ReturnType<typeof highLowOf> {
      highLow ??= highLowOf(getDataList(), range, dataIndexToCoordinate);
      return highLow;
    },
  };
}
