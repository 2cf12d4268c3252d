import type { Coordinate } from '../bar';
import { PaneIdConstants } from '../constants';
import type { ChartPoint } from '../contract';
import type { PaneStack } from '../layout/pane-stack';
import type { StoreImp } from '../store/store';

type ConversionNeeds = {
  stack: PaneStack;
  store: Pick<
    StoreImp,
    'dataIndexToCoordinate' | 'coordinateToDataIndex' | 'timestampToDataIndex' | 'dataIndexToTimestamp'
  >;
};
type ConversionFilter = { paneId?: string; yAxisId?: string; absolute?: boolean };

/** Where on the screen a time or a value stands, and what stands there. */
export function createConversion({ stack, store }: ConversionNeeds) {
  function placeOf({ paneId = PaneIdConstants.CANDLE, yAxisId, absolute }: ConversionFilter) {
    const pane = stack.findContent(paneId);
    if (!pane) return null;
    return { yAxis: pane.getYAxisComponentById(yAxisId), top: absolute ? pane.getBounding().top : 0 };
  }

  function convertToPixel(points: ChartPoint[], filter?: ConversionFilter): Partial<Coordinate>[];
  function convertToPixel(point: ChartPoint, filter?: ConversionFilter): Partial<Coordinate>;
  function convertToPixel(points: ChartPoint | ChartPoint[], filter: ConversionFilter = {}) {
    const place = placeOf(filter);
    if (!place) return Array.isArray(points) ? [] : {};
    const { yAxis, top } = place;
    const convert = ({ timestamp, dataIndex, value }: ChartPoint): Partial<Coordinate> => {
      const index = timestamp === undefined ? dataIndex : store.timestampToDataIndex(timestamp);
      return {
        ...(index !== undefined && { x: store.dataIndexToCoordinate(index) }),
        ...(value !== undefined && yAxis && { y: yAxis.convertToPixel(value) + top }),
      };
    };
    return Array.isArray(points) ? points.map(convert) : convert(points);
  }

  function convertFromPixel(coordinates: Partial<Coordinate>[], filter?: ConversionFilter): ChartPoint[];
  function convertFromPixel(coordinate: Partial<Coordinate>, filter?: ConversionFilter): ChartPoint;
  function convertFromPixel(
    coordinates: Partial<Coordinate> | Partial<Coordinate>[],
    filter: ConversionFilter = {},
  ) {
    const place = placeOf(filter);
    if (!place) return Array.isArray(coordinates) ? [] : {};
    const { yAxis, top } = place;
    const convert = ({ x, y }: Partial<Coordinate>): ChartPoint => {
      const dataIndex = x === undefined ? undefined : store.coordinateToDataIndex(x);
      const timestamp = dataIndex === undefined ? null : store.dataIndexToTimestamp(dataIndex);
      return {
        ...(dataIndex !== undefined && { dataIndex }),
        ...(timestamp !== null && { timestamp }),
        ...(y !== undefined && yAxis && { value: yAxis.convertFromPixel(y - top) }),
      };
    };
    return Array.isArray(coordinates) ? coordinates.map(convert) : convert(coordinates);
  }

  return { convertToPixel, convertFromPixel };
}
