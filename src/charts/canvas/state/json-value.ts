export type JsonValue = null | string | number | boolean | JsonValue[] | { [key: string]: JsonValue };
type JsonRecord = { [key: string]: JsonValue };

export function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

/** A deep copy of what a stored text can hold; anything else is refused, where JSON would silently lose it. */
export function cloneJsonValue(value: unknown, path: string, above: readonly object[] = []): JsonValue {
  if (value === null || typeof value === 'string' || typeof value === 'boolean') return value;
  if (typeof value === 'number' && Number.isFinite(value)) return value;
  if (typeof value !== 'object') throw new TypeError(`Canvas state ${path} must be JSON-serializable`);
  if (above.includes(value)) throw new TypeError(`Canvas state ${path} must not contain cycles`);
  const inside = [...above, value];
  if (Array.isArray(value)) return value.map((item, at) => cloneJsonValue(item, `${path}[${at}]`, inside));
  if (!isPlainRecord(value)) throw new TypeError(`Canvas state ${path} must contain only plain JSON objects`);
  return Object.fromEntries(
    Object.entries(value).map(([key, item]) => [key, cloneJsonValue(item, `${path}.${key}`, inside)]),
  );
}

export function cloneJsonRecord(value: unknown, path: string): JsonRecord {
  const copy = cloneJsonValue(value, path);
  if (!isPlainRecord(copy)) throw new TypeError(`Canvas state ${path} must be a record`);
  return copy as JsonRecord;
}
