import type { FlowFilterContent, FlowRangeValue } from '@/http/flow/flow-contract';
import { FIELD_CONFIGS } from './option-fields';

export type DteRange = FlowFilterContent['dteRange'];

/** What narrows the ranking besides the tabs. */
export type FlowFilters = Pick<FlowFilterContent, 'dteRange' | 'filterValues'>;

/** All days to expiry, both ends included: a filter of this range filters nothing. */
export const DTE_RANGE = [0, 365] as const;

/** A range filter with neither end set. */
export const EMPTY_RANGE_VALUE: FlowRangeValue = { min: '', max: '' };

export const createDefaultFilters = (): FlowFilters => ({
  dteRange: [...DTE_RANGE],
  filterValues: Object.fromEntries(FIELD_CONFIGS.map(({ field }) => [field, { ...EMPTY_RANGE_VALUE }])),
});

export const isDteRangeFull = ([from, to]: DteRange) => from <= DTE_RANGE[0] && to >= DTE_RANGE[1];

export const isRangeSet = ({ min, max }: FlowRangeValue) => min !== '' || max !== '';

export const hasActiveFilters = ({ dteRange, filterValues, selectedSector }: FlowFilterContent) =>
  selectedSector !== '' || !isDteRangeFull(dteRange) || Object.values(filterValues).some(isRangeSet);
