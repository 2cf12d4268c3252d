import { toFiniteNumberOrNull } from './format/numbers';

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

/** The same for what the service says of all products. There always are some: without any it has not answered. */
export function productsByKey<Entry extends object>(
  products: Readonly<Record<string, Entry | null>>,
): Record<string, Entry> {
  const records = recordsByKey(products);
  if (Object.keys(records).length === 0) throw new TypeError('Invalid answer: it names no product');
  return records;
}

/** A text from outside. Codes also come as numbers; an empty text is none. */
export const toTextOrNull = (value: unknown): string | null => {
  const text = typeof value === 'number' ? String(value) : value;
  return typeof text === 'string' && text.trim() !== '' ? text : null;
};

/** A figure from outside, also as a text. An empty text is none, not 0. */
export const toFigureOrNull = (value: unknown): number | null =>
  typeof value === 'object' || (typeof value === 'string' && value.trim() === '')
    ? null
    : toFiniteNumberOrNull(value);

/** The named fields of something from outside, all read in one way; what is no record has none of them. */
export function readFields<Field extends string, Value>(
  source: unknown,
  fields: readonly Field[],
  read: (value: unknown) => Value,
): Record<Field, Value> {
  const record = isRecord(source) ? source : {};
  return Object.fromEntries(fields.map((field) => [field, read(record[field])])) as Record<Field, Value>;
}

/** What a list holds, each entry read; those without what names them are left out, and what is no list is empty. */
export const readList = <Entry>(
  list: unknown,
  read: (entry: Record<string, unknown>) => Entry | null,
): Entry[] =>
  (Array.isArray(list) ? recordsIn<Record<string, unknown>>(list) : [])
    .map(read)
    .filter((entry): entry is NonNullable<typeof entry> => entry !== null);
