import type { Bar, Period } from '../bar';
import {
  dataIndexToTimestamp,
  floatIndexToTimestamp,
  timestampToDataIndex,
  timestampToFloatIndex,
} from './time-index';
import type { Viewport } from './viewport';

type BarPlacesNeeds = {
  view: Viewport;
  getDataList: () => readonly Bar[];
  getPeriod: () => Period | null;
};

/** Where a bar stands on the screen, and for which time. */
export function createBarPlaces({ view, getDataList, getPeriod }: BarPlacesNeeds) {
  return {
    /** Bars stand on whole pixels, so that their wicks are sharp; what lies between them does not. */
    dataIndexToCoordinate(dataIndex: number): number {
      const x = view.centreOf(dataIndex, getDataList().length);
      return Number.isInteger(dataIndex) ? Math.floor(x) : x;
    },
    coordinateToDataIndex: (x: number) => view.indexAt(x, getDataList().length),
    coordinateToFloatIndex: (x: number) => view.floatIndexAt(x, getDataList().length),

    dataIndexToTimestamp: (index: number) => dataIndexToTimestamp(getDataList(), getPeriod(), index),
    timestampToDataIndex: (timestamp: number) => timestampToDataIndex(getDataList(), getPeriod(), timestamp),
    floatIndexToTimestamp: (index: number) => floatIndexToTimestamp(getDataList(), getPeriod(), index),
    timestampToFloatIndex: (timestamp: number) => timestampToFloatIndex(getDataList(), timestamp),
  };
}
