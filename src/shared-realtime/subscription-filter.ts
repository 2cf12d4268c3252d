export interface FilterCondition {
  o: '=';
  v: string;
}

/** Which records of a source are wanted; no filter means all of them. */
export type SubscriptionFilter = Readonly<Record<string, FilterCondition>>;

export type StreamRecord = Readonly<Record<string, unknown>>;

export const equals = (v: string): FilterCondition => ({ o: '=', v });

/** One text for all filters that say the same, whatever the order of their fields. */
export const filterText = (filter: SubscriptionFilter | undefined): string =>
  filter ? JSON.stringify(Object.entries(filter).sort(([a], [b]) => (a < b ? -1 : 1))) : '';

/**
 * The filter as a question to a record, made once because live data asks it very often. Values are compared as texts:
 * some records carry a month as a number.
 */
export function createMatcher(filter: SubscriptionFilter | undefined): (record: StreamRecord) => boolean {
  const conditions = Object.entries(filter ?? {});
  return (record) => conditions.every(([field, { v }]) => String(record[field]) === v);
}
