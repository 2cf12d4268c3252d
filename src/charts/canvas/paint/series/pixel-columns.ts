import type { DevicePixels } from '@/charts/surface/device-pixels';
import type { BarReader, IndexRange, SeriesDrawContext, TimeAxis } from '../../contract';

/** The slots of the time axis by the pixels of the screen that they fall on. */
type PixelColumns = {
  count: number;
  /** In device pixels. */
  places: Int32Array;
  /** Time of each column's first slot. */
  times: Float64Array;
};

/** Every frame has a range of its own, which all its series share. */
const known = new WeakMap<IndexRange, PixelColumns>();

/** Of the series that is being painted; one list for all of them. */
let barTimes = new Float64Array(1024);

function measureColumns({ from, to }: IndexRange, timeScale: TimeAxis, pixels: DevicePixels): PixelColumns {
  const most = to - from + 1;
  const columns = { count: 0, places: new Int32Array(most), times: new Float64Array(most) };
  let last = Number.NaN;
  for (let slot = from; slot <= to; slot++) {
    const place = pixels.toDeviceX(timeScale.logicalToCoordinate(slot));
    if (place === last || Number.isNaN(place)) continue;
    last = place;
    columns.places[columns.count] = place;
    columns.times[columns.count] = timeScale.logicalToTime(slot) ?? Number.NaN;
    columns.count++;
  }
  return columns;
}

/**
 * Where bars are narrower than the screen's pixels, all that fall on one are painted as one: `draw` gets the pixel, and
 * the first and last of these bars.
 */
export function forEachPixelColumn(
  { indexRange, timeScale }: Pick<SeriesDrawContext, 'indexRange' | 'timeScale'>,
  pixels: DevicePixels,
  store: BarReader,
  { from, to }: IndexRange,
  draw: (x: number, from: number, to: number) => void,
): void {
  let columns = known.get(indexRange);
  if (!columns) {
    columns = measureColumns(indexRange, timeScale, pixels);
    known.set(indexRange, columns);
  }
  const { count, places, times } = columns;
  const length = to - from + 1;
  if (barTimes.length < length) barTimes = new Float64Array(length * 2);
  store.copyTimes(from, to + 1, barTimes);
  let index = from;
  for (let column = 0; column < count && index <= to; column++) {
    const start = index;
    const end = column + 1 < count ? times[column + 1]! : Number.POSITIVE_INFINITY;
    while (index <= to && barTimes[index - from]! < end) index++;
    if (index > start) draw(places[column]!, start, index - 1);
  }
}
