import type { DevicePixels } from '@/charts/surface/device-pixels';
import type { BarReader, IndexRange, SeriesDrawContext, TimeAxis } from '../../contract';
import { storeIndexRange } from './visible-bars';

/** The slots of the time axis by the pixels of the screen that they fall on. */
type PixelColumns = {
  /** In device pixels. */
  places: number[];
  /** Time of each column's first slot. */
  times: number[];
  /** The last bar of each column, for every series that was painted: studies have the bars of the primary one. */
  ends: Map<BarReader, number[]>;
};

/** Every frame has a range of its own, which all its series share. */
const known = new WeakMap<IndexRange, PixelColumns>();

/** Lists for one painting after the other: new ones for thousands of bars would cost more than all the rest. */
const lists: Record<'places' | 'times' | 'barTimes', Float64Array> = {
  places: new Float64Array(0),
  times: new Float64Array(0),
  barTimes: new Float64Array(0),
};
function listFor(name: keyof typeof lists, length: number): Float64Array {
  if (lists[name].length < length) lists[name] = new Float64Array(length * 2);
  return lists[name];
}

function measureColumns(range: IndexRange, timeScale: TimeAxis, pixels: DevicePixels): PixelColumns {
  const length = range.to - range.from + 1;
  const [places, times] = [listFor('places', length), listFor('times', length)];
  timeScale.readSlots(range, places, times);
  const columns: PixelColumns = { places: [], times: [], ends: new Map() };
  let last = Number.NaN;
  for (let slot = 0; slot < length; slot++) {
    const place = pixels.toDeviceX(places[slot]!);
    if (place === last || Number.isNaN(place)) continue;
    last = place;
    columns.places.push(place);
    columns.times.push(times[slot]!);
  }
  return columns;
}

function findEnds({ times }: PixelColumns, store: BarReader, { from, to }: IndexRange): number[] {
  const length = to - from + 1;
  const barTimes = listFor('barTimes', length);
  store.copyTimes(from, to + 1, barTimes);
  let at = 0;
  return times.map((_, column) => {
    const next = times[column + 1] ?? Number.POSITIVE_INFINITY;
    while (at < length && barTimes[at]! < next) at++;
    return from + at - 1;
  });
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
  for (let column = 0; column < columns.places.length && start <= to; column++) {
    const end = Math.min(to, ends[column]!);
    if (end >= start) draw(columns.places[column]!, start, end);
    start = Math.max(start, end + 1);
  }
}
