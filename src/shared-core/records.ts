/** Whether something from outside has fields to read. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The entries of a list from outside that can be read: one that is none takes no other with it. */
export const recordsIn = <Entry extends object>(list: readonly (Entry | null)[]): Entry[] =>
  list.filter((entry): entry is Entry => isRecord(entry));

/** The same for records under their keys. */
export const recordsByKey = <Entry extends object>(
  records: Readonly<Record<string, Entry | null>>,
): Record<string, Entry> =>
  Object.fromEntries(Object.entries(records).filter((entry): entry is [string, Entry] => isRecord(entry[1])));
