type Fields = Record<string, unknown>;

const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** A deep copy of records and lists; functions and other objects stay the same ones. */
export function clone<T>(value: T): T {
  if (Array.isArray(value)) return value.map(clone) as T;
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([key, field]) => [key, clone(field)])) as T;
}

const merged = (present: unknown, given: unknown): unknown => {
  if (Array.isArray(present) && Array.isArray(given)) {
    return Array.from({ length: Math.max(present.length, given.length) }, (_, at) =>
      at in given ? merged(present[at], given[at]) : present[at],
    );
  }
  if (!isRecord(present) || !isRecord(given)) return clone(given);
  merge(present, given);
  return present;
};

/**
 * Lays a partial tree over another, in place: records key by key, lists entry by entry, all else replaces.
 * Keys without a value change nothing.
 */
export function merge(target: object, source: object): void {
  const fields = target as Fields;
  for (const [key, given] of Object.entries(source)) {
    if (given !== undefined && key !== '__proto__') fields[key] = merged(fields[key], given);
  }
}
