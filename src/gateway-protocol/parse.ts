export function parseOptionalBool(value: unknown): boolean | null {
  if (value === undefined || value === null) return null;
  const text = String(value).trim().toLowerCase();
  if (text === 'true' || text === '1') return true;
  if (text === 'false' || text === '0') return false;
  return null;
}

const NUL = String.fromCharCode(0);

/** The text without the padding that fixed-width fields bring along. */
export function cleanString(text: unknown): string {
  return text === undefined || text === null ? '' : removeNul(String(text).trim());
}

export function removeNul(text: string): string {
  return text.includes(NUL) ? text.replaceAll(NUL, '') : text;
}

export function parseNumber(value: unknown, fallback = 0): number {
  if (typeof value === 'number') return value;
  const parsed = Number.parseFloat(String(value));
  return Number.isFinite(parsed) ? parsed : fallback;
}
