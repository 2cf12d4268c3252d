/** A rise is red and a fall is green, as on every Chinese exchange. */
export function getColorByNumberSign(value: number): string {
  if (value > 0) return 'var(--zent-red)';
  return value < 0 ? 'var(--zent-green)' : 'var(--foreground)';
}

/** Reads numeric texts too; what is no number has no colour of its own. */
export function getColorByParsedNumberSign(value: unknown): string {
  return getColorByNumberSign(Number.parseFloat(String(value)));
}
