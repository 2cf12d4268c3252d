import type { ChartPoint, ChartStore, Overlay, OverlaySettings } from '../contract';

const FIELDS = ['timestamp', 'dataIndex', 'value'] as const;

/** What of a point is known, and nothing else. */
export const knownFields = (point: ChartPoint): ChartPoint =>
  Object.fromEntries(FIELDS.map((field) => [field, point[field]]).filter(([, value]) => isNumber(value)));

const isNumber = (value: unknown): value is number => typeof value === 'number' && !Number.isNaN(value);

const shiftOf = (from: number | undefined, to: number | undefined) =>
  isNumber(from) && isNumber(to) ? to - from : null;

type Times = Pick<
  ChartStore,
  'timestampToDataIndex' | 'timestampToFloatIndex' | 'dataIndexToTimestamp' | 'floatIndexToTimestamp'
>;

/** The place among the bars; a free-hand stroke also has points between them. */
export function indexOfPoint(
  { timestamp, dataIndex }: ChartPoint,
  store: Times,
  mode: OverlaySettings['drawingMode'],
): number | undefined {
  if (timestamp === undefined) return dataIndex;
  return mode === 'continuous'
    ? store.timestampToFloatIndex(timestamp)
    : store.timestampToDataIndex(timestamp);
}

export function placeAtIndex(
  dataIndex: number,
  store: Times,
  mode: OverlaySettings['drawingMode'],
): Pick<ChartPoint, 'dataIndex' | 'timestamp'> {
  const timestamp =
    mode === 'continuous' ? store.floatIndexToTimestamp(dataIndex) : store.dataIndexToTimestamp(dataIndex);
  return { dataIndex, ...(timestamp !== null && { timestamp }) };
}

/** All points, moved as far as the pointer went from one place to the other. */
export function movedPoints(
  points: ChartPoint[],
  from: ChartPoint,
  to: ChartPoint,
  store: Times,
  mode: OverlaySettings['drawingMode'],
): ChartPoint[] {
  const bars = shiftOf(from.dataIndex, to.dataIndex);
  const values = shiftOf(from.value, to.value);
  return points.map((point) => {
    const index = bars === null ? undefined : indexOfPoint(point, store, mode);
    const { timestamp, dataIndex, value } = point;
    return {
      ...(index === undefined || bars === null
        ? knownFields({ timestamp, dataIndex })
        : placeAtIndex(index + bars, store, mode)),
      ...(value !== undefined && { value: value + (values ?? 0) }),
    };
  });
}

/** The next bar may come hours after the last: what was drawn ahead of the bars keeps its distance from them. */
export function keepPlacesAhead(
  overlays: readonly Overlay[],
  store: Times & Pick<ChartStore, 'getDataList'>,
  addBar: () => void,
): void {
  const last = store.getDataList().at(-1)?.timestamp ?? Number.POSITIVE_INFINITY;
  const ahead = overlays.flatMap(({ points, drawingMode }) =>
    points
      .filter(({ timestamp }) => timestamp !== undefined && timestamp > last)
      .map((point) => ({ point, drawingMode, index: indexOfPoint(point, store, drawingMode) ?? 0 })),
  );
  addBar();
  for (const { point, drawingMode, index } of ahead)
    Object.assign(point, placeAtIndex(index, store, drawingMode));
}
