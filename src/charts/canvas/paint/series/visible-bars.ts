/*
 * Turns the slots in view into a range of a store's own bar indexes, and combines ranges of values
 * for scaling.
 */
import type { BarReader, IndexRange, PriceRange, TimeAxis } from '../../contract';

/** The bars of a series between the first and the last time of the slots in view. */
export function storeIndexRange(
  store: BarReader,
  indexRange: IndexRange,
  timeScale: TimeAxis,
): IndexRange | undefined {
  const one = timeScale.logicalToTime(indexRange.from);
  const two = timeScale.logicalToTime(indexRange.to);
  if (store.length === 0 || one === undefined || two === undefined) return undefined;
  // The smaller time is taken first, so the order of the two slots does not matter.
  const from = store.findIndexAtOrAfter(Math.min(one, two));
  const to = store.findIndexAtOrBefore(Math.max(one, two));
  // With bars at times 10 and 50 and a view from 20 to 40, the search gives 1 and 0: no bar is in
  // view.
  return from <= to ? { from, to } : undefined;
}

export function visibleValueRange(
  store: BarReader,
  indexRange: IndexRange,
  timeScale: TimeAxis,
  rangeOf: (from: number, to: number) => PriceRange | undefined,
): PriceRange | undefined {
  const range = storeIndexRange(store, indexRange, timeScale);
  return range && rangeOf(range.from, range.to);
}

export function joinRanges(one: PriceRange | undefined, two: PriceRange | undefined): PriceRange | undefined {
  // One missing range leaves the other as it is; two give undefined.
  if (!one || !two) return one ?? two;
  return { min: Math.min(one.min, two.min), max: Math.max(one.max, two.max) };
}
