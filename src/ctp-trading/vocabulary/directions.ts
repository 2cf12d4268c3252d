export type Direction = 'LONG' | 'SHORT';

// The digits are position directions, not order directions (where "0" buys and "1" sells).
const LONG_FORMS: ReadonlySet<string> = new Set(['2', 'LONG', 'BUY', '买']);
const SHORT_FORMS: ReadonlySet<string> = new Set(['3', 'SHORT', 'SELL', '卖']);

export function normalizeDirection(raw: unknown): Direction {
  const text = String(raw).toUpperCase();
  if (LONG_FORMS.has(text)) return 'LONG';
  if (SHORT_FORMS.has(text)) return 'SHORT';
  throw new Error(`Unknown direction: ${String(raw)}`);
}

export function directionToCtpCode(direction: string): 'BUY' | 'SELL' {
  return direction === 'LONG' ? 'BUY' : 'SELL';
}

export function oppositeDirection(direction: Direction): Direction {
  return direction === 'LONG' ? 'SHORT' : 'LONG';
}

export function formatDirection(value: string): string {
  const text = value.toUpperCase();
  if (LONG_FORMS.has(text)) return '买';
  if (SHORT_FORMS.has(text)) return '卖';
  return value;
}
