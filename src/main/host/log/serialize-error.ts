import { redactSecretKeys } from './sanitize';

const CIRCULAR = '[Circular]';

/** A log record's detail as text: errors with their stack, own properties and causes, records as JSON. */
export function serializeError(value: unknown, seen = new Set<object>()): string {
  if (typeof value === 'string') return value;
  if (typeof value !== 'object' || value === null) return String(value);
  if (seen.has(value)) return CIRCULAR;
  seen.add(value);
  if (value instanceof Error) return serializeErrorObject(value, seen);
  if (Array.isArray(value)) return value.map((item) => serializeError(item, seen)).join('\n');
  try {
    return JSON.stringify(value, jsonValue, 2);
  } catch {
    return CIRCULAR;
  }
}

function serializeErrorObject(error: Error, seen: Set<object>): string {
  const own = Object.entries(error)
    .filter(([key]) => key !== 'stack' && key !== 'message' && key !== 'name' && key !== 'cause')
    .map(([key, value]) => `${key}: ${serializeError(redactSecretKeys(key, value), seen)}`);
  const cause = error.cause === undefined ? '' : `cause: ${serializeError(error.cause, seen)}`;
  return [`${error.name}: ${error.message}`, error.stack, ...own, cause].filter(Boolean).join('\n');
}

function jsonValue(key: string, value: unknown): unknown {
  if (value instanceof Error) return { name: value.name, message: value.message, stack: value.stack };
  return redactSecretKeys(key, value);
}
