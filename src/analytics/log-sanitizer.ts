/** Makes values safe and small enough for the log file. */

export const MAX_STRING_LENGTH = 500;
/**
 * Longer arrays and wider objects are cut to these counts, and the cut is recorded in the output.
 */
export const MAX_ARRAY_ITEMS = 8;
export const MAX_OBJECT_KEYS = 12;
export const REDACTED = '[REDACTED]';
export const CIRCULAR = '[Circular]';
/**
 * The pattern is unanchored and ignores case, so it hits any key that contains one of the words:
 * `accessToken` matches, and so does `compass` through "pass".
 */
export const SENSITIVE_KEY_PATTERN =
  /pass|token|secret|credential|authorization|cookie|phone|mobile|email|identity|address|id[-_]?card/i;

const SUMMARISED_ERROR_FIELDS = new Set(['result', 'body', 'response']);
/**
 * `serializeLogError` writes these fields itself. Left among the own fields, an enumerable
 * `message` would be spread over the shortened one.
 */
const STANDARD_ERROR_FIELDS = new Set(['name', 'message', 'stack', 'cause']);

export function truncateString(value: string): string {
  if (value.length <= MAX_STRING_LENGTH) return value;
  // The mark comes on top of the limit: 600 characters become the first 500 followed by
  // `...[truncated:600]`.
  return `${value.slice(0, MAX_STRING_LENGTH)}...[truncated:${value.length}]`;
}

function sanitizeEntries(
  entries: [string, unknown][],
  sanitize: (value: unknown, key: string) => unknown,
): Record<string, unknown> {
  // The key decides before the value is looked at, so an object under a sensitive key is replaced
  // whole and never walked.
  return Object.fromEntries(
    entries.map(([key, value]) => [key, SENSITIVE_KEY_PATTERN.test(key) ? REDACTED : sanitize(value, key)]),
  );
}

/** `seen` holds the objects already written in this walk: each is written in full only once. */
export function sanitizeLogValue(value: unknown, seen: Set<object>): unknown {
  if (typeof value === 'string') return truncateString(value);
  if (typeof value !== 'object' || value === null) return value;
  // Objects are not taken out of `seen` after their visit, so one that is merely referenced twice
  // also shows as `[Circular]` the second time.
  if (seen.has(value)) return CIRCULAR;
  if (value instanceof Error) return serializeLogError(value, seen);
  seen.add(value);
  if (Array.isArray(value)) {
    const items = value.slice(0, MAX_ARRAY_ITEMS).map((item) => sanitizeLogValue(item, seen));
    return value.length > MAX_ARRAY_ITEMS
      ? { type: 'array', length: value.length, items, truncated: true }
      : items;
  }
  const entries = Object.entries(value);
  const kept = sanitizeEntries(entries.slice(0, MAX_OBJECT_KEYS), (field) => sanitizeLogValue(field, seen));
  // With 15 keys the first 12 are kept and `__truncatedKeys` is 3; with 12 or fewer this is not
  // positive and no mark is added.
  const dropped = entries.length - MAX_OBJECT_KEYS;
  return dropped > 0 ? { ...kept, __truncatedKeys: dropped } : kept;
}

/**
 * Takes one parameter only, so it can be handed to `map` and `sanitizeEntries`, whose second
 * argument is ignored.
 */
export const serializeLogDetail = (value: unknown): unknown => sanitizeLogValue(value, new Set());

export function serializeLogError(error: Error, seen: Set<object>): Record<string, unknown> {
  seen.add(error);
  const own = Object.entries(error).filter(([key]) => !STANDARD_ERROR_FIELDS.has(key));
  return {
    name: error.name,
    message: truncateString(error.message),
    stack: error.stack && truncateString(error.stack),
    ...sanitizeEntries(own, (field, key) =>
      SUMMARISED_ERROR_FIELDS.has(key) ? summarizeLogValue(field) : sanitizeLogValue(field, seen),
    ),
    ...(error.cause !== undefined && { cause: sanitizeLogValue(error.cause, seen) }),
  };
}

/** The shape of a large payload with a few samples of its content. */
export function summarizeLogValue(value: unknown): unknown {
  if (typeof value === 'string') return truncateString(value);
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) {
    return { type: 'array', length: value.length, sample: value.slice(0, 3).map(serializeLogDetail) };
  }
  const entries = Object.entries(value);
  // Names are listed for up to 12 keys but values for the first 5 only, with sensitive ones
  // redacted.
  return {
    type: 'object',
    keys: entries.slice(0, MAX_OBJECT_KEYS).map(([key]) => key),
    sample: sanitizeEntries(entries.slice(0, 5), serializeLogDetail),
  };
}
