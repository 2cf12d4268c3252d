/** Keeps what leaves the machine or lands in a file small and free of secrets. */

const MAX_TEXT_LENGTH = 240;
const MAX_KEYS = 10;
const MAX_ITEMS = 8;
const REDACTED = '[REDACTED]';

const SECRET_WORDS =
  'pass(?:word)?|token|secret|credential|authorization|cookie|client[-_]?token|access[-_]?token';
const SECRET_KEY = new RegExp(`${SECRET_WORDS}|phone|mobile`, 'i');
/** For records that leave the machine: also whatever tells who the user is and what he trades. */
const SENSITIVE_KEY = new RegExp(
  `${SECRET_KEY.source}|email|id[-_]?card|identity|address|order|position`,
  'i',
);
const SECRET_QUERY_VALUE = new RegExp(`([?&](?:${SECRET_WORDS})=)[^&\\s]*`, 'gi');
const BEARER_TOKEN = /(Bearer\s+)[\w.~+/=-]+/gi;
const PHONE_NUMBER = /(?<!\d)(1[3-9]\d)\d{4}(\d{4})(?!\d)/g;

/** For log files: secrets and phone numbers go, the rest stays as it is. */
export function redactLogText(text: string): string {
  return text
    .replace(SECRET_QUERY_VALUE, `$1${REDACTED}`)
    .replace(BEARER_TOKEN, `$1${REDACTED}`)
    .replace(PHONE_NUMBER, '$1****$2');
}

/** Replaces the values of secret keys while a record is written as JSON. */
export function redactSecretKeys(key: string, value: unknown): unknown {
  return SECRET_KEY.test(key) && isHidable(value) ? REDACTED : value;
}

const isHidable = (value: unknown) => typeof value === 'string' || typeof value === 'number';

export function sanitizeMainPostHogString(text: string): string {
  const redacted = text.replace(SECRET_QUERY_VALUE, `$1${REDACTED}`);
  return redacted.length > MAX_TEXT_LENGTH
    ? `${redacted.slice(0, MAX_TEXT_LENGTH)}...[truncated:${redacted.length}]`
    : redacted;
}

export function sanitizeMainPostHogValue(value: unknown, seen = new Set<object>()): unknown {
  if (typeof value === 'string') return sanitizeMainPostHogString(value);
  if (typeof value === 'bigint') return value.toString();
  if (value === undefined || typeof value === 'function' || typeof value === 'symbol') return null;
  if (value === null || typeof value !== 'object') return value;
  if (seen.has(value)) return '[Circular]';
  seen.add(value);
  if (value instanceof Error) return getErrorSummary(value);
  if (Array.isArray(value)) {
    return value.slice(0, MAX_ITEMS).map((item) => sanitizeMainPostHogValue(item, seen));
  }
  const entries = Object.entries(value);
  const kept = entries
    .slice(0, MAX_KEYS)
    .map(([key, item]) => [key, SENSITIVE_KEY.test(key) ? REDACTED : sanitizeMainPostHogValue(item, seen)]);
  if (entries.length > MAX_KEYS) kept.push(['__truncatedKeys', entries.length - MAX_KEYS]);
  return Object.fromEntries(kept);
}

export interface ErrorSummary {
  readonly error_name: string;
  readonly error_message: string;
  readonly error_stack_top?: string;
  readonly error_code?: unknown;
  readonly error_address?: unknown;
  readonly error_port?: unknown;
  readonly errors?: readonly ErrorSummary[];
}

export function getErrorSummary(value: unknown): ErrorSummary {
  if (!(value instanceof Error)) {
    return { error_name: typeof value, error_message: sanitizeMainPostHogString(String(value)) };
  }
  const { code, address, port, errors } = value as Error & Record<string, unknown>;
  return {
    error_name: sanitizeMainPostHogString(value.name),
    error_message: sanitizeMainPostHogString(value.message),
    ...(value.stack && {
      error_stack_top: sanitizeMainPostHogString(value.stack.split('\n').slice(0, 2).join('\n')),
    }),
    ...(code !== undefined && { error_code: code }),
    ...(address !== undefined && { error_address: address }),
    ...(port !== undefined && { error_port: port }),
    ...(Array.isArray(errors) && { errors: errors.slice(0, 3).map(getErrorSummary) }),
  };
}
