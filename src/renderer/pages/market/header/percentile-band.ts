const PERCENTILE_LOW_MAX = 30;
const PERCENTILE_HIGH_MIN = 70;

export interface GaugeBand {
  label: string;
  tone: 'low' | 'middle' | 'high';
  valueColor: string;
}

/** Both bounds belong to the middle. */
export function percentileBand(
  value: number,
  [low, middle, high]: readonly [string, string, string],
  midColor = 'var(--foreground)',
): GaugeBand {
  if (value < PERCENTILE_LOW_MAX) return { label: low, tone: 'low', valueColor: 'var(--zent-green)' };
  if (value > PERCENTILE_HIGH_MIN) return { label: high, tone: 'high', valueColor: 'var(--zent-red)' };
  return { label: middle, tone: 'middle', valueColor: midColor };
}
