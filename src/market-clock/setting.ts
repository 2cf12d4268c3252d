/** Milliseconds that every process and window of one run is moved by; set by whoever starts them. */
export const CLOCK_SHIFT_VARIABLE = 'QUORVANE_TARVIK_CLOCK_SHIFT_MS';

export function readClockShift(env: Record<string, string | undefined>): number {
  const shift = Number(env[CLOCK_SHIFT_VARIABLE] ?? 0);
  return Number.isFinite(shift) ? shift : 0;
}
