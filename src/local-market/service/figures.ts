const DIGITS = 7;
const POWERS = Array.from({ length: 16 }, (_, exponent) => 10 ** exponent);

/** Seven digits: enough for every use, and answers stay short. */
export function figure(value: number): number {
  if (value === 0 || !Number.isFinite(value)) return 0;
  const decimals = DIGITS - 1 - Math.floor(Math.log10(Math.abs(value)));
  if (decimals <= 0) return Math.round(value);
  const scale = POWERS[Math.min(decimals, 15)]!;
  return Math.round(value * scale) / scale;
}

export const percent = (fraction: number): number => figure(100 * fraction);

/** The change since the previous close, as a fraction. */
export const changeSince = (previous: number, value: number): number =>
  previous > 0 ? figure(value / previous - 1) : 0;

export const sumOf = <T>(items: readonly T[], amount: (item: T) => number): number =>
  items.reduce((sum, item) => sum + amount(item), 0);
