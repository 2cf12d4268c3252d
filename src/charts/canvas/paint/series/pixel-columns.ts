import type { DevicePixels } from '@/charts/surface/device-pixels';
import type { BarReader, IndexRange, SeriesDrawContext, TimeAxis } from '../../contract';
import { storeIndexRange } from './visible-bars';

/** The slots of the time axis by the pixels of the screen that they fall on. */
type PixelColumns = {
  count: number;
  /** In device pixels. */
  places: Int32Array;
  /** Time of each column's first slot. */
  times: Float64Array;
  /** The last bar of each column, for every series that was painted: studies have the bars of the primary one. */
  ends: Map<BarReader, Int32Array>;
};

/** Every frame has a range of its own, which all its series share. */
const known = new WeakMap<IndexRange, PixelColumns>();

function measureColumns(range: IndexRange, timeScale: TimeAxis, pixels: DevicePixels): PixelColumns {
  const slots = timeScale.readSlots(range);
  const columns = {
    count: 0,
    places: new Int32Array(slots.places.length),
    times: slots.times,
    ends: new Map(),
  };
  let last = Number.NaN;
  for (let slot = 0; slot < slots.places.length; slot++) {
    const place = pixels.toDeviceX(slots.places[slot]!);
    if (place === last || Number.isNaN(place)) continue;
    last = place;
    columns.places[columns.count] = place;
    // Never overtakes the slots that are still to be read.
    columns.times[columns.count++] = slots.times[slot]!;
  }
  return columns;
}

function findEnds({ count, times }: PixelColumns, store: BarReader, { from, to }: IndexRange): Int32Array {
  const barTimes = new Float64Array(to - from + 1);
  store.copyTimes(from, to + 1, barTimes);
  const ends = new Int32Array(count);
  let at = 0;
  for (let column = 0; column < count; column++) {
    const next = column + 1 < count ? times[column + 1]! : Number.POSITIVE_INFINITY;
    while (at < barTimes.length && barTimes[at]! < next) at++;
    ends[column] = from + at - 1;
  }
  return ends;
}

/**
 * Where bars are narrower than the screen's pixels, all that fall on one are painted as one: `draw` gets the pixel, and
 * the first and last of these bars.
 */
export function forEachPixelColumn(
  { indexRange, timeScale }: Pick<SeriesDrawContext, 'indexRange' | 'timeScale'>,
  pixels: DevicePixels,
  store: BarReader,
  draw: (x: number, from: number, to: number) => void,
  /** The last bar to draw. */
  limit = Number.POSITIVE_INFINITY,
): void {
  const range = storeIndexRange(store, indexRange, timeScale);
  if (!range) return;
  let columns = known.get(indexRange);
  if (!columns) {
    columns = measureColumns(indexRange, timeScale, pixels);
    known.set(indexRange, columns);
  }
  let ends = columns.ends.get(store);
  if (!ends) {
    ends = findEnds(columns, store, range);
    columns.ends.set(store, ends);
  }
  const to = Math.min(range.to, limit);
  let start = range.from;
  for (let column = 0; column < columns.count && start <= to; column++) {
    const end = Math.min(to, ends[column]!);
    if (end >= start) draw(columns.places[column]!, start, end);
    start = Math.max(start, end + 1);
  }
}
