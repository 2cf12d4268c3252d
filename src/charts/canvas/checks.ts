const EARLIEST = Date.UTC(1990, 0, 1);
const LATEST = Date.UTC(2100, 0, 1);

/** Also finds seconds that were given for milliseconds. */
export const isUnixTimestampMs = (value: unknown): value is number =>
  typeof value === 'number' && value >= EARLIEST && value < LATEST;

export function assertUnixTimestampMs(value: unknown, label: string): void {
  if (!isUnixTimestampMs(value))
    throw new RangeError(`${label} must be a Unix millisecond timestamp: ${value}`);
}

export function validateNonEmptyId(value: unknown, label: string): string {
  if (typeof value !== 'string' || value === '')
    throw new RangeError(`Canvas ${label} must be a non-empty string`);
  return value;
}

export function requirePositiveFiniteOption(label: string, value: number | undefined): void {
  if (value === undefined) return;
  if (!(Number.isFinite(value) && value > 0))
    throw new RangeError(`Canvas option ${label} must be a positive finite number: ${value}`);
}
