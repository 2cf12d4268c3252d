import type { Bar, LinePoint, PricedBar } from '../contract';

/** False for a time without any price: a future bar, or a minute in which nobody traded. */
export function hasPrices(bar: Bar): bar is PricedBar {
  const { open, high, low, close } = bar as Partial<PricedBar>;
  return open !== undefined || high !== undefined || low !== undefined || close !== undefined;
}

/** A point without a value becomes a gap in the line. */
export function lineDataToBar({ time, value }: LinePoint): Bar {
  if (value === undefined || Number.isNaN(value)) return { time };
  return { time, open: value, high: value, low: value, close: value };
}

export function firstFiniteClose(bars: readonly Bar[]): number | undefined {
  return bars.find(hasPrices)?.close;
}
