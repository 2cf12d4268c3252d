import type { Bar } from '@/charts/candlestick/bar';

const MINUTE = 60_000;

/** A price that wanders by the minute, the same every time. */
export function wander(count: number): Bar[] {
  let seed = 11;
  const random = () => {
    seed = (seed * 16807) % 2147483647;
    return seed / 2147483647 - 0.5;
  };
  let close = 3300;
  return Array.from({ length: count }, (_, at) => {
    const open = close;
    close = Math.max(100, Math.round(open + random() * 8));
    const high = Math.max(open, close) + Math.round(Math.abs(random()) * 5);
    const low = Math.min(open, close) - Math.round(Math.abs(random()) * 5);
    return { timestamp: Date.UTC(2026, 0, 5, 1, 1) + at * MINUTE, open, high, low, close, volume: 1000 };
  });
}
