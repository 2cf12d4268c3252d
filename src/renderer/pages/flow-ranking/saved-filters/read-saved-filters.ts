/*
 * Brings saved filters into the shape that the page works with: a day range of exactly two finite
 * numbers or the default one, value bounds as text, and a sector that is at least an empty string.
 */
import type { FlowRangeValue, SavedFlowFilter } from '@/http/flow/flow-contract';
import { isFiniteNumber } from '@/shared-core/format/numbers';
import { isRecord, recordsByKey, recordsIn } from '@/shared-core/records';
import { createDefaultFilters } from '../filters/flow-filters';

/**
 * Nullish bounds become empty text while zero is kept: { min: 0 } gives min '0' and max ''.
 */
const readRange = ({ min, max }: Partial<FlowRangeValue>): FlowRangeValue => ({
  min: String(min ?? ''),
  max: String(max ?? ''),
});

/** What a kept filter lacks is open in it. */
export function readSavedFilters(filters: readonly (SavedFlowFilter | null)[]): SavedFlowFilter[] {
  return recordsIn(filters).map(({ dteRange, filterValues, selectedSector, ...filter }) => {
    // A pair such as [0, 30] passes; one number, or three, gives way to the default range.
    const isDteRange = Array.isArray(dteRange) && dteRange.length === 2 && dteRange.every(isFiniteNumber);
    const values = isRecord(filterValues) ? Object.entries(recordsByKey(filterValues)) : [];
    return {
      ...filter,
      dteRange: isDteRange ? dteRange : createDefaultFilters().dteRange,
      filterValues: Object.fromEntries(values.map(([field, value]) => [field, readRange(value)])),
      selectedSector: selectedSector ?? '',
    };
  });
}
