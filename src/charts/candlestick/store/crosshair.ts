/*
 * Holds the crosshair in a closure and derives from its pixel place the bar, index and time under
 * it. Each call of setCrosshair stores a new object first and then decides whether to report and
 * redraw, so the callbacks already read the new state.
 */
import { clamp } from '@/shared-core/format/numbers';
import type { Bar, Crosshair } from '../bar';
import type { ChartStore } from '../contract';

type CrosshairNeeds = Pick<
  ChartStore,
  'coordinateToDataIndex' | 'dataIndexToCoordinate' | 'dataIndexToTimestamp'
> & {
  getDataList: () => readonly Bar[];
  redraw: () => void;
  /** The pointer moved it. */
  moved: (crosshair: Crosshair) => void;
};
type CrosshairOptions = { notInvalidate?: boolean; notExecuteAction?: boolean; forceInvalidate?: boolean };

/** Where the pointer stands among the bars. */
export function createCrosshair(needs: CrosshairNeeds) {
  let crosshair: Crosshair = {};

  /** Without a place it stands for the newest bar. */
  function setCrosshair(place?: Crosshair | null, options: CrosshairOptions = {}): void {
    const { x, y, paneId } = place ?? {};
    const bars = needs.getDataList();
    const lastIndex = bars.length - 1;
    const realDataIndex = x === undefined ? lastIndex : needs.coordinateToDataIndex(x);
    // The bar comes from the clamped index, the position from the unclamped one: with 20 bars and
    // the pointer at index 25, kLineData is bar 19 while realX belongs to 25.
    const dataIndex = clamp(realDataIndex, 0, lastIndex);
    const previous = crosshair;
    crosshair = {
      x,
      y,
      paneId,
      realX: needs.dataIndexToCoordinate(realDataIndex),
      kLineData: bars[dataIndex],
      realDataIndex,
      dataIndex,
      timestamp: needs.dataIndexToTimestamp(realDataIndex) ?? undefined,
    };
    const isElsewhere = previous.x !== x || previous.y !== y || previous.paneId !== paneId;
    // The refresh passes the stored place and ends here, with the derived fields renewed and
    // nobody told.
    if (!isElsewhere && !options.forceInvalidate) return;
    if (place && paneId !== undefined && crosshair.kLineData && !options.notExecuteAction) needs.moved(place);
    if (!options.notInvalidate) needs.redraw();
  }

  return {
    getCrosshair: () => crosshair,
    setCrosshair,
    /** Other bars may stand where it is. */
    refreshCrosshair: () => setCrosshair(crosshair, { notInvalidate: true }),
    dropCrosshair(): void {
      crosshair = {};
    },
  };
}
