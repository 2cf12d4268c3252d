import type { Bar, VisibleRange } from '@/charts/candlestick/bar';

/** The bars to draw: those on screen and one more on either side. */
export const drawnBars = (
  bars: readonly Bar[],
  { from, to }: VisibleRange,
): { start: number; end: number } => ({
  start: Math.max(0, Math.floor(from) - 1),
  end: Math.min(bars.length, Math.ceil(to) + 1),
});
