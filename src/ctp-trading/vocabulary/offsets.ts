export type Offset = 'OPEN' | 'CLOSE' | 'CLOSETODAY' | 'CLOSEYESTERDAY';

const OFFSET_FORMS: ReadonlyMap<string, string> = new Map([
  ['0', 'OPEN'],
  ['1', 'CLOSE'],
  ['3', 'CLOSETODAY'],
  ['CLOSE_TODAY', 'CLOSETODAY'],
  ['4', 'CLOSEYESTERDAY'],
  ['CLOSE_YESTERDAY', 'CLOSEYESTERDAY'],
]);

const ORDER_OFFSETS: ReadonlySet<string> = new Set(['OPEN', 'CLOSE', 'CLOSETODAY', 'CLOSEYESTERDAY']);

/** The offset word of any accepted form; unknown forms come back trimmed and in upper case. */
export function normalizeOffsetValue(raw: unknown): string {
  const text = String(raw ?? '')
    .trim()
    .toUpperCase();
  return OFFSET_FORMS.get(text) ?? text;
}

export function normalizeOffset(raw: unknown): Offset {
  const value = normalizeOffsetValue(raw);
  if (!ORDER_OFFSETS.has(value)) throw new Error(`Unknown offset: ${String(raw)}`);
  return value as Offset;
}

/** The gateway takes the words themselves. */
export function offsetToCtpCode<T extends string>(offset: T): T {
  return offset;
}

export function priceTypeToCtpCode<T extends string>(priceType: T): T {
  return priceType;
}
