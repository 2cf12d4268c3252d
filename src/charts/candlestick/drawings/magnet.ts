import type { YAxis } from '../axis/axis-contract';
import type { Bar } from '../bar';

/** Draws a value to one of the bar's prices. The weak magnet lets go some pixels beyond the bar. */
export function magnetValue(
  value: number,
  bar: Bar,
  axis: Pick<YAxis, 'reverse' | 'convertToPixel' | 'convertFromPixel'>,
  { mode, modeSensitivity }: { mode: string; modeSensitivity: number },
): number {
  const { open, high, low, close } = bar;
  const reach = axis.reverse ? modeSensitivity : -modeSensitivity;
  const beyond = (price: number, pixels: number) =>
    mode === 'weak_magnet' ? axis.convertFromPixel(axis.convertToPixel(price) + pixels) : null;
  if (value > high) {
    const limit = beyond(high, reach);
    return limit === null || value < limit ? high : value;
  }
  if (value < low) {
    const limit = beyond(low, -reach);
    return limit === null || value > limit ? low : value;
  }
  const top = Math.max(open, close);
  const bottom = Math.min(open, close);
  if (value > top) return value - top < high - value ? top : high;
  if (value < bottom) return value - low < bottom - value ? low : bottom;
  return top - value < value - bottom ? top : bottom;
}
