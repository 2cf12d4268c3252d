/** All days to expiry, both ends included: a filter of this range filters nothing. */
export const DTE_RANGE = [0, 365] as const;

/** A range filter with neither end set. */
export const EMPTY_RANGE_VALUE = { min: '', max: '' } as const;
