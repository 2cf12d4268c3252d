import {
  CIRCULAR,
  MAX_ARRAY_ITEMS,
  MAX_OBJECT_KEYS,
  REDACTED,
  SENSITIVE_KEY_PATTERN,
  truncateString,
} from './log-sanitizer';

export type AnalyticsValue =
  null | string | number | boolean | AnalyticsValue[] | { [key: string]: AnalyticsValue };

/** A bounded, redacted plain copy: the only form in which a value may leave for an outside service. */
export function toAnalyticsValue(value: unknown, seen = new Set<object>()): AnalyticsValue {
  switch (typeof value) {
    case 'string':
      return truncateString(value);
    case 'number':
    case 'boolean':
      return value;
    case 'bigint':
      return value.toString();
    case 'object':
      return value === null ? null : copyObject(value, seen);
    default:
      return null;
  }
}

function copyObject(value: object, seen: Set<object>): AnalyticsValue {
  if (seen.has(value)) return CIRCULAR;
  seen.add(value);
  if (value instanceof Error) {
    return { name: truncateString(value.name), message: truncateString(value.message) };
  }
  if (Array.isArray(value))
    return value.slice(0, MAX_ARRAY_ITEMS).map((item) => toAnalyticsValue(item, seen));
  const entries = Object.entries(value);
  const copy = Object.fromEntries(
    entries
      .slice(0, MAX_OBJECT_KEYS)
      .map(([key, field]) => [
        key,
        SENSITIVE_KEY_PATTERN.test(key) ? REDACTED : toAnalyticsValue(field, seen),
      ]),
  );
  const dropped = entries.length - MAX_OBJECT_KEYS;
  return dropped > 0 ? { ...copy, __truncatedKeys: dropped } : copy;
}
